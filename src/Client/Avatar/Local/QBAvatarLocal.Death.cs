using Pavuro.Client.Cameras;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;

namespace Pavuro.Client.Avatar;

/// <summary>How the avatar dies and comes back.</summary>
public sealed partial class QBAvatarLocal
{
    /// <summary>Whom, by whom and how. The avatar is dead by then.</summary>
    public event Action<int, int, PlayerKilledByType>? OnKilled;

    public event Action? OnSuicide;

    /// <summary>How much (less than nothing heals), by whom, and how.</summary>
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

    /// <summary>Only who plays can die. If there is a safe place near, the player may have the avatar revived there.</summary>
    void Die()
    {
        if (!IsInMode(SpawnRoleModeType.Playing))
            return;
        Shield.Value = 0;
        bool isRevivable = QBClientSettings.ReviveEnabled && ReviveState?.SafeGroundedData is { } spot && HasRoomAt(spot);
        if (!isRevivable)
            ReviveState?.ResetSafePostions();
        SetMode(isRevivable ? AvatarRuntimeState.Revive : AvatarRuntimeState.Dead);
    }

    /// <summary>The player wants to begin anew.</summary>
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
        // Whom somebody drove into the lava reads what all others do.
        if (dealer is null && InteractableLocal.LastDamageSource is { } source)
            (dealer, type) = (source.Shooter, source.DamageType);
        int victim = QBGameControllerBase.LocalPlayer.ActorNr, killerNr = dealer?.ActorNr ?? victim;
        OnKilled?.Invoke(victim, killerNr, type);
        spawnRoleDataReceiver?.NotifyKilled(victim, killerNr, type);
    }

    void RelayNewSafePosition()
    {
        if (spawnRoleDataReceiver is not { } receiver || MainCameraManager.Instance.CurrentCamera.OrNone()?.Transform is not { } view)
            return;
        receiver.ReviveState.Value.SafeGroundedData =
            new(RigidBody.Controller.Transform.Position, receiver.Rotation.Value, view.Position, view.Rotation);
    }

    void OnCheckpointReachedResetRevive()
    {
        if (QBClientSettings.ReviveEnabled)
            ReviveState?.ResetSafePostions();
    }

    /// <summary>Safe for a moment, where the player begins.</summary>
    void OnRespawn()
    {
        InteractableLocal.AddModifier(AvatarModifierPackageType.SpawnProtection, -1);
        SetToSpawnTransform();
    }

    /// <summary>
    /// Shows the avatar where it will go on, looking where its player did. Without such a place it is where everybody begins.
    /// </summary>
    void MoveBodyToSafeSpot(int index)
    {
        if (FindSafeSpot(index) is { } spot)
        {
            spawnRoleDataReceiver?.LastRespawnType.Value = LastRespawnType.Revive;
            var (own, seen) = (Rotations.ToAngles(spot.Rotation), Rotations.ToAngles(spot.CameraRotation));
            SetTransform(spot.Position, Rotations.FromAngles(own.X, seen.Y, own.Z));
            MainCameraManager.Instance.CurrentCamera.OrNone()?.Transform.Rotation = spot.CameraRotation;
        }
        else
        {
            SetToSpawnTransform();
        }
        SetMode(AvatarRuntimeState.ReviveWait);
    }

    /// <summary>This one, or an older one if a gate has closed there since.</summary>
    SafeSpotData? FindSafeSpot(int index)
    {
        for (; index >= 0; index--)
        {
            ReviveState?.SetSafeGroundedDataIndex(index);
            if (ReviveState?.SafeGroundedData is { } spot && HasRoomAt(spot))
                return spot;
        }
        ReviveState?.ResetSafePostions();
        return null;
    }

    bool HasRoomAt(SafeSpotData spot) => RigidBody.GetSizeState.GetIsValidScaledPosition(spot.Position, 1);

    /// <summary>Safe for a moment, as at the start: what killed him may still be there.</summary>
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
