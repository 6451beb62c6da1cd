namespace Pavuro.Client.Inventory;

/// <summary>Something that builders can buy.</summary>
public sealed class ShopItem(int itemID, ParameterTable table)
{
    public int ItemID { get; } = itemID;

    public int ItemCategoryID { get; } = table.Get<int>(112);

    public int ItemTypeID { get; } = table.Get<int>(15);

    public string Name { get; } = table.Get<string>(10);

    public string Description { get; } = table.Get<string>(103);

    /// <summary>A world package.</summary>
    public byte[] Data { get; } = table.Get<byte[]>(11);

    public bool Resellable { get; } = table.Get<bool>(100);

    public int PriceGold { get; } = table.Get<int>(75);

    /// <summary>The place within its category, from 0.</summary>
    public int SlotPosition { get; set; } = table.Get<int>(98);
}
