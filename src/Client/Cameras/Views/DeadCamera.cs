namespace Pavuro.Client.Cameras;

/// <summary>Stays where the view was and watches the dead avatar.</summary>
public sealed class DeadCamera : AvatarCamera
{
    const float TransitionTime = 0.5f;

    /// <summary>What it watches, above the avatar's position.</summary>
    public Vector3 AvatarLocalLookAtOffset { get; set; }

    public override CameraType CameraType => CameraType.DeadCamera;

    public override void Enter(QBCameraController camController)
    {
        AvatarLocal.SetTransparency(1);
        Transform.Position = Manager.ProtectedTransform.Position;
        Manager.StartTransitionCam(TransitionTime, soft: false);
    }

    public override void UpdateCamera(QBCameraController camController, ProtectedTransform targetTransform)
    {
        Transform.LookAt(AvatarLocal.Transform.Position + AvatarLocalLookAtOffset);
        base.UpdateCamera(camController, targetTransform);
    }
}
