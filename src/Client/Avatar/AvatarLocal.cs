using Pavuro.Client.Cameras;

namespace Pavuro.Client.Avatar;

/// <summary>What the template of the player's own avatar brings along.</summary>
public sealed class AvatarLocal : Component
{
    /// <summary>With <see cref="PlayCameras"/>.</summary>
    public SceneObject? CamerasTemplate { get; set; }

    /// <summary>It is led by a stick on the screen and not by keys.</summary>
    public bool HasStick { get; set; }

    /// <summary>The cameras that follow this avatar.</summary>
    public PlayCameras? CameraController { get; private set; }

    public void Initialize(IFollowedAvatar avatar)
    {
        CameraController = CamerasTemplate.OrNone()?.Copy().Get<PlayCameras>();
        CameraController.OrNone()?.Initialize(avatar);
    }

    protected override void OnDestroy() => CameraController.OrNone()?.Object.Destroy();
}
