namespace Pavuro.Model;

/// <summary>Properties of avatars and vehicles that effects can change. Those that are only on or off are on above 0.</summary>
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
