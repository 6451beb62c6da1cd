/*
 * Numbers causes of death, which InteractionData encodes in one byte.
 */
namespace Pavuro.Model;

/// <summary>The cause of a death, as sent to other players.</summary>
public enum PlayerKilledByType : byte
{
    /// <summary>
    /// Means that no cause was given, so InteractionData falls back to the one its kind defines.
    /// </summary>
    None = 0,
    CenterGun = 1,
    BazookaGun = 2,
    RailGun = 3,
    Suicide = 4,
    Impact = 5,
    Environmental = 6,
    Sword = 7,
    Explosive = 8,
    Fire = 9,
    FallOffWorld = 10,
    Mutant = 11,
    Shotgun = 12,
    FlameThrower = 13,
    Crushed = 14,
    Ghost = 15,
    AdvancedGhost = 16,
    SixShooter = 17,
    DoubleSixShooter = 18,
    ThrowingStar = 19,
    MultiThrowingStar = 20,
    SlapGun = 21,
}
