namespace Pavuro.Client.Inventory;

/// <summary>Implemented above screens that offer items: places an item in the world.</summary>
public interface IAddItemFromInventory
{
    void OnAddItemFromInventory(InventoryItem item);
}
