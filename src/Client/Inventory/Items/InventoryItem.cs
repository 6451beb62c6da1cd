namespace Pavuro.Client.Inventory;

/// <summary>An item that the player can place in their worlds.</summary>
public sealed class InventoryItem
{
    /// <summary>Creates an item from the server's inventory list.</summary>
    public InventoryItem(int itemID, InventoryRecord record)
    {
        ItemID = itemID;
        ItemCategoryID = record.Category;
        ItemTypeID = record.Type;
        Name = record.Name;
        Description = record.Description;
        Resellable = record.IsResellable;
        PriceGold = record.Price;
        ShopInventoryID = record.ShopItem;
        AuthorProfileID = record.Author;
        OriginalItemID = record.OriginalItem;
        IsDefaultInvItem = record.IsDefault;
        IsDeleted = record.IsDeleted;
        if (IsDeleted)
            return;
        Data = record.Data ?? throw new InvalidDataException($"Item {itemID} has no content");
        SlotPosition = record.Slot ?? throw new InvalidDataException($"Item {itemID} has no slot");
    }

    /// <summary>Creates an item that was just bought.</summary>
    public InventoryItem(ShopItem bought)
    {
        ItemID = bought.ItemID;
        ItemCategoryID = bought.ItemCategoryID;
        ItemTypeID = bought.ItemTypeID;
        Name = bought.Name;
        Description = bought.Description;
        Resellable = bought.Resellable;
        PriceGold = bought.PriceGold;
        Data = bought.Data;
    }

    /// <summary>Creates an item from the response to adding it to the inventory.</summary>
    public InventoryItem(InventoryAnswer answer)
    {
        ItemID = answer.Item;
        ItemCategoryID = answer.Category;
        ItemTypeID = answer.Type;
        Name = answer.Name;
        Data = answer.Data;
        SlotPosition = answer.Slot;
        Resellable = answer.IsResellable;
        AuthorProfileID = answer.Author;
        OriginalItemID = answer.OriginalItem;
        PriceGold = answer.Price;
    }

    public int ItemID { get; }

    public int ItemCategoryID { get; }

    public int ItemTypeID { get; }

    /// <summary>English for items that come with the game; any text for creations by players.</summary>
    public string Name { get; set; }

    public string Description { get; set; } = "";

    /// <summary>The name in the player's language.</summary>
    public string ShownName =>
        AuthorProfileID == 0 && Name.Length > 0 || Name == CommonValues.UnnamedModel ? TM._(Name) : Name;

    public string ShownDescription => AuthorProfileID == 0 ? ObjectTexts.Translate(Description) : Description;

    /// <summary>A world package; null for a deleted item.</summary>
    public byte[]? Data { get; }

    public bool Resellable { get; }

    /// <summary>The price for other players.</summary>
    public int PriceGold { get; }

    /// <summary>Its id in the marketplace; 0 if it isn't offered there.</summary>
    public int ShopInventoryID { get; set; }

    public int AuthorProfileID { get; }

    /// <summary>The item that this one is based on; 0 for none.</summary>
    public int OriginalItemID { get; }

    /// <summary>Whether all players have it.</summary>
    public bool IsDefaultInvItem { get; }

    public bool IsDeleted { get; }

    /// <summary>Its slot in the category, starting from 0.</summary>
    public int SlotPosition { get; set; }
}
