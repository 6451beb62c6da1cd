namespace Pavuro.Model;

/// <summary>An item of the shop or of an inventory.</summary>
public sealed class QBItem
{
    public QBItem() { }

    /// <summary>Reads the item's fields from the table in which the server sends them.</summary>
    public QBItem(int itemID, IDictionary<byte, object?> table)
    {
        ItemID = itemID;
        ItemCategoryID = Get<int>(112);
        ItemTypeID = Get<int>(15);
        Name = Get<string>(10);
        Description = Get<string>(103);
        Resellable = Get<bool>(100);
        PriceGold = Get<int>(75);
        ShopInventoryID = Get<int>(104);
        AuthorProfileID = Get<int>(102);
        OriginalItemID = Get<int>(106);
        IsDeleted = Get<bool>(105);
        if (!IsDeleted)
            Data = Get<byte[]>(11);

        T Get<T>(byte key) => table[key] is T value ? value : throw new InvalidCastException($"The item's field {key} is no {typeof(T).Name}.");
    }

    public int ItemID { get; set; }

    public int ItemCategoryID { get; set; }

    public int ItemTypeID { get; set; }

    /// <summary>The item that this one was made from.</summary>
    public int OriginalItemID { get; set; }

    public int MarketPlaceItemID { get; set; }

    public string? Name { get; set; }

    public string? Description { get; set; }

    /// <summary>A world package without runtime data, which builds the item's world objects.</summary>
    public byte[]? Data { get; set; }

    public bool Resellable { get; set; }

    public int AuthorProfileID { get; set; }

    public int ShopInventoryID { get; set; }

    public int PriceGold { get; set; }

    /// <summary>A deleted item carries no data.</summary>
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
