using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>
/// Something with health that belongs to the player at this machine. The packages that act on it are only here; the others hear of their
/// types through the object's shared "modifiers".
/// </summary>
public abstract class QBInteractable : QBInteractableBase
{
    /// <summary>How often each type that acts has been renewed; wraps around.</summary>
    readonly Dictionary<AvatarModifierPackageType, byte> renewals = [];

    QBRuntimeDataVariable runtimeDataModifiers = null!;
    float healthRegenerationPerSecond, shieldRegenerationPerSecond;

    public AvatarModifierPackages ModifierPackages { get; } = new();

    protected QBRuntimeDataVariableT<float> Health { get; private set; } = null!;

    protected QBRuntimeDataVariableClampedFloat Shield { get; private set; } = null!;

    /// <summary>The share of poison that does no harm.</summary>
    protected float PoisonResist { get; set; }

    /// <summary>Right after the component was added.</summary>
    public void Init(QBRuntimeDataVariable modifiers, QBRuntimeDataVariableT<float> health, QBRuntimeDataVariableClampedFloat shield)
    {
        (runtimeDataModifiers, Health, Shield) = (modifiers, health, shield);
        ModifierPackages.OnModifierExpired += package => RemoveModifier(package.AvatarModifierPackageType, package.Id);
    }

    /// <summary>What comes back by itself in a second.</summary>
    public virtual void InitializeSetings(float healthRegeneration, float shieldRegeneration) =>
        (healthRegenerationPerSecond, shieldRegenerationPerSecond) = (healthRegeneration, shieldRegeneration);

    public virtual void RestoreShield(float amount) => Shield.Value += amount;

    /// <summary>There is never a second package of a type, unless one that acts already wants to be renewed.</summary>
    public override void AddModifier(AvatarModifierPackageType type, int id,
        AvatarModifierPackage.AvatarModifier[]? additionalModifiers = null)
    {
        switch (ModifierPackages.GetActionToTakeWithPackageType(type))
        {
            case ModifierActions.Add when renewals.TryAdd(type, 0):
                break;
            case ModifierActions.Renew when renewals.TryGetValue(type, out byte count):
                renewals[type] = unchecked((byte)(count + 1));
                break;
            case ModifierActions.Replace when renewals.TryAdd(type, 0):
                RemoveModifier(AvatarModifierPackageFactory.GetPackageToActWith(type, ModifierActions.Replace), -1);
                break;
            case ModifierActions.CancelOut:
                Cancel(AvatarModifierPackageFactory.GetPackageToActWith(type, ModifierActions.CancelOut));
                return;
            default:
                return;
        }
        ModifierPackages.AddModifier(type, id, additionalModifiers);
        ShareModifiers();
    }

    public override void RemoveModifier(AvatarModifierPackageType type, int id)
    {
        if (!renewals.Remove(type))
            return;
        ModifierPackages.RemoveModifier(type, id);
        ShareModifiers();
    }

    public override bool HasModifier(AvatarModifierPackageType type) => ModifierPackages.HasModifier(type);

    public override bool HasModifierEffect(AvatarModifierEffect effect) => ModifierPackages.HasModifierEffect(effect);

    public override float HandleModifierEffect(AvatarModifierEffect effect, float baseValue) =>
        ModifierPackages.HandleModifierEffect(effect, baseValue);

    public override void ClearModifiers() => ModifierPackages.ClearNonPersistantModifiers();

    /// <summary>Team mates do no harm, and nobody does to who doesn't play.</summary>
    protected bool IgnoreDamage(QBPlayer? dealer) => IsFriend(dealer) == true || !IsPlaying;

    /// <summary>Opponents don't heal, nor is anybody healed who doesn't play.</summary>
    protected bool IgnoreHealing(QBPlayer? dealer) => IsFriend(dealer) == false || !IsPlaying;

    protected override void Update()
    {
        ModifierPackages.Update();
        foreach (var (id, damage) in ModifierPackages.ComputeModifierEffectGroupedById(AvatarModifierEffect.FlamerDamagePrSec, 0))
            Suffer(damage, QBGameControllerBase.Game.QBPlayerContainer.TryGetValue(id, out var shooter) ? shooter : null,
                PlayerKilledByType.FlameThrower);
        Suffer(HandleModifierEffect(AvatarModifierEffect.EnvironmentDamagePrSec, 0), null, PlayerKilledByType.Environmental);
        Suffer(HandleModifierEffect(AvatarModifierEffect.PoisonDamagePrSec, 0) * (1 - PoisonResist), null,
            PlayerKilledByType.Environmental);
        Suffer(-healthRegenerationPerSecond, null, PlayerKilledByType.None);
        if (shieldRegenerationPerSecond != 0)
            RestoreShield(shieldRegenerationPerSecond * Time.Delta);
    }

    /// <summary>Who still runs about when a round is over can't be hurt any more.</summary>
    static bool IsPlaying => QBGameControllerBase.SpawnRoleDataMediatorLocal.SpawnRoleModeTypeWrapper.IsInMode(SpawnRoleModeType.Playing)
        && QBGameControllerBase.Game.NetworkGameStateListener.CurrentGameState != QBGameStateType.RoundEnded;

    /// <summary>Whether another player is on the object's side; none where sides don't matter.</summary>
    bool? IsFriend(QBPlayer? other)
    {
        var teams = QBGameControllerBase.Game.TeamManager;
        if (other is null || other == QBGameControllerBase.LocalPlayer || teams.TeamCount < 2 || WorldObjectParent is null)
            return null;
        var team = teams.GetTeamFromActorNr(WorldObjectParent.OwnerActorNr);
        return team == QBTeam.None ? null : team == other.Team;
    }

    void Suffer(float damagePerSecond, QBPlayer? dealer, PlayerKilledByType cause)
    {
        float damage = damagePerSecond * Time.Delta;
        if (damage != 0)
            TakeDamage(damage, dealer, cause);
    }

    void Cancel(AvatarModifierPackageType type)
    {
        if (!renewals.Remove(type))
            return;
        // Whoever has caused it: what nobody sees any more may not act on.
        ModifierPackages.RemoveModifier(type);
        ShareModifiers();
    }

    void ShareModifiers()
    {
        var modifiers = new DataDictionary();
        foreach (var (type, count) in renewals)
            modifiers[BodyEffects.All[type].Key] = count;
        runtimeDataModifiers.Value = modifiers;
    }
}
