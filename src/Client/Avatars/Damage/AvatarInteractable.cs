using Pavuro.Client.Physics;
using Pavuro.Client.Progression;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Network;

namespace Pavuro.Client.Avatars;

/// <summary>
/// Applies damage to the local player's avatar. This client decides whether a hit has killed its player, and reports the killer.
/// </summary>
public sealed class AvatarInteractable : QBInteractable, IMoveHitHandler
{
    /// <summary>Maximum squared speed of an impact, in meters per second, at which a position still counts as safe.</summary>
    const float MaxSafeImpact = 1000;

    /// <summary>Seconds after a hard impact during which no position counts as safe.</summary>
    const float UnsafeTime = 1;

    const float MinGrip = 0.35f, MinFriction = 0.2f, MinNormalY = 0.6f;

    /// <summary>Damage of a deadly fall, which ignores all protection.</summary>
    const float DeadlyFall = 1000;

    readonly InteractableMaterialHitHandler materialHitHandler = new();
    DamageSource? lastDamageSource;
    QBRuntimeDataVariableT<int> maxHealth = null!;
    float damageMultiplier = 1;
    bool canWallJumpAnySurfaces;
    BoostController? boosts;

    /// <summary>Raised with the amount that reached the body (negative for healing), the player who caused it, and the cause.</summary>
    public event Action<float, QBPlayer?, PlayerKilledByType>? OnDamageTaken;

    /// <summary>Raised when the avatar is at a safe position.</summary>
    public event Action? OnNewSafePosition;

    public event Action? OnShieldReplenished;

    /// <summary>The last damage or healing by a player; null after a few seconds, or if the player has left.</summary>
    public DamageSource? LastDamageSource => lastDamageSource is { Outdated: false } source
        && QBGameControllerBase.Game.QBPlayerContainer.ContainsKey(source.Shooter.ActorNr) ? source : null;

    /// <summary>Call this right after adding the component.</summary>
    public void Init(QBRuntimeDataVariable modifiers, QBRuntimeDataVariableT<float> health, QBRuntimeDataVariableT<int> maxHealth,
        QBRuntimeDataVariableClampedFloat shield, WorldObjectSkillDataManager skills)
    {
        Init(modifiers, health, shield);
        this.maxHealth = maxHealth;
        if (skills.HasSkill(AvatarAttributeSettingType.DamageReduction))
            damageMultiplier = (100 - skills.GetSkillIntValue(AvatarAttributeSettingType.DamageReduction)) / 100f;
        canWallJumpAnySurfaces = skills.HasSkill(AvatarAttributeSettingType.CanWallJumpAnySurface);
        materialHitHandler.Initialize(Object,
            new MaterialHitPackage(AvatarModifierPackageType.Poison, TemplatePool.Instance.PoisonParticles));
        boosts = QBGameControllerBase.LocalPlayer.BoostController;
        boosts.SubscribeToBoostChanged(BoostType.PoisonResistPercentage, HandlePoisonResistBoost);
        HandlePoisonResistBoost();
    }

    public override void TakeDamage(float amount, QBPlayer? damageDealer, PlayerKilledByType damageType)
    {
        if (amount > 0 ? IgnoreDamage(damageDealer) : IgnoreHealing(damageDealer))
            return;
        if (amount <= 0 && Health.Value >= maxHealth.Value)
            RestoreShield(HandleModifierEffect(AvatarModifierEffect.OverHeal, 0) * Time.Delta);
        if (!QBGameControllerBase.IsPlaying || HasModifierEffect(AvatarModifierEffect.Invulnerable))
            return;
        float harm = DamageShield(HandleModifierEffect(AvatarModifierEffect.DamageMultiplier, 1) * amount * damageMultiplier);
        float previous = Health.Value, health = Math.Clamp(previous - harm, 0, maxHealth.Value);
        Health.Value = health;
        if (damageDealer is not null)
            lastDamageSource = new(damageDealer, damageType, Time.Now);
        OnDamageTaken?.Invoke(harm, damageDealer, damageType);
        if (previous > 0 && health <= 0)
            DoKilledNotification(damageDealer, damageType);
    }

    public override void RestoreShield(float amount)
    {
        base.RestoreShield(amount);
        OnShieldReplenished?.Invoke();
    }

    /// <summary>Counts a suicide right after a hit as a kill by that hit.</summary>
    public void DieFromRespawn(QBPlayer damageDealer, PlayerKilledByType damageType)
    {
        float previous = Health.Value;
        Health.Value = 0;
        OnDamageTaken?.Invoke(previous, damageDealer, damageType);
        DoKilledNotification(damageDealer, damageType);
    }

    public void DieFromFalling() => DieAlone(PlayerKilledByType.FallOffWorld);

    public void DieFromBeingStuck() => DieAlone(PlayerKilledByType.Crushed);

    public override void AddModifier(AvatarModifierPackageType type, int id,
        AvatarModifierPackage.AvatarModifier[]? additionalModifiers = null)
    {
        if (QBGameControllerBase.IsPlaying && type != AvatarModifierPackageType.None
            && !(type == AvatarModifierPackageType.Poison && HasModifierEffect(AvatarModifierEffect.PoisonImmune)))
            base.AddModifier(type, id, additionalModifiers);
    }

    /// <summary>Applies the effects of the touched material.</summary>
    public void HandleMoveHit(QBControllerColliderHit moveHit)
    {
        var type = moveHit.Material.ModifierPackageType;
        if (type != AvatarModifierPackageType.None)
            AddModifier(type, -1);
        else if (IsGroundedSafely(moveHit) && QBGameControllerBase.LocalPlayer.IsAlive)
            OnNewSafePosition?.Invoke();
        if (canWallJumpAnySurfaces)
            AddModifier(AvatarModifierPackageType.WallJump, -1);
        materialHitHandler.HandleHit(moveHit);
    }

    protected override void OnDestroy() => boosts?.UnSubscribeToBoostChanged(BoostType.PoisonResistPercentage, HandlePoisonResistBoost);

    /// <summary>Moving platforms don't count as safe, because they will have moved by the time the player is revived.</summary>
    static bool IsGroundedSafely(in QBControllerColliderHit hit)
    {
        bool isSoft = hit.ImpactVelocity.LengthSquared() < MaxSafeImpact;
        if (!isSoft)
            QBGameControllerBase.SpawnRoleDataMediatorLocal.ReviveState.Value.SuppressSafeSpotSaving(UnsafeTime);
        float friction = hit.Material.PhysicalProperties.Friction;
        return isSoft && friction > MinFriction && hit.SlopeNormal.Y >= MinNormalY && friction * hit.SlopeNormal.Y >= MinGrip
            && !QBGameControllerBase.Game.Movers.ByCubeModel.ContainsKey(hit.Hit.WoId);
    }

    void HandlePoisonResistBoost() =>
        PoisonResist = boosts!.TryGetActiveBoost(BoostType.PoisonResistPercentage, out var boost) ? boost.Value / 100f : 0;

    /// <summary>Returns the damage that the shield doesn't absorb.</summary>
    float DamageShield(float amount)
    {
        if (amount <= 0)
            return amount;
        float absorbed = MathF.Min(amount, Shield.Value);
        if (absorbed > 0)
            Shield.Value -= absorbed;
        return amount - absorbed;
    }

    void DieAlone(PlayerKilledByType cause)
    {
        ReportKill(QBGameControllerBase.LocalPlayer.ActorNr, cause);
        OnDamageTaken?.Invoke(DeadlyFall, null, cause);
    }

    void DoKilledNotification(QBPlayer? damageDealer, PlayerKilledByType damageType)
    {
        if (damageDealer is not null)
            ReportKill(damageDealer.ActorNr, damageType);
        else if (LastDamageSource is { } source)
            ReportKill(source.Shooter.ActorNr, source.DamageType);
        else
            ReportKill(QBGameControllerBase.LocalPlayer.ActorNr, damageType);
    }

    /// <summary>
    /// Reports the kill to the server and notifies the player. Other players are notified too, unless the environment was the cause.
    /// </summary>
    void ReportKill(int killer, PlayerKilledByType cause)
    {
        // The damage source must not count after the respawn.
        lastDamageSource = null;
        int victim = QBGameControllerBase.LocalPlayer.ActorNr;
        var requests = QBGameControllerBase.OperationRequests;
        requests.Send(new PostGameMsg(QBGameMsgType.AvatarKilled, GameMessages.MakePlayerKilledMessage(victim, killer, cause)));
        var notice = ParameterTable.From(new KillNotice(killer, victim, cause));
        NotificationController.OnNotificationReceived(NotificationType.Kill, notice);
        if (cause is not (PlayerKilledByType.Environmental or PlayerKilledByType.Crushed or PlayerKilledByType.FallOffWorld
            or PlayerKilledByType.Impact))
            requests.PostNotificationOperation(NotificationType.Kill, notice);
    }
}

/// <summary>The last player who damaged or healed the avatar, with the time.</summary>
public sealed record DamageSource(QBPlayer Shooter, PlayerKilledByType DamageType, float Time)
{
    public bool Outdated => Engine.Time.Now - Time > Lives.Blame;
}
