namespace Pavuro.Client.Inventory;

/// <summary>Base class of pages for managing an item.</summary>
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
