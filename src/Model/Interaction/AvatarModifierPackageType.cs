namespace Pavuro.Model;

/// <summary>What can happen to a body for a while: by touching a material, being hit, or picking something up.</summary>
public enum AvatarModifierPackageType
{
    None,
    Fire,
    Mutant,
    Sticky,
    Poison,
    WallJump,
    InstantDeath,
    NoFriction,
    FlamerBurn,
    Underwater,
    Frozen,
    NinjaRun,
    Shrunken,
    WindFriction,
    DisableVehiclePickup,
    Enlarged,
    Shielded,
    SpawnProtection,
    RayHeal,
    TimeAttackFlagDebriefSlow,
    SIZE,
}
