using static Pavuro.Client.Avatar.AvatarModifierEffect;
using static Pavuro.Client.Avatar.AvatarModifierType;
using static Pavuro.Model.AvatarModifierPackageType;

namespace Pavuro.Client.Avatar;

/// <summary>What each kind of package does, and for how many seconds.</summary>
public static class AvatarModifierPackageFactory
{
    const float Endless = float.PositiveInfinity;

    static readonly Dictionary<AvatarModifierPackageType, (float Duration, AvatarModifierPackage.AvatarModifier[] Modifiers)> protoPackages = new()
    {
        [Fire] = (1, [new(Addition, EnvironmentDamagePrSec, Const(10))]),
        [Mutant] = (20,
        [
            new(Multiply, JumpPower, Const(1.5f)), new(Multiply, Speed, Const(1.25f)), new(Override, DisablePickups, Const(1)),
            new(Override, DisableVehicles, Const(1)), new(Override, PoisonImmune, Const(1)), new(Override, Invulnerable, Const(1)),
        ]),
        [Sticky] = (0.4f, [new(Multiply, JumpPower, Const(0.01f)), new(Multiply, Speed, Const(0.03f)), new(Override, Friction, Const(1))]),
        [Poison] = (Endless, [new(Addition, PoisonDamagePrSec, Const(25))]),
        [AvatarModifierPackageType.WallJump] = (0.2f, [new(Override, AvatarModifierEffect.WallJump, Const(1))]),
        [InstantDeath] = (Endless, [new(Addition, EnvironmentDamagePrSec, Const(150))]),
        [NoFriction] = (0.2f, [new(Override, Friction, Const(0))]),
        [FlamerBurn] = (0.5f, [new(Addition, FlamerDamagePrSec, Const(25))]),
        [Underwater] = (10, [new(Multiply, Density, Const(0.5f)), new(Multiply, VelocityDamping, Const(0.95f))]),
        [Frozen] = (4.2f, [new(Override, Friction, Const(0)), new(Multiply, JumpPower, Const(0.1f)), new(Multiply, Speed, Const(0.4f))]),
        [NinjaRun] = (7, [new(Multiply, Speed, Const(3)), new(Multiply, ThrustFactor, Const(20))]),
        [Shrunken] = (35,
        [
            new(Multiply, Speed, Const(0.4f)), new(Override, Scale, Const(0.25f)), new(Multiply, JumpPower, Const(0.6f)),
            new(Multiply, DamageMultiplier, Const(4)), new(Override, DisableWeapons, Const(1)), new(Override, DisableVehicles, Const(1)),
            new(Override, Weight, Const(0.25f)),
        ]),
        [WindFriction] = (Endless, [new(Override, VelocityDamping, Const(0.96f))]),
        [DisableVehiclePickup] = (Endless, [new(Override, DisablePickups, Const(1))]),
        [Enlarged] = (35,
        [
            new(Multiply, Speed, Const(1.5f)), new(Override, Scale, Const(2)), new(Multiply, JumpPower, Const(2)),
            new(Multiply, DamageMultiplier, Const(0.5f)), new(Override, DisableWeapons, Const(1)), new(Override, DisableVehicles, Const(1)),
            new(Override, Weight, Const(2)),
        ]),
        [Shielded] = (Endless, [new(Override, DamageMultiplier, Const(0.5f))]),
        [SpawnProtection] = (4, [new(Override, Invulnerable, Const(1))]),
        [RayHeal] = (0.2f, [new(Addition, EnvironmentDamagePrSec, Const(-20)), new(Addition, OverHeal, Const(20))]),
        [TimeAttackFlagDebriefSlow] = (7, [new(Multiply, Speed, Const(0.3f))]),
    };

    public static Func<float> Const(float value) => () => value;

    /// <summary>A package that begins now.</summary>
    public static AvatarModifierPackage GetPackage(AvatarModifierPackageType type, int id = -1, AvatarModifierPackage.AvatarModifier[]? additional = null)
    {
        var (duration, modifiers) = protoPackages[type];
        return new()
        {
            AvatarModifierPackageType = type, Duration = duration, Id = id, AvatarModifiers = additional is null ? modifiers : [.. modifiers, .. additional],
        };
    }
}
