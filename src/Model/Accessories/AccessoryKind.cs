namespace Pavuro.Model;

/// <summary>Shared data about one accessory, for server, client and tools. The entries are in <see cref="AccessoryKinds"/>.</summary>
/// <param name="Number">The id that accounts and avatars store, so it must never change.</param>
/// <param name="File">The name of its file among the streamed files.</param>
/// <param name="Price">In gold. Free accessories are earned by reaching their level.</param>
public sealed record AccessoryKind(int Number, AccessoryCategory Category, string File, string Name, int Price = 0)
{
    /// <summary>In percent.</summary>
    public int Discount { get; init; }

    /// <summary>The minimum level; 0 for everybody.</summary>
    public int Level { get; init; }

    public bool IsNew { get; init; }

    public bool IsFeatured { get; init; }

    /// <summary>Whether it is highlighted when a player opens the shop for the first time.</summary>
    public bool IsShownToNewPlayers { get; init; }

    /// <summary>Null if it is always for sale.</summary>
    public Weeks? OnSale { get; init; }

    public AccessoryLook Look { get; init; } = new();

    public AccessorySlotType Slot => Category switch
    {
        AccessoryCategory.Hat => AccessorySlotType.Head,
        AccessoryCategory.Particles => AccessorySlotType.Torso,
        _ => AccessorySlotType.Back,
    };

    /// <summary>The path of its asset among the streamed bundles.</summary>
    public string Path => $"AvatarAccessory/{Category}/{File}";
}

/// <summary>Several accessories with a common discount.</summary>
/// <param name="Accessories">The ids of the accessories.</param>
/// <param name="Discount">In percent.</param>
public sealed record AccessoryBundleKind(int Number, string Name, int[] Accessories, int Discount, int Level);

/// <summary>Alternate weeks, starting on Monday at 0:00 UTC.</summary>
public enum Weeks
{
    Even,
    Odd,
}
