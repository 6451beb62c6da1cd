namespace Pavuro.Client.Inventory;

/// <summary>Tells about an item.</summary>
public class InventoryItemPreview : Component
{
    // One function of the templates fills these in, for all kinds alike.

    public Text Title { get; set; } = null!;

    public Text Description { get; set; } = null!;

    public InventoryItemPreviewer Previewer { get; set; } = null!;

    protected InventoryItem Item { get; private set; } = null!;

    public void Initialize(InventoryItem item)
    {
        Item = item;
        ShowTexts();
        Previewer.Show(item.Data!);
    }

    protected void ShowTexts() => (Title.Value, Description.Value) = (Item.ShownName, Item.ShownDescription);
}
