namespace Pavuro.Client.Inventory;

/// <summary>One of the things that a player can do with an item.</summary>
public abstract class ManageItemPage : Component
{
    public required InventoryItemPreviewer Previewer { get; set; }

    protected InventoryItem Item { get; private set; } = null!;

    public virtual void Initialize(InventoryItem item)
    {
        Item = item;
        Previewer.Show(item.Data!);
    }
}
