using Pavuro.Client.Physics;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Network;

namespace Pavuro.Client.Avatar;

/// <summary>
/// The player's own body as something that can be hurt. Whoever hits it, the harm is done here: this client says who killed its player.
/// </summary>
public sealed class AvatarInteractable : QBInteractable, IMoveHitHandler
{
    /// <summary>Touches that are harder than this, as the square of metres a second, are no safe standing.</summary>
    const float HardestTouch = 1000;

    /// <summary>Seconds after a hard touch in which no place counts as safe.</summary>
    const float UnsafeTime = 1;

    const float LeastHold = 0.35f, LeastFriction = 0.2f, SteepestNormal = 0.6f;

    /// <summary>What a deadly fall does, whatever the body bears.</summary>
    const float DeadlyFall = 1000;

    readonly InteractableMaterialHitHandler materialHitHandler = new();
    DamageSource? lastDamageSource;
    QBRuntimeDataVariableT<int> maxHealth = null!;
    float damageMultiplier = 1;
    bool canWallJumpAnySurfaces;
    BoostController? boosts;

    /// <summary>How much has reached the body (less than nothing heals), by whom, and how.</summary>
    public event Action<float, QBPlayer?, PlayerKilledByType>? OnDamageTaken;

    /// <summary>The body stands safely where it is.</summary>
    public event Action? OnNewSafePosition;

    public event Action? OnShieldReplenished;

    /// <summary>Who hurt or healed the player last; none after a few seconds.</summary>
    public DamageSource? LastDamageSource => lastDamageSource is { Outdated: false } ? lastDamageSource : null;

    /// <summary>Right after the component was added.</summary>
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

    /// <summary>Whoever gives up right after he was hit was killed by that.</summary>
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

    /// <summary>Whatever the body touches does to it what its material does.</summary>
    public void HandleMoveHit(QBControllerColliderHit moveHit)
    {
        var type = moveHit.Material.ModifierPackageType;
        if (type != AvatarModifierPackageType.None)
            AddModifier(type, -1);
        else if (IsGroundedSafely(moveHit)
            && QBGameControllerBase.SpawnRoleDataMediatorLocal.SpawnRoleMode.Value == SpawnRoleModeType.Playing)
            OnNewSafePosition?.Invoke();
        if (canWallJumpAnySurfaces)
            AddModifier(AvatarModifierPackageType.WallJump, -1);
        materialHitHandler.HandleHit(moveHit);
    }

    protected override void OnDestroy() => boosts?.UnSubscribeToBoostChanged(BoostType.PoisonResistPercentage, HandlePoisonResistBoost);

    /// <summary>What moves by itself is somewhere else by the time the player comes back.</summary>
    static bool IsGroundedSafely(in QBControllerColliderHit hit)
    {
        bool isSoft = hit.ImpactVelocity.LengthSquared() < HardestTouch;
        if (!isSoft)
            QBGameControllerBase.SpawnRoleDataMediatorLocal.ReviveState.Value.SuppressSafeSpotSaving(UnsafeTime);
        float friction = hit.Material.PhysicalProperties.Friction;
        return isSoft && friction > LeastFriction && hit.SlopeNormal.Y >= SteepestNormal && friction * hit.SlopeNormal.Y >= LeastHold
            && !QBGameControllerBase.Game.Movers.ByCubeModel.ContainsKey(hit.Hit.WoId);
    }

    void HandlePoisonResistBoost() =>
        PoisonResist = boosts!.TryGetActiveBoost(BoostType.PoisonResistPercentage, out var boost) ? boost.Value / 100f : 0;

    /// <summary>What the shield lets through.</summary>
    float DamageShield(float amount)
    {
        if (amount <= 0)
            return amount;
        float held = MathF.Min(amount, Shield.Value);
        if (held > 0)
            Shield.Value -= held;
        return amount - held;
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

    /// <summary>The server counts it. The player reads of it, and so do the others, unless the world itself did it.</summary>
    void ReportKill(int killer, PlayerKilledByType cause)
    {
        // Nobody is to blame for what happens in the next life.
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

/// <summary>Who did something to the player, and when.</summary>
public sealed record DamageSource(QBPlayer Shooter, PlayerKilledByType DamageType, float Time)
{
    public bool Outdated => Engine.Time.Now - Time > Lives.Blame;
}
