using System.Diagnostics.CodeAnalysis;

namespace Pavuro.Client.Inventory;

/// <summary>What builders can buy, by category.</summary>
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

    /// <summary>The first item that holds a thing of that kind.</summary>
    public bool GetItemByWorldObjectTypeInCategory(InventoryCategoryType category, WorldObjectType type,
        [NotNullWhen(true)] out ShopItem? item) =>
        (item = repository[category].Find(other => ObjectTexts.Holds(other.Data, type))) is not null;

    public int CategoryItemCount(InventoryCategoryType category) => repository[category].Count;

    /// <param name="itemName">In English.</param>
    public bool IsItemShopInventory(string itemName, InventoryCategoryType category) =>
        repository[category].Exists(item => item.Name == itemName);

    /// <summary>Closes the gaps between the places in each category.</summary>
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

    /// <summary>As the player reads it. What players write stays as it is.</summary>
    public string ShownName => Maker is null || Name == CommonValues.UnnamedModel ? TM._(Name) : Name;

    /// <inheritdoc cref="ShownName"/>
    public string ShownDescription => Maker is null ? ObjectTexts.Translate(Description)
        : $"{TM.GetTextWithValues("Made by {0}", Maker)}\n{Description}";

    public int PriceGold { get; } = record.Price;

    /// <summary>The name of the player who has made it; null for what comes with the game.</summary>
    public string? Maker { get; } = record.Maker;

    /// <summary>The place within its category, from 0.</summary>
    public int SlotPosition { get; set; } = record.Slot;
}
