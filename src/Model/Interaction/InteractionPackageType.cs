/*
 * Numbers the kinds of hits. InteractionData encodes the number as one byte and looks up the
 * kind's shared damage by it.
 */
namespace Pavuro.Model;

/// <summary>The kind of a hit.</summary>
public enum InteractionPackageType : byte
{
    /// <summary>
    /// Isn't written: hits without the InteractionType flag decode to this.
    /// </summary>
    None = 0,
    ProjectileStandard = 1,
    ImpulseGunHit = 2,
    RailGunHit = 4,
    SwordHit = 5,
    MutantHit = 6,
    ShotgunHit = 7,
    FlamethrowerHit = 8,
    CenterGun = 9,
    SentryTowerFire = 10,
    SentryTowerIce = 11,
    AdvancedGhostBodyRotateWeaponPackage = 12,
    ProximityDamageAndImpulse = 13,
    SixShooterHit = 14,
    ThrowingStarHit = 15,
    MouseGunHit = 16,
    GrowthGunHit = 17,
    IceGunHit = 18,
    MultiThrowingStarHit = 24,
    DoubleSixShooterHit = 25,
    SlapGunHit = 26,
    HealRayHit = 27,
}
