namespace Pavuro.Model;

/// <summary>
/// What everybody has to know alike of one kind of thing that players can have: server, client, and the tools that make worlds. The entries
/// stand in <see cref="ItemKinds"/>. A family with more to say of itself has a class of its own, as weapons have.
/// </summary>
public class ItemKind(AvatarItemType type)
{
    /// <summary>
    /// What belongs to a kind is numbered after it, from here on: its hits, its name, what dies of it. Older kinds say which numbers theirs
    /// have had since before.
    /// </summary>
    protected const int OwnNumbers = 100;

    public AvatarItemType Type { get; } = type;

    /// <summary>Builders' inventories and shop number it by this.</summary>
    public QBWorldObjectDocumentationType Documentation { get; init; } = (QBWorldObjectDocumentationType)(OwnNumbers + (int)type);

    /// <summary>Its name, and what builders read about it. None for what they don't place.</summary>
    public ItemDescription? Description { get; init; }

    /// <summary>In gold, for builders who want to place it. What costs nothing everybody has.</summary>
    public int Price { get; init; }

    /// <summary>Nobody has to pick it up: bare hands, for example.</summary>
    public bool ComesByItself { get; init; }

    /// <summary>As what it lies in worlds to be picked up.</summary>
    public WorldObjectType LiesAs { get; init; } = WorldObjectType.PickupItemSpawner;

    /// <summary>Pickups name one of so many, which look alike and work in different ways.</summary>
    public int Variants { get; init; } = 1;

    /// <summary>Shots in a full magazine, or seconds of fuel. 0 for what doesn't run out.</summary>
    public int Magazine { get; init; }

    /// <summary>What it does at once to who takes it. None for what is held in the hand.</summary>
    public ItemEffect? Effect { get; init; }
}

/// <summary>What a thing does to the body of who takes it.</summary>
/// <param name="Begins">It lasts for a while.</param>
public sealed record ItemEffect(AvatarModifierPackageType Begins = AvatarModifierPackageType.None)
{
    /// <summary>What is over with that, before the new one begins.</summary>
    public AvatarModifierPackageType[] Ends { get; init; } = [];

    /// <summary>Wholly, and vehicles too.</summary>
    public bool Heals { get; init; }
}
