/*
 * Gives the builder's figure its own copy of the cameras, switches the view to them and destroys
 * them along with itself. Initialize has to run before Activate, which uses the controller found
 * there.
 */
using Pavuro.Client.Cameras;

namespace Pavuro.Client.Avatar;

/// <summary>What the template of the player's own figure for building brings along.</summary>
public sealed class AvatarLocalBuildMode : Component
{
    /// <summary>With <see cref="Cameras.AvatarCamerasDesktopBuildMode"/>.</summary>
    public required SceneObject CamerasTemplate { get; set; }

    public AvatarCamerasDesktopBuildMode AvatarCamerasDesktopBuildMode { get; private set; } = null!;

    public void Initialize(QBBuildModeAvatarLocal avatar)
    {
        AvatarCamerasDesktopBuildMode = CamerasTemplate.Copy().Get<AvatarCamerasDesktopBuildMode>()!;
        AvatarCamerasDesktopBuildMode.Initialize(avatar);
    }

    /// <summary>The builder's eyes show the world.</summary>
    public void Activate()
    {
        AvatarCamerasDesktopBuildMode.ActivateCameraController();
        AvatarCamerasDesktopBuildMode.SetCamera(CameraType.EditorCamera);
        var view = MainCameraManager.Instance;
        // Read after the switch, so that the editor camera's angle counts; with no current camera
        // the view keeps its own.
        view.FieldOfView = view.CurrentCamera.OrNone()?.FieldOfView ?? view.FieldOfView;
    }

    /// <summary>
    /// Does nothing if Initialize never ran or the cameras are already gone.
    /// </summary>
    protected override void OnDestroy() => AvatarCamerasDesktopBuildMode.OrNone()?.Object.Destroy();
}
