using Pavuro.Client.Session;

namespace Pavuro.Client.Cameras;

/// <summary>The cameras of an avatar that plays: those that hang below it. Each knows what it is for.</summary>
public abstract class PlayCameras : AvatarCameras, IAvatarCameraController
{
    IFollowedAvatar? avatar;

    public LobbyStateCamera LobbyStateCamera => GetCamera<LobbyStateCamera>();

    // What the player sees of his pains, whichever camera shows the world.

    public DamageIndicator? DamageIndicator { get; set; }

    public HealingIndicator? HealingIndicator { get; set; }

    public void Initialize(IFollowedAvatar avatarLocal)
    {
        var cameras = Object.GetAllBelow<AvatarCamera>(includeInactive: true);
        foreach (var camera in cameras)
            camera.Initialize(avatarLocal);
        Register(cameras);
        avatar = avatarLocal;
        avatar.OnDamageTaken += Feel;
    }

    protected override void OnDestroy()
    {
        avatar?.OnDamageTaken -= Feel;
        DamageIndicator.OrNone()?.Object.Destroy();
        HealingIndicator.OrNone()?.Object.Destroy();
    }

    void Feel(float amount, QBPlayer? dealer, PlayerKilledByType cause)
    {
        HealingIndicator.OrNone()?.ShowHealing(amount, dealer, cause);
        DamageIndicator.OrNone()?.ShowDamage(amount, dealer, cause);
    }
}

/// <summary>For keyboard and mouse.</summary>
public sealed class AvatarCamerasDesktop : PlayCameras;

/// <summary>For fingers.</summary>
public sealed class AvatarCamerasMobile : PlayCameras;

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
