/*
 * Defines the numbers of each temporary or lasting effect as data, without applying any of them.
 * The static initializer builds an array of BodyEffect records and indexes it by their Type, so
 * callers look an effect up in All and can let BodyEffect.Apply run its changes in array order.
 * Two entries of the same type would make ToDictionary throw, and the first use of BodyEffects
 * would fail with a TypeInitializationException. The numbers of the enum come from its order
 * alone, starting at 0.
 */
using static Pavuro.Model.AvatarModifierEffect;
using static Pavuro.Model.AvatarModifierPackageType;
using static Pavuro.Model.AvatarModifierType;

namespace Pavuro.Model;

/// <summary>
/// The effects on avatars and vehicles, as stored materials number them. Each has an entry in <see cref="BodyEffects"/>. A new one goes
/// right before <see cref="SIZE"/>.
/// </summary>
public enum AvatarModifierPackageType
{
    /// <summary>
    /// Has no entry in All, so looking it up by index throws KeyNotFoundException.
    /// </summary>
    None,
    Fire,
    Mutant,
    Sticky,
    Poison,
    /// <summary>
    /// AvatarModifierEffect has a WallJump too, and both enums are imported statically, so the
    /// entry must spell out the enum's name.
    /// </summary>
    WallJump,
    InstantDeath,
    NoFriction,
    FlamerBurn,
    Underwater,
    Frozen,
    NinjaRun,
    /// <summary>
    /// Cancels out with Enlarged: each lists the other, so both end whichever starts first.
    /// </summary>
    Shrunken,
    WindFriction,
    DisableVehiclePickup,
    Enlarged,
    /// <summary>
    /// Overrides DamageMultiplier, where Enlarged multiplies it by the same 0.5: Apply turns 4 into
    /// 0.5 here, and into 2 there.
    /// </summary>
    Shielded,
    SpawnProtection,
    RayHeal,
    /// <summary>
    /// This is 19, so SIZE is 20. A new effect after it gets 20, raises SIZE to 21 and leaves
    /// stored numbers valid.
    /// </summary>
    TimeAttackFlagDebriefSlow,

    /// <summary>The number of types, not an effect.</summary>
    SIZE,
}

/// <summary>All numbers of each effect: client and server read them here.</summary>
public static class BodyEffects
{
    /// <summary>
    /// Adding it to a finite time gives infinity again, so such an end is never reached.
    /// </summary>
    const float Endless = float.PositiveInfinity;

    public static IReadOnlyDictionary<AvatarModifierPackageType, BodyEffect> All { get; } = new BodyEffect[]
    {
        new(Fire, 1, [new(Addition, EnvironmentDamagePrSec, 10)]),
        new(Mutant, 20, [new(Multiply, JumpPower, 1.5f), new(Multiply, Speed, 1.25f), new(Override, DisablePickups, 1),
            new(Override, DisableVehicles, 1), new(Override, PoisonImmune, 1), new(Override, Invulnerable, 1)]) { IsFromItems = true },
        new(Sticky, 0.4f, [new(Multiply, JumpPower, 0.01f), new(Multiply, Speed, 0.03f), new(Override, Friction, 1)]),
        new(Poison, Endless, [new(Addition, PoisonDamagePrSec, 25)]),
        new(AvatarModifierPackageType.WallJump, 0.2f, [new(Override, AvatarModifierEffect.WallJump, 1)]),
        new(InstantDeath, Endless, [new(Addition, EnvironmentDamagePrSec, 150)]),
        new(NoFriction, 0.2f, [new(Override, Friction, 0)]),
        new(FlamerBurn, 0.5f, [new(Addition, FlamerDamagePrSec, 25)]),
        new(Underwater, 10, [new(Multiply, Density, 0.5f), new(Multiply, VelocityDamping, 0.95f)]),
        new(Frozen, 4.2f, [new(Override, Friction, 0), new(Multiply, JumpPower, 0.1f), new(Multiply, Speed, 0.4f)]),
        new(NinjaRun, 7, [new(Multiply, Speed, 3), new(Multiply, ThrustFactor, 20)]) { IsFromItems = true },
        new(Shrunken, 35, [new(Multiply, Speed, 0.4f), new(Override, Scale, 0.25f), new(Multiply, JumpPower, 0.6f),
            new(Multiply, DamageMultiplier, 4), new(Override, DisableWeapons, 1), new(Override, DisableVehicles, 1),
            new(Override, Weight, 0.25f)])
        {
            IsFromItems = true, Actions = [(Shrunken, ModifierActions.Renew), (Enlarged, ModifierActions.CancelOut)],
        },
        new(WindFriction, Endless, [new(Override, VelocityDamping, 0.96f)]),
        new(DisableVehiclePickup, Endless, [new(Override, DisablePickups, 1)]),
        new(Enlarged, 35, [new(Multiply, Speed, 1.5f), new(Override, Scale, 2), new(Multiply, JumpPower, 2),
            new(Multiply, DamageMultiplier, 0.5f), new(Override, DisableWeapons, 1), new(Override, DisableVehicles, 1),
            new(Override, Weight, 2)])
        {
            IsFromItems = true, Actions = [(Shrunken, ModifierActions.CancelOut), (Enlarged, ModifierActions.Renew)],
        },
        new(Shielded, Endless, [new(Override, DamageMultiplier, 0.5f)]) { IsPersistent = true },
        new(SpawnProtection, 4, [new(Override, Invulnerable, 1)])
        {
            IsPersistent = true, Actions = [(SpawnProtection, ModifierActions.Renew)],
        },
        new(RayHeal, 0.2f, [new(Addition, EnvironmentDamagePrSec, -20), new(Addition, OverHeal, 20)])
        {
            AdditionPolicy = AvatarModifierPackageAdditionPolicy.Add,
            Actions = [(Poison, ModifierActions.Replace), (Fire, ModifierActions.Replace)],
        },
        new(TimeAttackFlagDebriefSlow, 7, [new(Multiply, Speed, 0.3f)]),
    }.ToDictionary(effect => effect.Type);
}
