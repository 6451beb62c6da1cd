namespace Pavuro.Model;

/// <summary>What can be changed for a while about a body. Those that only are or aren't are above 0 when they are.</summary>
public enum AvatarModifierEffect
{
    Density,
    Weight,
    JumpPower,
    Speed,
    VelocityDamping,
    Scale,
    DamageMultiplier,
    DisablePickups,
    DisableWeapons,
    DisableVehicles,
    Invulnerable,
    PoisonImmune,
    Friction,
    Bounciness,
    EnvironmentDamagePrSec,
    Softness,
    StaticFriction,
    WallJump,
    FlamerDamagePrSec,
    ThrustFactor,
    OverHeal,
    PoisonDamagePrSec,
    Size,
}
