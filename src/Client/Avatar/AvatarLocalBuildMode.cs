namespace Pavuro.Client.Avatar;

/// <summary>On the template of the player's own figure for building. So far it brings the cameras.</summary>
public sealed class AvatarLocalBuildMode : Component
{
    /// <summary>With an <see cref="Physics.AvatarCamerasDesktopBuildMode"/>.</summary>
    public SceneObject AvatarCameras { get; set; } = null!;

    public AvatarCamerasDesktopBuildMode AvatarCamerasDesktopBuildMode { get; private set; } = null!;

    public void Initialize(QBBuildModeAvatarLocal avatar)
    {
        AvatarCameras = AvatarCameras.Copy();
        AvatarCamerasDesktopBuildMode = AvatarCameras.Get<AvatarCamerasDesktopBuildMode>()!;
        AvatarCamerasDesktopBuildMode.Initialize(avatar);
    }

    public void Activate() => AvatarCamerasDesktopBuildMode.ActivateCameraController();

    protected override void OnDestroy()
    {
        if (AvatarCamerasDesktopBuildMode is not null)
            AvatarCameras.Destroy();
    }
}
