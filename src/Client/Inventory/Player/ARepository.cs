using Pavuro.Client.World;

namespace Pavuro.Client.Inventory;

/// <summary>
/// Items by their numbers, each with its place in a row. The server fills none: what it sends goes by categories, into
/// <see cref="PlayerInventoryRepository"/> and <see cref="ClientShopRepository"/>.
/// </summary>
public abstract class ARepository
{
    readonly Dictionary<int, int> itemIDToInventorySlotIndex = [];

    public event Action<ARepository>? OnRepositoryChange;

    /// <summary>The names for what a player may do to worlds.</summary>
    public Dictionary<int, string> PlanetOwnershipTypes { get; } = [];

    protected Dictionary<int, QBItem> Items { get; } = [];

    /// <summary>Opens what an item holds, to be looked at.</summary>
    public static PavuroPackageClient GetPavuroPackageFromItem(QBItem item)
    {
        var package = new PavuroPackageClient(new(item.Data!), readRuntimeValues: false);
        package.InventoryInitialize();
        return package;
    }

    /// <summary>Tells of each thing in a package what it is.</summary>
    public static void GetWorldObjectTypeFromQBItemData(byte[] data, Action<WorldObjectType, DataDictionary?> onWorldObjectTypeExtracted)
    {
        foreach (var part in PavuroDataPackage.Read(new BytePacker(data), readRuntimeData: false).WorldObjects.Values)
            onWorldObjectTypeExtracted(part.WorldObjectType, part.Data);
    }

    /// <summary>Null for an item that has none.</summary>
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

    /// <summary>Puts all of them into the scene, one above the other.</summary>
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

    /// <summary>Closes the gaps between the items.</summary>
    protected void Renumber(IEnumerable<int> itemIds)
    {
        int slot = 0;
        foreach (int id in itemIds.OrderBy(id => itemIDToInventorySlotIndex.GetValueOrDefault(id)).ToArray())
            itemIDToInventorySlotIndex[id] = slot++;
    }
}
