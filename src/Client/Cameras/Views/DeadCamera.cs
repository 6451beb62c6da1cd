namespace Pavuro.Client.Cameras;

/// <summary>Stays where the view was and watches the dead avatar. It only backs away if the body is thrown toward it.</summary>
public sealed class DeadCamera : AvatarCamera
{
    const float TransitionTime = 0.5f;

    /// <summary>Minimum horizontal distance in meters. If the body slid through below the camera, the view would flip over.</summary>
    const float MinDistance = 3;

    readonly AvatarCameraDistTransparency transparency = new(new(0, 0.5f, 0), 2.6f, 1.6f) { MinOpacity = 0.25f };

    /// <summary>The watched point, relative to the avatar's position.</summary>
    public Vector3 AvatarLocalLookAtOffset { get; set; }

    public override CameraType CameraType => CameraType.DeadCamera;

    public override void Enter(QBCameraController camController)
    {
        AvatarLocal.SetTransparency(1);
        transparency.Restart();
        Transform.Position = Manager.ProtectedTransform.Position;
        Manager.StartTransitionCam(TransitionTime, soft: false);
    }

    public override void UpdateCamera(QBCameraController camController, ProtectedTransform targetTransform)
    {
        var watched = AvatarLocal.Transform.Position + AvatarLocalLookAtOffset;
        var way = (Transform.Position - watched) with { Y = 0 };
        if (way.Length() is > 0.01f and < MinDistance and var near)
        {
            CameraCollision.Collide(
                out var place, CameraRadius, watched, Transform.Position + way * (MinDistance / near - 1), IgnoreAvatarId);
            Transform.Position = place;
        }
        Transform.LookAt(watched);
        base.UpdateCamera(camController, targetTransform);
    }

    public override void OnViewSettled() => transparency.Update(AvatarLocal);
}
