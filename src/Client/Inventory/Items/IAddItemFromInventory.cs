namespace Pavuro.Client.Inventory;

/// <summary>Found above whatever offers items: places one.</summary>
public interface IAddItemFromInventory
{
    void OnAddItemFromInventory(InventoryItem item);
}
