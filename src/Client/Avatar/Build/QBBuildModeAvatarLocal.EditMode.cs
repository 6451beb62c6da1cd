/*
 * Flies the local builder's figure. FrameUpdate turns held keys and the mouse wheel into a level
 * and a height velocity, and sends each as a step through Move, which brakes the figure near the
 * edge of moveConstraint when there is one. Between frames, handlers of the Commands events change
 * what the next frames read: the bound, the two speed scales, the camera and the place of the
 * figure. The constructor subscribes these handlers and Destroy removes them, so the two calls
 * belong together. The records at the end carry the data of the enter events; a state that needs
 * one of them and comes without it is passed over.
 */
using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

public sealed partial class QBBuildModeAvatarLocal
{
    /// <summary>Flies where the builder looks, slower beside small things, and not too far from what he works on.</summary>
    sealed class EditMode
    {
        /// <summary>
        /// SpeedModifier counts twice: in every level velocity, and once more in TopSpeed while
        /// flying fast. At a scale of 1 that is 1.75 * 5 = 8.75 a second, or 43.75 when fast.
        /// </summary>
        const float MaxSpeed = 1.75f, SpeedModifier = 5;

        /// <summary>Rates a second.</summary>
        const float SpeedSmoothingTime = 10, KeyDamping = 10;

        /// <summary>
        /// Up and down: how fast a key speeds it up, as far as level flight goes; what a step of the wheel gives; and a factor on both.
        /// </summary>
        const float KeyAcceleration = 20, WheelSpeed = 3, HeightAdjustSpeed = 5;

        /// <summary>The share of the bound from which on the way out becomes slow, and how well a way must lead back not to.</summary>
        const float MoveSlowDownPoint = 0.75f, WayBack = 0.5f;

        const float RoamRadius = 10, TutorialRadius = 25, RoamSpeed = 0.8f, RoamHeightSpeed = 0.25f, BodySpeed = 0.25f, FocusSeconds = 2;

        readonly QBBuildModeAvatarLocal avatar;
        readonly DoubleTapMovementChecker doubleTap = new();
        (Vector3 Center, float Radius)? moveConstraint;
        /// <summary>
        /// The first two last from frame to frame and are kept without the scales, so a new scale
        /// acts at once on a movement under way.
        /// </summary>
        float speed, keyVelocity, xzMovementSpeedScale = 1, yMovementSpeedScale = 1;

        public EditMode(QBBuildModeAvatarLocal avatar)
        {
            this.avatar = avatar;
            Commands.OnEnterBuildStateEvent += OnEnterBuildStateEvent;
            Commands.OnExitBuildStateEvent += OnExitBuildStateEvent;
            Commands.OnSetSpawn += OnSetSpawn;
        }

        static AvatarCommandsBuildModeManager Commands => QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode;

        /// <summary>
        /// Looked up anew at each use, and null while a camera of another kind is current; callers
        /// then leave the view as it is.
        /// </summary>
        static JetPackCamera? Eyes => MainCameraManager.Instance.CurrentCamera as JetPackCamera;

        public void Destroy()
        {
            Commands.OnEnterBuildStateEvent -= OnEnterBuildStateEvent;
            Commands.OnExitBuildStateEvent -= OnExitBuildStateEvent;
            Commands.OnSetSpawn -= OnSetSpawn;
        }

        /// <summary>
        /// The double tap is brought up to date first because TopSpeed reads it in both velocities.
        /// Level and height steps are moved apart, so the bound judges each by its own direction,
        /// the second from where the first ended. Only the heading is taken from the camera; the
        /// figure keeps its other two angles.
        /// </summary>
        public void FrameUpdate()
        {
            doubleTap.FrameUpdate();
            float height = GetHeightVelocity() * HeightAdjustSpeed * yMovementSpeedScale;
            var way = GetLevelVelocity() * Time.Delta;
            Move(way);
            Move(new(0, height * Time.Delta, 0));
            var angles = avatar.WorldEulerAngles;
            avatar.WorldRotation = Rotations.FromAngles(angles.X, MainCameraManager.Instance.Transform.Angles.Y, angles.Z);
        }

        /// <summary>The arrows choose in windows, and fly nobody meanwhile.</summary>
        static bool IsHeld(PavuroControls control) => !QBInputWrapper.IsInGameInputSuppressed && QBInputWrapper.GetBooleanControl(control);

        static float Held(PavuroControls control) => IsHeld(control) ? 1 : 0;

        float TopSpeed =>
            MaxSpeed * (QBInputWrapper.GetBooleanControl(PavuroControls.EditMoveFast) || doubleTap.DoubleTap ? SpeedModifier : 1);

        /// <summary>The right mouse button lets the builder fly up and down with his eyes.</summary>
        Vector3 GetLevelVelocity()
        {
            var input = new Vector3(Held(PavuroControls.EditMoveRight) - Held(PavuroControls.EditMoveLeft), 0,
                Held(PavuroControls.EditMoveForward) - Held(PavuroControls.EditMoveBackwards));
            // Normalizing the input keeps diagonal flight from being faster. The second time,
            // after the height is dropped, keeps a steep look down from slowing level flight.
            var direction = MainCameraManager.Instance.Transform.DirectionToWorld(Vectors.Normalize(input));
            if (!QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelectAlt))
                direction.Y = 0;
            direction = Vectors.Normalize(direction);
            // Only the size is smoothed, so a turn acts at once. With frames of 0.02 s a fifth of
            // the gap closes each time: from 0 towards 1.75 it goes 0.35, then 0.63. The cap of 1
            // stops long frames from overshooting.
            speed = Numbers.Lerp(speed, direction.Length() * TopSpeed, MathF.Min(1, SpeedSmoothingTime * Time.Delta));
            return direction * (speed * SpeedModifier * xzMovementSpeedScale);
        }

        float GetHeightVelocity()
        {
            bool isDown = IsHeld(PavuroControls.EditMoveDown);
            float damped = keyVelocity * (1 - MathF.Min(1, KeyDamping * Time.Delta));
            if (isDown || IsHeld(PavuroControls.EditMoveUp))
            {
                // A speed already above TopSpeed, from the wheel or from flying fast, fades
                // instead of being cut. After a wheel step of 3, a key held upwards for 0.02 s
                // gives 3.4, limited to 2.4, not to 1.75. Down wins when both keys are held.
                float limit = MathF.Max(TopSpeed, MathF.Abs(damped));
                return keyVelocity = Math.Clamp(keyVelocity + (isDown ? -KeyAcceleration : KeyAcceleration) * Time.Delta, -limit, limit);
            }
            float wheel = QBInputWrapper.GetAxisWithoutSensitivity("Mouse ScrollWheel");
            // Only the sign of the wheel counts, and a step replaces the velocity rather than
            // adding to it; without one the velocity fades.
            return keyVelocity = wheel == 0 ? damped : MathF.CopySign(WheelSpeed, wheel);
        }

        void Move(Vector3 way)
        {
            if (way == Vector3.Zero)
                return;
            // Ways within 60 degrees of the centre keep their full length, so a builder at or past
            // the edge can always turn back.
            if (moveConstraint is var (center, radius)
                && Vector3.Dot(Vectors.Normalize(way), Vectors.Normalize(center - avatar.WorldPosition)) <= WayBack)
            {
                // Measured where the step would end. With radius 10, a step ending at 8.75 gives
                // 0.125 beyond, half of the braking zone, and is cut to 0.5 squared, a quarter. At
                // 10 or more nothing is left of it.
                float beyond = Vector3.Distance(center, avatar.WorldPosition + way) / radius - MoveSlowDownPoint;
                way *= beyond <= 0 ? 1 : MathFunctions.Pow2(MathF.Max(0, 1 - beyond / (1 - MoveSlowDownPoint)));
            }
            avatar.WorldPosition += way;
        }

        /// <summary>
        /// Sets the place directly, not through Move, so the bound doesn't hold it back.
        /// </summary>
        void OnSetSpawn(Vector3 position, Quaternion rotation) => (avatar.WorldPosition, avatar.WorldRotation) = (position, rotation);

        void OnEnterBuildStateEvent(EditorEvent state, object? data)
        {
            switch (state, data)
            {
                case (EditorEvent.EditCubes, EditCubesSetupData edit):
                    // Full speed from a scale of 0.5 upwards; at 0.25 the builder flies at half
                    // speed.
                    SetSpeed(MathF.Min(1, 2 * ScaleOf(edit.FocusWoId)));
                    break;
                case (EditorEvent.CERoamUUI, CERoamUUISetupData roam):
                    MainCameraManager.Instance.BlueModeEnabled = false;
                    moveConstraint = (roam.CenterPos, RoamRadius);
                    (yMovementSpeedScale, xzMovementSpeedScale) = (RoamHeightSpeed, RoamSpeed);
                    avatar.Cameras.SetCamera(CameraType.AvatarEditModeCamera);
                    Eyes.OrNone()?.ResetDistanceAndDirectionToAvatar(roam.LookAtPosition);
                    Commands.LaserCommands.ChangeState(LaserPointerState.Idle);
                    break;
                case (EditorEvent.CEEditBodyUUI, CEEditBodyUUIData body):
                    avatar.Cameras.SetCamera(CameraType.AvatarEditModeCamera);
                    // If the object isn't found, only the focusing is left out; the steps below
                    // still run.
                    if (QBGameControllerBase.WOCM.GetWorldObjectClient(body.FocusWoId) is { } focused)
                        Eyes.OrNone()?.FocusOnObject(focused, FocusSeconds, Vector3.Zero, Vector3.Zero);
                    SelectionLayers.SetLayerRecursively(avatar.Transform, select: false);
                    MainCameraManager.Instance.BlueModeEnabled = true;
                    SetSpeed(BodySpeed);
                    break;
                case (EditorEvent.ESEditCubeTutorial, ESEditCubeTutorialData tutorial):
                    moveConstraint = (Vector3.Zero, TutorialRadius);
                    SetSpeed(MathF.Min(1, ScaleOf(tutorial.FocusWoId)));
                    break;
                case (EditorEvent.ESLeaveCubeTutorial, _):
                    avatar.SetToSpawn();
                    // Comes after SetToSpawn because it reads the figure's forward direction,
                    // which that call may have turned.
                    Eyes.OrNone()?.FocusOnPosition(QBGameControllerBase.SpawnRoleDataMediatorLocal.Position.Value + new Vector3(0, 2, 0)
                        + avatar.Transform.Forward, 0);
                    break;
            }
        }

        void OnExitBuildStateEvent(EditorEvent state, object? data)
        {
            if (state is not (EditorEvent.EditCubes or EditorEvent.CERoamUUI or EditorEvent.CEEditBodyUUI
                or EditorEvent.ESEditCubeTutorial))
                return;
            SetSpeed(1);
            if (state is EditorEvent.CEEditBodyUUI or EditorEvent.ESEditCubeTutorial)
                Commands.LaserCommands.ChangeState(LaserPointerState.Idle);
            if (state == EditorEvent.CEEditBodyUUI)
                MainCameraManager.Instance.BlueModeEnabled = false;
            if (state != EditorEvent.ESEditCubeTutorial)
                return;
            moveConstraint = null;
            avatar.SetToSpawn();
        }

        /// <summary>
        /// Only the X scale is read, and an object that isn't found counts as 1, which leads to
        /// full speed.
        /// </summary>
        static float ScaleOf(int woId) => QBGameControllerBase.WOCM.GetWorldObjectClient(woId)?.Scale.X ?? 1;

        void SetSpeed(float scale) => xzMovementSpeedScale = yMovementSpeedScale = scale;
    }
}

/// <summary>Told with <see cref="EditorEvent.EditCubes"/>: the model that is changed.</summary>
public sealed record EditCubesSetupData(int FocusWoId);

/// <summary>Told with <see cref="EditorEvent.CERoamUUI"/>: about where the builder flies, and what he sees first.</summary>
public sealed record CERoamUUISetupData(Vector3 CenterPos, Vector3 LookAtPosition);

/// <summary>Told with <see cref="EditorEvent.CEEditBodyUUI"/>: the body that is changed.</summary>
public sealed record CEEditBodyUUIData(int FocusWoId);

/// <summary>Told with <see cref="EditorEvent.ESEditCubeTutorial"/>: the model on which one learns.</summary>
public sealed record ESEditCubeTutorialData(int FocusWoId);
