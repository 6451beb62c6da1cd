using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.World;

namespace Pavuro.Client.Cameras;

/// <summary>The cameras of an avatar that plays: those that hang below it. Each knows what it is for.</summary>
public abstract class PlayCameras : AvatarCameras, IAvatarCameraController
{
    /// <summary>What burns hurts in every frame, and shakes nobody.</summary>
    const float LeastBlow = 3;

    /// <summary>Degrees of the view: for any blow, for each point of damage, and at most.</summary>
    const float LeastJolt = 1.2f, JoltPerPoint = 0.05f, MostJolt = 5;

    /// <summary>Over seconds: there at once, and back past the middle.</summary>
    static readonly Curve jolt = Curve.Smooth((0, 0), (0.04f, 1), (0.17f, -0.3f), (0.34f, 0));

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
        if (amount < LeastBlow || dealer is null || MainCameraManager.Instance.CurrentCamera.OrNone() is not { } camera)
            return;
        var from = QBGameControllerBase.WOCM.GetWorldObjectClient(dealer.WoId)?.WorldPosition ?? camera.Transform.Position;
        camera.SimulateImpact(Vectors.Normalize(avatar!.Transform.Position - from), jolt, MathF.Min(MostJolt,
            LeastJolt + amount * JoltPerPoint), inCameraSpace: false);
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
