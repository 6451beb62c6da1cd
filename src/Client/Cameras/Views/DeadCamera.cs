namespace Pavuro.Client.Cameras;

/// <summary>Stays where the view was and watches the dead avatar. Whom a shot throws back, towards it, it gives way.</summary>
public sealed class DeadCamera : AvatarCamera
{
    const float TransitionTime = 0.5f;

    /// <summary>Metres over the ground. Below that he would slide through under it, and the view would turn over.</summary>
    const float Nearest = 3;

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
        var watched = AvatarLocal.Transform.Position + AvatarLocalLookAtOffset;
        var way = (Transform.Position - watched) with { Y = 0 };
        if (way.Length() is > 0.01f and < Nearest and var near)
        {
            CameraCollision.Collide(out var place, CameraRadius, watched, Transform.Position + way * (Nearest / near - 1), IgnoreAvatarId);
            Transform.Position = place;
        }
        Transform.LookAt(watched);
        base.UpdateCamera(camController, targetTransform);
    }
}
