namespace Pavuro.Client.Avatar;

/// <summary>On the template of the player's own avatar. So far it brings the cameras.</summary>
public sealed class AvatarLocal : Component
{
    /// <summary>With an <see cref="IAvatarCameraController"/>, for mouse or finger.</summary>
    public SceneObject AvatarCameras { get; set; } = null!;

    public IAvatarCameraController CameraController { get; private set; } = null!;

    public void Initialize(QBAvatarLocal avatar)
    {
        AvatarCameras = AvatarCameras.Copy();
        CameraController = AvatarCameras.Get<IAvatarCameraController>()!;
        CameraController.Initialize(avatar);
    }

    protected override void OnDestroy()
    {
        if (CameraController is not null)
            AvatarCameras.Destroy();
    }
}
