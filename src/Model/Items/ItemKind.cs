namespace Pavuro.Model;

/// <summary>
/// Shared data about one kind of item, for server, client and tools. The entries are in <see cref="ItemKinds"/>. Item families with
/// additional data have subclasses, such as weapons.
/// </summary>
public class ItemKind(AvatarItemType type)
{
    /// <summary>
    /// An item's other numbers (hits, description, cause of death) are this plus its type. Older kinds define these numbers individually.
    /// </summary>
    protected const int OwnNumbers = 100;

    public AvatarItemType Type { get; } = type;

    /// <summary>Identifies the item in builders' inventories and in the shop.</summary>
    public QBWorldObjectDocumentationType Documentation { get; init; } = (QBWorldObjectDocumentationType)(OwnNumbers + (int)type);

    /// <summary>Name and description for builders. Null for items that builders don't place.</summary>
    public ItemDescription? Description { get; init; }

    /// <summary>In gold, for builders who want to place the item. Free items are available to everybody.</summary>
    public int Price { get; init; }

    /// <summary>Players have it without picking it up, such as bare hands.</summary>
    public bool ComesByItself { get; init; }

    /// <summary>The type of the world object from which players pick it up.</summary>
    public WorldObjectType LiesAs { get; init; } = WorldObjectType.PickupItemSpawner;

    /// <summary>Number of variants, which look the same but work differently. Pickups select one.</summary>
    public int Variants { get; init; } = 1;

    /// <summary>Shots in a full magazine, or seconds of fuel. 0 if unlimited.</summary>
    public int Magazine { get; init; }

    /// <summary>The immediate effect on the player who picks it up. Null for items that are held in the hand.</summary>
    public ItemEffect? Effect { get; init; }
}

/// <summary>The effect of an item on the player who picks it up.</summary>
/// <param name="Begins">The temporary effect that starts.</param>
public sealed record ItemEffect(AvatarModifierPackageType Begins = AvatarModifierPackageType.None)
{
    /// <summary>The effects that end first.</summary>
    public AvatarModifierPackageType[] Ends { get; init; } = [];

    /// <summary>Heals players completely, and repairs vehicles too.</summary>
    public bool Heals { get; init; }
}
