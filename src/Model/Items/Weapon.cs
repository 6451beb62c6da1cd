namespace Pavuro.Model;

/// <summary>What a weapon can do. Clients shoot by it, and the server believes nobody who does more.</summary>
public sealed class Weapon(AvatarItemType type) : ItemKind(type)
{
    /// <summary>The kind of its hits.</summary>
    public InteractionPackageType Hit { get; init; } = (InteractionPackageType)checked((byte)(OwnNumbers + (int)type));

    /// <summary>What they die of whom it kills.</summary>
    public PlayerKilledByType Cause { get; init; } = (PlayerKilledByType)checked((byte)(OwnNumbers + (int)type));

    /// <summary>
    /// What everybody reads then, in English, with places for the victim's colour and name and the killer's. Null for the usual words.
    /// </summary>
    public string? Obituary { get; init; }

    /// <summary>The most that a hit takes from somebody's health.</summary>
    public float Damage { get; init; }

    /// <summary>Each hit says for itself how much of it that is.</summary>
    public bool DamageVaries { get; init; }

    /// <summary>Seconds between two shots, or two blows.</summary>
    public required float Interval { get; init; }

    /// <summary>Its magazine holds seconds of fuel, not shots.</summary>
    public bool HasFuel { get; init; }

    /// <summary>Units.</summary>
    public required float Range { get; init; }

    /// <summary>How hard it pushes.</summary>
    public float Impulse { get; init; }

    /// <summary>Whom it hits isn't hurt by where he lands.</summary>
    public bool Staggers { get => field || Impulse > 0; init; }

    /// <summary>What it makes of its victims for a while.</summary>
    public AvatarModifierPackageType Modifier { get; init; }

    /// <summary>What it does to the ground, apart from what every shot does.</summary>
    public RuntimeEventType Breaks { get; init; }

    /// <summary>With one shot.</summary>
    public int MostHits { get; init; } = 1;

    public bool HitsBehindWalls { get; init; }

    /// <summary>Otherwise nothing happens to those who play on the shooter's side.</summary>
    public bool HitsOwnTeam { get; init; }

    /// <summary>Null for an item that hits nobody.</summary>
    public static Weapon? Of(AvatarItemType item) => ItemKinds.Of(item) as Weapon;

    /// <summary>The one that hits so; null for what is no weapon's doing.</summary>
    public static Weapon? Of(InteractionPackageType hit) => ItemKinds.FindWeapon(hit);
}
