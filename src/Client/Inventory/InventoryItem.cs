namespace Pavuro.Client.Inventory;

/// <summary>Something that the player can place in his worlds.</summary>
public sealed class InventoryItem
{
    /// <summary>From the list of all that the player has.</summary>
    public InventoryItem(int itemID, ParameterTable table)
    {
        ItemID = itemID;
        ItemCategoryID = table.Get<int>(112);
        ItemTypeID = table.Get<int>(15);
        Name = table.Get<string>(10);
        Description = table.Get<string>(103);
        Resellable = table.Get<bool>(100);
        PriceGold = table.Get<int>(75);
        ShopInventoryID = table.Get<int>(104);
        AuthorProfileID = table.Get<int>(102);
        OriginalItemID = table.Get<int>(106);
        IsDefaultInvItem = table.Get<bool>(137);
        IsDeleted = table.Get<bool>(105);
        if (IsDeleted)
            return;
        Data = table.Get<byte[]>(11);
        SlotPosition = table.Get<int>(22);
    }

    /// <summary>From the answer to adding something to the inventory.</summary>
    public InventoryItem(ParameterTable answer)
    {
        ItemID = answer.Get<int>(Param.Item);
        ItemCategoryID = answer.Get<int>(Param.ItemCategory);
        ItemTypeID = answer.Get<int>(Param.ItemType);
        Name = answer.Get<string>(Param.ItemName);
        Data = answer.Get<byte[]>(Param.ItemData);
        SlotPosition = answer.Get<int>(Param.ItemSlot);
        Resellable = answer.Get<bool>(Param.ItemIsResellable);
        AuthorProfileID = answer.Get<int>(Param.ItemAuthor);
        OriginalItemID = answer.Get<int>(Param.OriginalItem);
        PriceGold = answer.Get<int>(Param.ItemPrice);
    }

    public int ItemID { get; }

    public int ItemCategoryID { get; }

    public int ItemTypeID { get; }

    public string Name { get; }

    public string Description { get; } = "";

    /// <summary>A world package; a deleted item has none.</summary>
    public byte[]? Data { get; }

    public bool Resellable { get; }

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
