namespace Pavuro.Foundation;

/// <summary>
/// Objects that appear so often that they are pooled. Projectiles have their own pools, which are set in the weapon's template.
/// </summary>
public enum PoolEnums
{
    NormalBulletSparks,
    StrongBulletSparks,
    XP,
    AvatarBulletImpact,
    VehicleBulletImpact,
    BurningModifier,
    MutantModifier,
    PoisonModifier,
    FrozenModifier,
    NinjaRunModifier,
    MouseModifier,
    GrowthModifier,
    InvulnerabilityModifier,
    HealRaySparks,
    StarSparkle,
    OrangeStarSparkle,
    CoinSparkle,
    CrystalSparkle,
    LENGTH,
}
