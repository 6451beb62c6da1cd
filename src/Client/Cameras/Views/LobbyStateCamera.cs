namespace Pavuro.Client.Cameras;

/// <summary>Shows the avatar from a fixed side while the lobby lies over the world.</summary>
public sealed class LobbyStateCamera : AvatarCamera
{
    const float TransitionTime = 0.5f;

    readonly AvatarCameraDistTransparency avatarCameraDistTransparency = new(new(0, 1.5f, 0), 4, 1);

    /// <summary>From the point it looks past, in its own rotation.</summary>
    public Vector3 Offset { get; set; }

    /// <summary>Of that point above the avatar's position.</summary>
    public float Height { get; set; } = 1;

    public override CameraType CameraType => CameraType.LobbyState;

    public void SetRotation(Quaternion rotation) => Transform.Rotation = rotation;

    public override void Enter(QBCameraController camController)
    {
        avatarCameraDistTransparency.Restart();
        avatarCameraDistTransparency.Update(AvatarLocal);
        Manager.StartTransitionCam(TransitionTime, soft: false);
    }

    public override void Exit(QBCameraController camController) => Manager.StartTransitionCam(TransitionTime, soft: false);

    public override void Reset() => Transform.Rotation = Quaternion.Identity;

    public override void UpdateCamera(QBCameraController camController, ProtectedTransform targetTransform)
    {
        var look = AvatarLocal.Transform.Position + new Vector3(0, Height, 0);
        var position = look + Transform.DirectionToWorld(Offset);
        CameraCollision.Collide(out position, CameraRadius, look, position, IgnoreAvatarId);
        Transform.Position = position;
        base.UpdateCamera(camController, targetTransform);
        avatarCameraDistTransparency.Update(AvatarLocal);
    }
}
