using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>Tells about one of the player's own works, and lets him sell it and throw it away.</summary>
public sealed class InventoryItemCubeModelHandler : InventoryItemPreview
{
    public required InventoryItemPreviewSell SellTemplate { get; set; }

    public void OnSellClicked()
    {
        var page = SellTemplate.Object.Copy().Get<InventoryItemPreviewSell>()!;
        // He may give it another name there.
        FindAbove<IUIStack>()?.Push(page.Object, UIPushOption.Blocking, ShowTexts, UIGroupFlags.InventoryUISubMenu, Object);
        page.Initialize(Item);
    }

    public void OnDeleteClicked() => ItemInventoryDeleteTab.AskToRemove(this, Item);
}
