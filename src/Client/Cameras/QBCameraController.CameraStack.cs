/*
 * Keeps a set of cameras by type, and a list of those in use whose last entry is the top. PutOn
 * and TakeOff alone change that list, and they subscribe and unsubscribe the camera in the same
 * step, so entries and subscriptions stay paired. Destroyed cameras are cleared from the top
 * before a push or an update, and the camera below is then resumed.
 */
namespace Pavuro.Client.Cameras;

public sealed partial class QBCameraController
{
    /// <summary>Only the camera on top is updated, but all cameras on the stack are notified of input they must ignore.</summary>
    sealed class CameraStack
    {
        readonly List<QBCameraBase> activeCameras = [];
        readonly Dictionary<CameraType, QBCameraBase> cameras = [];

        internal CameraStack(IEnumerable<QBCameraBase> set)
        {
            // Add throws if two cameras of the set share a type.
            foreach (var camera in set)
                cameras.Add(camera.CameraType, camera);
        }

        internal QBCameraBase? CurCamera => activeCameras.Count == 0 ? null : activeCameras[^1].OrNull();

        /// <summary>
        /// Throws if the set has no camera of this type.
        /// </summary>
        internal QBCameraBase this[CameraType type] => cameras[type];

        /// <summary>
        /// Compares the exact class: asking for FirstPersonCamera doesn't find an
        /// AndroidFirstPersonCamera.
        /// </summary>
        internal T? GetCamera<T>() where T : QBCameraBase => cameras.Values.FirstOrDefault(camera => camera.GetType() == typeof(T)) as T;

        internal void Activate()
        {
            foreach (var camera in cameras.Values)
                camera.Activate();
        }

        internal void Deactivate()
        {
            foreach (var camera in cameras.Values)
                camera.Deactivate();
        }

        internal void SetCamera(QBCameraController controller, QBCameraBase camera)
        {
            // Cameras uncovered on the way down get no Resume, as they leave too.
            while (activeCameras.Count > 0)
                TakeOff(controller, activeCameras.Count - 1);
            PutOn(controller, camera);
        }

        internal void PushCamera(QBCameraController controller, QBCameraBase camera)
        {
            DropGone(controller);
            CurCamera.OrNull()?.Suspend(controller);
            PutOn(controller, camera);
        }

        internal void RemoveCamera(QBCameraController controller, QBCameraBase camera)
        {
            // Finds the entry nearest the top; a camera that isn't on the stack is ignored.
            int place = activeCameras.FindLastIndex(other => ReferenceEquals(other, camera));
            if (place < 0)
                return;
            // Has to be known before TakeOff shortens the list. Removing a lower camera leaves the
            // top as it is, without a Resume.
            bool wasTop = place == activeCameras.Count - 1;
            TakeOff(controller, place);
            if (wasTop)
            {
                // DropGone would call Resume itself, and the next line would then do so a second
                // time.
                TakeOffGone(controller);
                CurCamera.OrNull()?.Resume(controller);
            }
        }

        internal void UpdateCamera(QBCameraController controller, ProtectedTransform target)
        {
            DropGone(controller);
            CurCamera.OrNull()?.UpdateCamera(controller, target);
        }

        void PutOn(QBCameraController controller, QBCameraBase camera)
        {
            // Comes before Enter, so that the camera is already the current one when Enter runs.
            activeCameras.Add(camera);
            MainCameraManager.Instance.OnIgnoreInputTypes += camera.HandleIgnoreInputTypes;
            camera.Enter(controller);
        }

        void TakeOff(QBCameraController controller, int place)
        {
            var camera = activeCameras[place];
            // A destroyed camera gets no Exit but must still be unsubscribed, or the event would
            // keep a reference to it.
            if (!camera.IsDestroyed)
                camera.Exit(controller);
            MainCameraManager.Instance.OnIgnoreInputTypes -= camera.HandleIgnoreInputTypes;
            activeCameras.RemoveAt(place);
        }

        // The camera of a seat is destroyed with its vehicle, for whatever reason.
        void DropGone(QBCameraController controller)
        {
            if (TakeOffGone(controller))
                CurCamera.OrNull()?.Resume(controller);
        }

        /// <summary>
        /// Stops at the first living camera: a destroyed one further down stays until it reaches
        /// the top.
        /// </summary>
        bool TakeOffGone(QBCameraController controller)
        {
            int before = activeCameras.Count;
            while (activeCameras.Count > 0 && activeCameras[^1].IsDestroyed)
                TakeOff(controller, activeCameras.Count - 1);
            return activeCameras.Count < before;
        }
    }
}
