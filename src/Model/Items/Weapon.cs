namespace Pavuro.Model;

/// <summary>Shared limits of a weapon. Clients follow them, and the server enforces them.</summary>
public sealed class Weapon(AvatarItemType type) : ItemKind(type)
{
    public InteractionPackageType Hit { get; init; } = (InteractionPackageType)checked((byte)(OwnNumbers + (int)type));

    /// <summary>The cause of death of players killed by it.</summary>
    public PlayerKilledByType Cause { get; init; } = (PlayerKilledByType)checked((byte)(OwnNumbers + (int)type));

    /// <summary>
    /// The message to everybody after a kill, in English, with placeholders for color and name of the victim and the killer. Null for the
    /// default message.
    /// </summary>
    public string? Obituary { get; init; }

    /// <summary>Maximum damage per hit.</summary>
    public float Damage { get; init; }

    /// <summary>Whether each hit contains its own damage, up to the maximum.</summary>
    public bool DamageVaries { get; init; }

    /// <summary>Seconds between two shots or blows.</summary>
    public required float Interval { get; init; }

    /// <summary>The magazine contains seconds of fuel instead of shots.</summary>
    public bool HasFuel { get; init; }

    public required float Range { get; init; }

    /// <summary>The strength of the push.</summary>
    public float Impulse { get; init; }

    /// <summary>Hit players take no damage from landing.</summary>
    public bool Staggers { get => field || Impulse > 0; init; }

    /// <summary>The temporary effect on hit players.</summary>
    public AvatarModifierPackageType Modifier { get; init; }

    /// <summary>Damage to the terrain, in addition to the effect of each shot.</summary>
    public RuntimeEventType Breaks { get; init; }

    /// <summary>Maximum number of hits per shot.</summary>
    public int MaxHits { get; init; } = 1;

    public bool HitsBehindWalls { get; init; }

    /// <summary>If false, the shooter's team isn't affected.</summary>
    public bool HitsOwnTeam { get; init; }

    /// <summary>Null for items that aren't weapons.</summary>
    public static Weapon? Of(AvatarItemType item) => ItemKinds.Of(item) as Weapon;

    /// <summary>The weapon with this kind of hit, or null if there is none.</summary>
    public static Weapon? Of(InteractionPackageType hit) => ItemKinds.FindWeapon(hit);
}
