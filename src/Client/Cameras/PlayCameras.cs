namespace Pavuro.Client.Cameras;

/// <summary>The cameras of an avatar that plays. The template names them; each knows what it is for.</summary>
public abstract class PlayCameras : AvatarCameras, IAvatarCameraController
{
    public LobbyStateCamera LobbyStateCamera { get; set; } = null!;

    /// <summary>None while the game knows no runs against time.</summary>
    public AvatarCamera? TimeAttackFlagDebriefingCamera { get; set; }

    /// <inheritdoc cref="TimeAttackFlagDebriefingCamera"/>
    public AvatarCamera? TimeAttackFlagCountdownCamera { get; set; }

    public GhostCamera GhostCamera { get; set; } = null!;

    public DeadCamera DeadCamera { get; set; } = null!;

    /// <summary>Those that differ between mouse and finger.</summary>
    protected abstract IEnumerable<AvatarCamera> SteeredCameras { get; }

    public void Initialize(IFollowedAvatar avatarLocal)
    {
        AvatarCamera?[] others = [LobbyStateCamera, TimeAttackFlagDebriefingCamera, TimeAttackFlagCountdownCamera, GhostCamera, DeadCamera];
        List<AvatarCamera> cameras = [.. SteeredCameras, .. others.OfType<AvatarCamera>()];
        foreach (var camera in cameras)
            camera.Initialize(avatarLocal);
        Register(cameras);
    }
}
