namespace Pavuro.Client.Inventory;

/// <summary>Tells about an item.</summary>
public class InventoryItemPreview : Component
{
    // The template names these.

    public Text? Title { get; set; }

    public Text? Description { get; set; }

    public InventoryItemPreviewer? Previewer { get; set; }

    protected InventoryItem Item { get; private set; } = null!;

    public void Initialize(InventoryItem item)
    {
        Item = item;
        ShowTexts();
        Previewer!.Show(item.Data!);
    }

    protected void ShowTexts() => (Title!.Value, Description!.Value) = (Item.ShownName, Item.ShownDescription);
}
