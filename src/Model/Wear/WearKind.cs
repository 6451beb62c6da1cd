namespace Pavuro.Model;

/// <summary>
/// What everybody has to know alike of one thing that avatars can wear: the server, which sells it, the client, and the tools. The entries
/// stand in <see cref="WearKinds"/>.
/// </summary>
/// <param name="Number">By which accounts and bodies know it, so it never changes.</param>
/// <param name="File">Under which its looks lie among the streamed files.</param>
/// <param name="Price">In gold. What costs nothing is earned by reaching its level.</param>
public sealed record WearKind(int Number, AccessoryCategory Category, string File, string Name, int Price = 0)
{
    /// <summary>In percent.</summary>
    public int Discount { get; init; }

    /// <summary>From which on it is to be had; 0 for everybody.</summary>
    public int Level { get; init; }

    public bool IsNew { get; init; }

    public bool IsFeatured { get; init; }

    /// <summary>Whoever opens the shop for the first time is shown it.</summary>
    public bool IsShownToNewcomers { get; init; }

    /// <summary>Null for what is always on sale.</summary>
    public Weeks? OnSale { get; init; }

    public WearLook Look { get; init; } = new();

    public AccessorySlotType Slot => Category switch
    {
        AccessoryCategory.Hat => AccessorySlotType.Head,
        AccessoryCategory.Particles => AccessorySlotType.Torso,
        _ => AccessorySlotType.Back,
    };

    /// <summary>Where its looks lie below the streamed bundles.</summary>
    public string Path => $"AvatarAccessory/{Category}/{File}";
}

/// <summary>Several things to wear that are cheaper together.</summary>
/// <param name="Things">Their numbers.</param>
/// <param name="Discount">In percent.</param>
public sealed record WearBundle(int Number, string Name, int[] Things, int Discount, int Level);

/// <summary>Weeks as calendars count them, from Monday 0:00 UTC on.</summary>
public enum Weeks
{
    Even,
    Odd,
}
