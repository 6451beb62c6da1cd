namespace Pavuro.Model;

/// <summary>The names of the categories, by id.</summary>
[Event(QBEventCodes.GetItemCategories)]
public sealed record ItemCategoriesListed([Key(1)] OrderedDictionary<int, string> Names) : IEvent;

/// <summary>The names of the permissions that players can have in a world, by <see cref="PlanetOwnershipType"/>.</summary>
[Event(QBEventCodes.GetPlanetOwnershipTypes)]
public sealed record PlanetOwnershipTypesListed([Key(1)] OrderedDictionary<int, string> Names) : IEvent;

/// <summary>The items that everybody can place.</summary>
[Event(QBEventCodes.GetBuiltInItemBusinessData)]
public sealed record BuiltInItemsListed([Key(131)] OrderedDictionary<int, BuiltInItemRecord> Items) : IEvent;

public sealed record BuiltInItemRecord([Key(112)] int Category, [Key(15)] int Type, [Key(10)] string Name, [Key(100)] bool IsResellable);

/// <summary>All items of the player, by id.</summary>
[Event(QBEventCodes.GetItemInventory)]
public sealed record InventoryListed([Key(245)] OrderedDictionary<int, InventoryRecord> Items) : IEvent;

/// <param name="ShopItem">Its id in the marketplace; 0 if it isn't for sale.</param>
/// <param name="Author">The profile id of the creator.</param>
/// <param name="OriginalItem">The item from which it was made; 0 if there is none.</param>
/// <param name="Data">A world package. Deleted items have none.</param>
/// <param name="IsDefault">Whether everybody has it.</param>
/// <param name="Slot">The position within its category, from 0. Deleted items have none.</param>
public sealed record InventoryRecord([Key(112)] int Category, [Key(15)] int Type, [Key(10)] string Name, [Key(103)] string Description,
    [Key(100)] bool IsResellable, [Key(75)] int Price, [Key(104)] int ShopItem, [Key(102)] int Author, [Key(106)] int OriginalItem,
    [Key(105)] bool IsDeleted, [Key(11)] byte[]? Data, [Key(137)] bool IsDefault, [Key(22)] int? Slot);

/// <summary>The items for sale to builders, by id.</summary>
[Event(QBEventCodes.GetItemShopInventory)]
public sealed record ShopListed([Key(245)] OrderedDictionary<int, ShopRecord> Items, [Key(7)] bool MoreFollow) : IEvent;

/// <param name="Data">A world package.</param>
/// <param name="Slot">The position within its category, from 0.</param>
/// <param name="Maker">The name of the player who created it. Null for included items.</param>
public sealed record ShopRecord([Key(112)] int Category, [Key(15)] int Type, [Key(10)] string Name, [Key(103)] string Description,
    [Key(11)] byte[] Data, [Key(100)] bool IsResellable, [Key(75)] int Price, [Key(98)] int Slot,
    [Key(102, Extension = true)] string? Maker = null);

/// <summary>Saves a copy of an object and its content in the player's inventory.</summary>
[Operation(QBOperationCodes.AddWorldObjectToInventory)]
public sealed record AddWorldObjectToInventory([Key(22)] int Object) : IOperation<InventoryAnswer>
{
    /// <summary>The return code if the player has too many models of their own.</summary>
    public const short IsFull = -3;
}

/// <inheritdoc cref="AddWorldObjectToInventory"/>
[Operation(QBOperationCodes.AddWorldObjectToInventoryDev)]
public sealed record AddWorldObjectToInventoryDev([Key(22)] int Object) : IOperation<InventoryAnswer>;

/// <summary>The new item.</summary>
/// <param name="Object">The object from which it was made.</param>
public sealed record InventoryAnswer([Key(22)] int Object, [Key(40)] int Item, [Key(150)] int Category, [Key(41)] int Type,
    [Key(42)] string Name, [Key(43)] byte[] Data, [Key(45)] int Slot, [Key(138)] bool IsResellable, [Key(137)] int Author,
    [Key(139)] int OriginalItem, [Key(69)] int Price);

[Operation(QBOperationCodes.RemoveItemFromInventory)]
public sealed record RemoveItemFromInventory([Key(40)] int Item) : IOperation;

[Event(QBEventCodes.RemoveItemFromInventory)]
public sealed record ItemRemovedFromInventory([Key(40)] int Item) : IEvent;

/// <param name="Slots">The positions of moved items.</param>
[Operation(QBOperationCodes.UpdateInventorySlots)]
public sealed record UpdateInventorySlots([Key(46)] OrderedDictionary<int, int> Slots) : IOperation;

/// <summary>Requests the content of an item, which is sent as <see cref="QueryType.Item"/>.</summary>
[Operation(QBOperationCodes.GetMarketPlaceItem)]
public sealed record GetMarketPlaceItem([Key(40)] int Item) : IOperation;

/// <summary>Offers an item for sale.</summary>
[Operation(QBOperationCodes.AddItemToMarketPlace)]
public sealed record AddItemToMarketPlace([Key(40)] int Item, [Key(42)] string Name,
    [Key(134)] string Description) : IOperation<MarketPlaceAnswer>
{
    /// <summary>The return code if the item is too similar to another player's creation.</summary>
    public const short IsOthersWork = -3;
}

public sealed record MarketPlaceAnswer([Key(40)] int Item, [Key(135)] int ShopItem);

[Operation(QBOperationCodes.RemoveItemFromMarketPlace)]
public sealed record RemoveItemFromMarketPlace([Key(40)] int Item) : IAnsweredOperation;

public sealed partial record JoinAnswer
{
    /// <summary>The minimum level for selling.</summary>
    [Key(181)] public int MarketPlaceLevel { get; set; }
}
