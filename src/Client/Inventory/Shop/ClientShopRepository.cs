using System.Diagnostics.CodeAnalysis;

namespace Pavuro.Client.Inventory;

/// <summary>The items that builders can buy, by category.</summary>
public sealed class ClientShopRepository
{
    readonly OrderedDictionary<InventoryCategoryType, List<ShopItem>> repository = new()
    {
        { InventoryCategoryType.PremiumModels, [] }, { InventoryCategoryType.Pickups, [] }, { InventoryCategoryType.Blueprints, [] },
        { InventoryCategoryType.Logic, [] }, { InventoryCategoryType.AdvancedLogic, [] },
    };

    public IReadOnlyList<ShopItem> GetItemsInCategory(InventoryCategoryType category) => [.. repository[category]];

    public void AddItem(ShopItem item)
    {
        if (repository.TryGetValue((InventoryCategoryType)item.ItemCategoryID, out var items))
            items.Add(item);
        else
            Log.Error("Item in inventory with category which isn't valid.");
    }

    public void RemoveItem(ShopItem item)
    {
        repository[(InventoryCategoryType)item.ItemCategoryID].Remove(item);
        ReorganizeBySlotPositions();
    }

    /// <summary>Finds the first item that contains an object of the given type.</summary>
    public bool GetItemByWorldObjectTypeInCategory(InventoryCategoryType category, WorldObjectType type,
        [NotNullWhen(true)] out ShopItem? item) =>
        (item = repository[category].Find(other => ObjectTexts.Holds(other.Data, type))) is not null;

    public int CategoryItemCount(InventoryCategoryType category) => repository[category].Count;

    /// <param name="itemName">The English name.</param>
    public bool IsItemShopInventory(string itemName, InventoryCategoryType category) =>
        repository[category].Exists(item => item.Name == itemName);

    /// <summary>Removes the gaps between the items in each category.</summary>
    public void ReorganizeBySlotPositions()
    {
        foreach (var items in repository.Values)
        {
            int slot = 0;
            foreach (var item in items.OrderBy(item => item.SlotPosition).ToArray())
                item.SlotPosition = slot++;
        }
    }
}

/// <summary>An item that builders can buy.</summary>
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

    /// <summary>Translated, except for texts by players.</summary>
    public string ShownName => Maker is null || Name == CommonValues.UnnamedModel ? TM._(Name) : Name;

    /// <inheritdoc cref="ShownName"/>
    public string ShownDescription => Maker is null ? ObjectTexts.Translate(Description)
        : $"{TM.GetTextWithValues("Made by {0}", Maker)}\n{Description}";

    public int PriceGold { get; } = record.Price;

    /// <summary>The name of the creator; null for items that come with the game.</summary>
    public string? Maker { get; } = record.Maker;

    /// <summary>Its slot in the category, starting from 0.</summary>
    public int SlotPosition { get; set; } = record.Slot;
}
