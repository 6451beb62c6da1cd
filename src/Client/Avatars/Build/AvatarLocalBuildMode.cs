/*
 * Gives the local builder a set of cameras copied from a template. Initialize must run before
 * Activate, because it creates the copy that Activate switches to the editor camera.
 */
using Pavuro.Client.Cameras;

namespace Pavuro.Client.Avatars;

/// <summary>The component in the template of the local builder's avatar.</summary>
public sealed class AvatarLocalBuildMode : Component
{
    /// <summary>Contains <see cref="Cameras.AvatarCamerasDesktopBuildMode"/>.</summary>
    public required SceneObject CamerasTemplate { get; set; }

    public AvatarCamerasDesktopBuildMode AvatarCamerasDesktopBuildMode { get; private set; } = null!;

    public void Initialize(QBBuildModeAvatarLocal avatar)
    {
        AvatarCamerasDesktopBuildMode = CamerasTemplate.Copy().Get<AvatarCamerasDesktopBuildMode>()!;
        AvatarCamerasDesktopBuildMode.Initialize(avatar);
    }

    /// <summary>Shows the world from the builder's view.</summary>
    public void Activate()
    {
        AvatarCamerasDesktopBuildMode.ActivateCameraController();
        AvatarCamerasDesktopBuildMode.SetCamera(CameraType.EditorCamera);
        var view = MainCameraManager.Instance;
        // Without a current camera, the view keeps its field of view.
        view.FieldOfView = view.CurrentCamera.OrNull()?.FieldOfView ?? view.FieldOfView;
    }

    /// <summary>
    /// The copy made by Initialize ends with this component; if there is none, nothing happens.
    /// </summary>
    protected override void OnDestroy() => AvatarCamerasDesktopBuildMode.OrNull()?.Object.Destroy();
}
