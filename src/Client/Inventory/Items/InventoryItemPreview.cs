namespace Pavuro.Client.Inventory;

/// <summary>Shows the name, description and preview of an item.</summary>
public class InventoryItemPreview : Component
{
    // Set by a function that creates the templates of all item windows.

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
