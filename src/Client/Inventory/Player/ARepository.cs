using Pavuro.Client.World;

namespace Pavuro.Client.Inventory;

/// <summary>
/// Items by id, each with a slot. The server doesn't fill these repositories. It sends items by category, for
/// <see cref="PlayerInventoryRepository"/> and <see cref="ClientShopRepository"/>.
/// </summary>
public abstract class ARepository
{
    readonly Dictionary<int, int> itemIDToInventorySlotIndex = [];

    public event Action<ARepository>? OnRepositoryChange;

    /// <summary>The names of the players' permissions in worlds.</summary>
    public Dictionary<int, string> PlanetOwnershipTypes { get; } = [];

    protected Dictionary<int, QBItem> Items { get; } = [];

    /// <summary>Builds the content of an item, for previews and comparisons.</summary>
    public static PavuroPackageClient GetPavuroPackageFromItem(QBItem item)
    {
        var package = new PavuroPackageClient(new(item.Data!), readRuntimeValues: false);
        package.InventoryInitialize();
        return package;
    }

    /// <summary>Calls back with the type and settings of each object in a package.</summary>
    public static void GetWorldObjectTypeFromQBItemData(byte[] data, Action<WorldObjectType, DataDictionary?> onWorldObjectTypeExtracted)
    {
        foreach (var part in PavuroDataPackage.Read(new BytePacker(data), readRuntimeData: false).WorldObjects.Values)
            onWorldObjectTypeExtracted(part.WorldObjectType, part.Data);
    }

    /// <summary>Null for an item without a slot.</summary>
    public int? GetSlotIndex(int itemId) => itemIDToInventorySlotIndex.TryGetValue(itemId, out int slot) ? slot : null;

    public void RemoveItem(int itemId)
    {
        Items.Remove(itemId);
        itemIDToInventorySlotIndex.Remove(itemId);
        NotifyRepositoryChange();
    }

    public void SwapItems(int itemId1, int itemId2)
    {
        (itemIDToInventorySlotIndex[itemId1], itemIDToInventorySlotIndex[itemId2]) =
            (itemIDToInventorySlotIndex[itemId2], itemIDToInventorySlotIndex[itemId1]);
        NotifyRepositoryChange();
    }

    public void MoveItem(int itemId, int slotIndex)
    {
        itemIDToInventorySlotIndex[itemId] = slotIndex;
        NotifyRepositoryChange();
    }

    public void NotifyRepositoryChange() => OnRepositoryChange?.Invoke(this);

    /// <summary>Adds all items to the scene, one above the other.</summary>
    public void CreateWorldObjectHierarchies()
    {
        const float Distance = 10;
        float height = 0;
        foreach (var item in Items.Values)
        {
            if (GetPavuroPackageFromItem(item).Root is { } wo)
            {
                wo.Visible = true;
                wo.Transform.Position = new(0, height, 0);
            }
            height += Distance;
        }
    }

    protected Dictionary<int, QBItem> FindItems(ReadOnlySpan<int> categories)
    {
        int[] wanted = [.. categories];
        return Items.Where(item => wanted.Contains(item.Value.ItemCategoryID)).ToDictionary();
    }

    /// <summary>Removes the gaps between the items.</summary>
    protected void Renumber(IEnumerable<int> itemIds)
    {
        int slot = 0;
        foreach (int id in itemIds.OrderBy(id => itemIDToInventorySlotIndex.GetValueOrDefault(id)).ToArray())
            itemIDToInventorySlotIndex[id] = slot++;
    }
}
