namespace Pavuro.Foundation;

/// <summary>
/// Things that appear so often that they are kept ready. The shots of a weapon have pools of their own, which its template names.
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
