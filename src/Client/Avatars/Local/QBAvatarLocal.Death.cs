using Pavuro.Client.Cameras;
using Pavuro.Client.GameModes;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;

namespace Pavuro.Client.Avatars;

/// <summary>The avatar's death, revival and respawn.</summary>
public sealed partial class QBAvatarLocal
{
    /// <summary>Raised with the actor numbers of the victim and the killer, and the cause, when the avatar is already dead.</summary>
    public event Action<int, int, PlayerKilledByType>? OnKilled;

    public event Action? OnSuicide;

    /// <summary>Raised with the amount (negative for healing), the player who caused it, and the cause.</summary>
    public event Action<float, QBPlayer?, PlayerKilledByType>? OnDamageTaken;

    ReviveState? ReviveState => spawnRoleDataReceiver?.ReviveState.Value;

    void OnHealthChange(float health)
    {
        if (health <= 0)
            Die();
        else
            TrySpawningHealParticles(previousHealth, health);
        previousHealth = health;
        spawnRoleDataReceiver?.Health.Value = health;
    }

    void OnShieldChange(float shield)
    {
        TrySpawningHealParticles(previousShield, shield);
        previousShield = shield;
        spawnRoleDataReceiver?.Shield.Value = shield;
    }

    /// <summary>
    /// Kills the avatar if it is playing. If there is a safe position nearby, the player can have the avatar revived there.
    /// </summary>
    void Die()
    {
        if (!IsInMode(SpawnRoleModeType.Playing))
            return;
        Shield.Value = 0;
        // The next run must not begin at the flag.
        bool isRevivable = QBClientSettings.ReviveEnabled && !QBGameControllerBase.FlagDebriefingControl.IsInFlagDebriefing
            && ReviveState?.SafeGroundedData is { } spot && CanStandAt(spot.Position);
        if (!isRevivable)
            ReviveState?.ResetSafePostions();
        SetMode(isRevivable ? AvatarRuntimeState.Revive : AvatarRuntimeState.Dead);
    }

    /// <summary>The player wants to restart.</summary>
    void KillSelf()
    {
        if (!IsInMode(SpawnRoleModeType.Playing) || QBGameControllerBase.FlagDebriefingControl.IsInFlagDebriefing)
            return;
        if (InteractableLocal.LastDamageSource is { } source)
        {
            InteractableLocal.DieFromRespawn(source.Shooter, source.DamageType);
            return;
        }
        Die();
        OnSuicide?.Invoke();
        spawnRoleDataReceiver?.NotifySuicide();
    }

    void RelayDamageEvent(float amount, QBPlayer? dealer, PlayerKilledByType type)
    {
        OnDamageTaken?.Invoke(amount, dealer, type);
        if (Health.Value > 0)
        {
            if (amount > 0)
                SceneObject.Get<AvatarSound>()?.HandleDamage(amount);
            return;
        }
        // If another player pushed the avatar into lava, that player counts as the killer here too.
        if (dealer is null && InteractableLocal.LastDamageSource is { } source)
            (dealer, type) = (source.Shooter, source.DamageType);
        int victim = QBGameControllerBase.LocalPlayer.ActorNr, killerNr = dealer?.ActorNr ?? victim;
        OnKilled?.Invoke(victim, killerNr, type);
        spawnRoleDataReceiver?.NotifyKilled(victim, killerNr, type);
    }

    void RelayNewSafePosition()
    {
        if (spawnRoleDataReceiver is not { } receiver || MainCameraManager.Instance.CurrentCamera.OrNull()?.Transform is not { } view)
            return;
        // With a jetpack, the origin of the shared body isn't at the feet.
        var body = RigidBody.Controller;
        var feet = body.Transform.Position + body.Center - body.Height / 2 * Vector3.UnitY;
        receiver.ReviveState.Value.SafeGroundedData = new(feet, receiver.Rotation.Value, view.Position, view.Rotation);
    }

    void OnCheckpointReachedResetRevive()
    {
        if (QBClientSettings.ReviveEnabled)
            ReviveState?.ResetSafePostions();
    }

    /// <summary>Respawns at the start with temporary protection.</summary>
    void OnRespawn()
    {
        InteractableLocal.AddModifier(AvatarModifierPackageType.SpawnProtection, -1);
        SetToSpawnTransform();
    }

    /// <summary>
    /// Shows the avatar where it will be revived, in the direction in which the player looked. Without a safe position, uses the spawn
    /// point.
    /// </summary>
    void MoveBodyToSafeSpot(int index)
    {
        if (FindSafeSpot(index) is { } spot)
        {
            spawnRoleDataReceiver?.LastRespawnType.Value = LastRespawnType.Revive;
            var (own, seen) = (Rotations.ToAngles(spot.Rotation), Rotations.ToAngles(spot.CameraRotation));
            SetTransform(spot.Position, Rotations.FromAngles(own.X, seen.Y, own.Z));
            MainCameraManager.Instance.CurrentCamera.OrNull()?.Transform.Rotation = spot.CameraRotation;
        }
        else
        {
            SetToSpawnTransform();
        }
        SetMode(AvatarRuntimeState.ReviveWait);
    }

    /// <summary>Gets this safe spot, or an older one if it has been blocked or destroyed since.</summary>
    SafeSpotData? FindSafeSpot(int index)
    {
        for (; index >= 0; index--)
        {
            ReviveState?.SetSafeGroundedDataIndex(index);
            if (ReviveState?.SafeGroundedData is { } spot && CanStandAt(spot.Position))
                return spot;
        }
        ReviveState?.ResetSafePostions();
        return null;
    }

    /// <summary>Revives the avatar with temporary protection, because the danger may still be there.</summary>
    void SpawnAtSafeSpot(int index)
    {
        MoveBodyToSafeSpot(index);
        InteractableLocal.AddModifier(AvatarModifierPackageType.SpawnProtection, -1);
        avatarRespawnHandler.ShouldRespawnAsGhost = false;
        avatarRespawnHandler.Respawn();
    }

    void OnSetRespawnWhenPossible() => avatarRespawnHandler.ShouldRespawnAsGhost = false;

    void OnSetSpawnAsGhost()
    {
        avatarRespawnHandler.ShouldRespawnAsGhost = true;
        avatarRespawnHandler.Respawn();
    }
}
