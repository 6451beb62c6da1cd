namespace Pavuro.Model;

/// <summary>What a weapon can do. Clients shoot by it, and the server believes nobody who does more.</summary>
/// <param name="Item">Whoever holds it, or has taken it, has it.</param>
/// <param name="Hit">What it does to whom it hits.</param>
/// <param name="Interval">Seconds between two shots, or two blows.</param>
/// <param name="Range">Units.</param>
/// <param name="Impulse">How hard it pushes.</param>
public sealed record Weapon(AvatarItemType Item, InteractionPackageType Hit, float Interval, float Range, float Impulse = 0)
{
    static readonly Weapon[] all =
    [
        new(AvatarItemType.SixShooter, InteractionPackageType.SixShooterHit, 0.4f, 50, 300),
        new(AvatarItemType.DoubleSixShooter, InteractionPackageType.DoubleSixShooterHit, 0.22f, 50, 300),
        new(AvatarItemType.Shotgun, InteractionPackageType.ShotgunHit, 0.9f, 50, 700) { MostHits = 5 },
        new(AvatarItemType.CenterGun, InteractionPackageType.CenterGun, 0.12f, 100, 200),
        new(AvatarItemType.Bazooka, InteractionPackageType.ProximityDamageAndImpulse, 1.2f, 210, 1500) { Damage = 75, MostHits = 20, HitsBehindWalls = true },
        new(AvatarItemType.RailGun, InteractionPackageType.RailGunHit, 1.5f, 300),
        new(AvatarItemType.ImpulseGun, InteractionPackageType.ImpulseGunHit, 0.2f, 50, 2800) { MostHits = 10 },
        new(AvatarItemType.Sword, InteractionPackageType.SwordHit, 0.55f, 8, 500) { MostHits = 10 },
        new(AvatarItemType.SlapGun, InteractionPackageType.SlapGunHit, 0.7f, 50, 500) { MostHits = 10 },
        new(AvatarItemType.Flamethrower, InteractionPackageType.FlamethrowerHit, 0.2f, 14) { MostHits = 10 },
        new(AvatarItemType.ThrowingStar, InteractionPackageType.ThrowingStarHit, 0.5f, 100),
        new(AvatarItemType.MultiThrowingStar, InteractionPackageType.MultiThrowingStarHit, 0.1f, 100),
        new(AvatarItemType.MouseGun, InteractionPackageType.MouseGunHit, 1, 300),
        new(AvatarItemType.GrowthGun, InteractionPackageType.GrowthGunHit, 1, 300),
        new(AvatarItemType.HealRay, InteractionPackageType.HealRayHit, 0.05f, 25) { HitsOwnTeam = true },
        new(AvatarItemType.Mutant, InteractionPackageType.MutantHit, 0.01f, 3),
    ];

    static readonly Dictionary<AvatarItemType, Weapon> byItem = all.ToDictionary(weapon => weapon.Item);
    static readonly Dictionary<InteractionPackageType, Weapon> byHit = all.ToDictionary(weapon => weapon.Hit);

    /// <summary>The most that a hit takes from somebody's health.</summary>
    public float Damage { get; init; } = InteractionData.GetSharedData(Hit).Damage;

    /// <summary>With one shot.</summary>
    public int MostHits { get; init; } = 1;

    public bool HitsBehindWalls { get; init; }

    /// <summary>Otherwise nothing happens to those who play on the shooter's side.</summary>
    public bool HitsOwnTeam { get; init; }

    /// <summary>Null for an item that hits nobody.</summary>
    public static Weapon? Of(AvatarItemType item) => byItem.GetValueOrDefault(item);

    /// <summary>The one that hits so; null for what is no weapon's doing.</summary>
    public static Weapon? Of(InteractionPackageType hit) => byHit.GetValueOrDefault(hit);
}
