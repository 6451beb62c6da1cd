namespace Pavuro.Client.Inventory;

/// <summary>Something that builders can buy.</summary>
public sealed class ShopItem(int itemID, ShopRecord record)
{
    public int ItemID { get; } = itemID;

    public int ItemCategoryID { get; } = record.Category;

    public int ItemTypeID { get; } = record.Type;

    public string Name { get; } = record.Name;

    public string Description { get; } = record.Description;

    /// <summary>A world package.</summary>
    public byte[] Data { get; } = record.Data;

    public bool Resellable { get; } = record.IsResellable;

    public int PriceGold { get; } = record.Price;

    /// <summary>The place within its category, from 0.</summary>
    public int SlotPosition { get; set; } = record.Slot;
}
