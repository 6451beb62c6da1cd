namespace Pavuro.Client.Inventory;

/// <summary>Something that the player can place in his worlds.</summary>
public sealed class InventoryItem
{
    /// <summary>From the list of all that the player has.</summary>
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
        SlotPosition = record.Slot ?? throw new InvalidDataException($"Item {itemID} has no place");
    }

    /// <summary>Something that has just been bought.</summary>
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

    /// <summary>From the answer to adding something to the inventory.</summary>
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

    /// <summary>Of what comes with the game in English; a player's own work has any name.</summary>
    public string Name { get; set; }

    public string Description { get; set; } = "";

    /// <summary>As the player reads it.</summary>
    public string ShownName =>
        AuthorProfileID == 0 && Name.Length > 0 || Name == CommonValues.UnnamedModel ? TM._(Name) : Name;

    public string ShownDescription => AuthorProfileID == 0 ? ObjectTexts.Translate(Description) : Description;

    /// <summary>A world package; a deleted item has none.</summary>
    public byte[]? Data { get; }

    public bool Resellable { get; }

    /// <summary>What others pay for it.</summary>
    public int PriceGold { get; }

    /// <summary>Its number in the marketplace; 0 when it isn't offered there.</summary>
    public int ShopInventoryID { get; set; }

    public int AuthorProfileID { get; }

    /// <summary>The item that it was made from; 0 for none.</summary>
    public int OriginalItemID { get; }

    /// <summary>Everybody has it.</summary>
    public bool IsDefaultInvItem { get; }

    public bool IsDeleted { get; }

    /// <summary>The place within its category, from 0.</summary>
    public int SlotPosition { get; set; }
}
