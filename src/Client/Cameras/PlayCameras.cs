namespace Pavuro.Client.Cameras;

/// <summary>The cameras of an avatar that plays. The template names them; each knows what it is for.</summary>
public abstract class PlayCameras : AvatarCameras, IAvatarCameraController
{
    public LobbyStateCamera LobbyStateCamera { get; set; } = null!;

    public TimeAttackFlagDebriefingCamera TimeAttackFlagDebriefingCamera { get; set; } = null!;

    public TimeAttackFlagCountdownCamera TimeAttackFlagCountdownCamera { get; set; } = null!;

    public GhostCamera GhostCamera { get; set; } = null!;

    public DeadCamera DeadCamera { get; set; } = null!;

    /// <summary>Those that differ between mouse and finger.</summary>
    protected abstract IEnumerable<AvatarCamera> SteeredCameras { get; }

    public void Initialize(IFollowedAvatar avatarLocal)
    {
        AvatarCamera[] others = [LobbyStateCamera, TimeAttackFlagDebriefingCamera, TimeAttackFlagCountdownCamera, GhostCamera, DeadCamera];
        List<AvatarCamera> cameras = [.. SteeredCameras, .. others];
        foreach (var camera in cameras)
            camera.Initialize(avatarLocal);
        Register(cameras);
    }
}

/// <summary>For keyboard and mouse.</summary>
public sealed class AvatarCamerasDesktop : PlayCameras
{
    public DesktopFirstPersonCamera FirstPersonDesktopCamera { get; set; } = null!;

    public ThirdPersonCamera ThirdPersonDesktopCamera { get; set; } = null!;

    protected override IEnumerable<AvatarCamera> SteeredCameras => [FirstPersonDesktopCamera, ThirdPersonDesktopCamera];
}

/// <summary>For fingers.</summary>
public sealed class AvatarCamerasMobile : PlayCameras
{
    public AndroidFirstPersonCamera FirstPersonMobileCamera { get; set; } = null!;

    public AndroidThirdPersonCamera ThirdPersonMobileCamera { get; set; } = null!;

    protected override IEnumerable<AvatarCamera> SteeredCameras => [FirstPersonMobileCamera, ThirdPersonMobileCamera];
}

/// <summary>The cameras of the player's own avatar. Its modes choose among them.</summary>
public interface IAvatarCameraController
{
    void Initialize(IFollowedAvatar avatarLocal);

    /// <summary>From now on this set shows the world, by the cameras that it had on its stack.</summary>
    void ActivateCameraController();

    /// <summary>This camera alone.</summary>
    void SetCamera(CameraType cameraType);

    /// <inheritdoc cref="SetCamera(CameraType)"/>
    void SetCamera(QBCameraBase cameraBase);

    /// <summary>This camera, until it is removed.</summary>
    void PushCamera(CameraType cameraType);

    /// <inheritdoc cref="PushCamera(CameraType)"/>
    void PushCamera(QBCameraBase cameraBase);

    void RemoveCamera(CameraType cameraType);

    void RemoveCamera(QBCameraBase cameraBase);

    List<QBCameraBase> GetCameraBases();
}
