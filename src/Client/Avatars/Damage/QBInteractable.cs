using Pavuro.Client.GameModes;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>
/// An object with health that belongs to the local player. Its active modifiers only exist on this client. Other clients receive their
/// types through the runtime value "modifiers".
/// </summary>
public abstract class QBInteractable : QBInteractableBase
{
    /// <summary>How often each active type has been renewed. Wraps around.</summary>
    readonly Dictionary<AvatarModifierPackageType, byte> renewals = [];

    QBRuntimeDataVariable runtimeDataModifiers = null!;
    float healthRegenerationPerSecond, shieldRegenerationPerSecond;

    public AvatarModifierPackages ModifierPackages { get; } = new();

    protected QBRuntimeDataVariableT<float> Health { get; private set; } = null!;

    protected QBRuntimeDataVariableClampedFloat Shield { get; private set; } = null!;

    /// <summary>Fraction of poison damage that is ignored.</summary>
    protected float PoisonResist { get; set; }

    /// <summary>Call this right after adding the component.</summary>
    public void Init(QBRuntimeDataVariable modifiers, QBRuntimeDataVariableT<float> health, QBRuntimeDataVariableClampedFloat shield)
    {
        (runtimeDataModifiers, Health, Shield) = (modifiers, health, shield);
        ModifierPackages.OnModifierExpired += package => RemoveModifier(package.AvatarModifierPackageType, package.Id);
    }

    /// <summary>Sets the regeneration per second.</summary>
    public virtual void InitializeSetings(float healthRegeneration, float shieldRegeneration) =>
        (healthRegenerationPerSecond, shieldRegenerationPerSecond) = (healthRegeneration, shieldRegeneration);

    public virtual void RestoreShield(float amount) => Shield.Value += amount;

    /// <summary>Adds a modifier. There is only one package of each type, which is renewed if its type allows that.</summary>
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

    /// <summary>Team mates can't cause damage, and players who aren't playing don't take any.</summary>
    protected bool IgnoreDamage(QBPlayer? dealer) => IsFriend(dealer) == true || !IsPlaying;

    /// <summary>Opponents can't heal, and players who aren't playing aren't healed.</summary>
    protected bool IgnoreHealing(QBPlayer? dealer) => IsFriend(dealer) == false || !IsPlaying;

    protected override void Update()
    {
        ModifierPackages.Update();
        foreach (var (id, damage) in ModifierPackages.ComputeModifierEffectGroupedById(AvatarModifierEffect.FlamerDamagePrSec, 0))
            ApplyPerSecond(damage, QBGameControllerBase.Game.QBPlayerContainer.TryGetValue(id, out var shooter) ? shooter : null,
                PlayerKilledByType.FlameThrower);
        ApplyPerSecond(HandleModifierEffect(AvatarModifierEffect.EnvironmentDamagePrSec, 0), null, PlayerKilledByType.Environmental);
        ApplyPerSecond(HandleModifierEffect(AvatarModifierEffect.PoisonDamagePrSec, 0) * (1 - PoisonResist), null,
            PlayerKilledByType.Environmental);
        ApplyPerSecond(-healthRegenerationPerSecond, null, PlayerKilledByType.None);
        if (shieldRegenerationPerSecond != 0)
            RestoreShield(shieldRegenerationPerSecond * Time.Delta);
    }

    /// <summary>Players who still move after the end of a round can't take damage.</summary>
    static bool IsPlaying => QBGameControllerBase.LocalPlayer.IsAlive && !QBGameControllerBase.Game.IsRoundOver;

    /// <summary>Whether another player is on the same team; null if teams don't matter.</summary>
    bool? IsFriend(QBPlayer? other)
    {
        var teams = QBGameControllerBase.Game.TeamManager;
        if (other is null || other == QBGameControllerBase.LocalPlayer || teams.TeamCount < 2 || WorldObjectParent is null)
            return null;
        var team = teams.GetTeamFromActorNr(WorldObjectParent.OwnerActorNr);
        return team == QBTeam.None ? null : team == other.Team;
    }

    void ApplyPerSecond(float damagePerSecond, QBPlayer? dealer, PlayerKilledByType cause)
    {
        float damage = damagePerSecond * Time.Delta;
        if (damage != 0)
            TakeDamage(damage, dealer, cause);
    }

    void Cancel(AvatarModifierPackageType type)
    {
        if (!renewals.Remove(type))
            return;
        // Remove it regardless of who caused it, because a modifier that isn't shown must have no effect.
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
