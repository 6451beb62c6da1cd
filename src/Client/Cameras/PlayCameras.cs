using Pavuro.Client.Session;

namespace Pavuro.Client.Cameras;

/// <summary>The cameras of a playing avatar, found among the object's descendants.</summary>
public abstract class PlayCameras : AvatarCameras, IAvatarCameraController
{
    IFollowedAvatar? avatar;

    public LobbyStateCamera LobbyStateCamera => GetCamera<LobbyStateCamera>();

    // Feedback on damage and healing, whichever camera shows the world.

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
        DamageIndicator.OrNull()?.Object.Destroy();
        HealingIndicator.OrNull()?.Object.Destroy();
    }

    void Feel(float amount, QBPlayer? dealer, PlayerKilledByType cause)
    {
        HealingIndicator.OrNull()?.ShowHealing(amount, dealer, cause);
        DamageIndicator.OrNull()?.ShowDamage(amount, dealer, cause);
    }
}

/// <summary>The cameras for keyboard and mouse.</summary>
public sealed class AvatarCamerasDesktop : PlayCameras;

/// <summary>The cameras for touch screens.</summary>
public sealed class AvatarCamerasMobile : PlayCameras;

/// <summary>The cameras of the local player's avatar. The avatar's modes choose among them.</summary>
public interface IAvatarCameraController
{
    void Initialize(IFollowedAvatar avatarLocal);

    /// <summary>Makes this set show the world, with the cameras on its stack.</summary>
    void ActivateCameraController();

    /// <summary>Replaces the whole stack with this camera.</summary>
    void SetCamera(CameraType cameraType);

    /// <inheritdoc cref="SetCamera(CameraType)"/>
    void SetCamera(QBCameraBase cameraBase);

    /// <summary>Shows this camera until it is removed.</summary>
    void PushCamera(CameraType cameraType);

    /// <inheritdoc cref="PushCamera(CameraType)"/>
    void PushCamera(QBCameraBase cameraBase);

    void RemoveCamera(CameraType cameraType);

    void RemoveCamera(QBCameraBase cameraBase);

    List<QBCameraBase> GetCameraBases();
}
