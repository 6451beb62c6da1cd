namespace Pavuro.Model;

/// <summary>An item of the shop or of an inventory.</summary>
public sealed class QBItem
{
    public QBItem() { }

    public QBItem(int itemID, InventoryRecord record)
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
        IsDeleted = record.IsDeleted;
        if (!IsDeleted)
            Data = record.Data;
    }

    public int ItemID { get; set; }

    public int ItemCategoryID { get; set; }

    public int ItemTypeID { get; set; }

    /// <summary>The item from which this one was made.</summary>
    public int OriginalItemID { get; set; }

    public int MarketPlaceItemID { get; set; }

    public string? Name { get; set; }

    public string? Description { get; set; }

    /// <summary>A world package without runtime data, which contains the item's world objects.</summary>
    public byte[]? Data { get; set; }

    public bool Resellable { get; set; }

    public int AuthorProfileID { get; set; }

    public int ShopInventoryID { get; set; }

    public int PriceGold { get; set; }

    /// <summary>Deleted items have no data.</summary>
    public bool IsDeleted { get; set; }

    public override string ToString() =>
        $"Name: {Name} ItemID: {ItemID} ItemTypeID: {ItemTypeID}\nPriceGold: {PriceGold} Resellable: {Resellable} \n";
}

/// <summary>The items that every builder has.</summary>
public enum BuiltInItem : byte
{
    CubeModel = 1,
    Group = 2,
}
