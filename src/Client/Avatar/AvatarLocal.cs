using Pavuro.Client.Cameras;

namespace Pavuro.Client.Avatar;

/// <summary>What the template of the player's own avatar brings along.</summary>
public sealed class AvatarLocal : Avatar
{
    /// <summary>With <see cref="PlayCameras"/>.</summary>
    public SceneObject? CamerasTemplate { get; set; }

    /// <summary>It is led by a stick on the screen and not by keys.</summary>
    public bool HasStick { get; set; }

    /// <summary>The cameras that follow this avatar.</summary>
    public PlayCameras CameraController { get; private set; } = null!;

    public override void Initialize(QBAvatar qbAvatar, bool isLocal)
    {
        base.Initialize(qbAvatar, isLocal);
        CameraController = CamerasTemplate!.Copy().Get<PlayCameras>()!;
        CameraController.Initialize((IFollowedAvatar)qbAvatar);
    }

    protected override void OnDestroy() => CameraController.OrNone()?.Object.Destroy();
}
