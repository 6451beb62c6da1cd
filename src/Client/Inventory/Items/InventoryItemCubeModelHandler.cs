using Pavuro.Client.Session;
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

    public void OnDeleteClicked() => AskToRemove(this, Item);

    /// <param name="place">Within the window of the item, which closes when he is sure.</param>
    internal static void AskToRemove(Component place, InventoryItem item)
    {
        var (popups, stack) = (place.FindAbove<IModalPopupCreator>(), place.FindAbove<IUIStack>());
        popups?.Create(TM._("This will remove the current item from your inventory and shop. Are you sure you wish to do this?"),
            OnConfirmation, TM._("Remove"));

        void OnConfirmation(bool isSure, ConfirmationPopup question)
        {
            question.Pop();
            if (!isSure)
                return;
            QBGameControllerBase.OperationRequests.RemoveItemFromInventory(item.ItemID);
            QBGameControllerBase.EditModeUI!.PlayerInventoryRepository!.RemoveItem(item);
            stack?.Close(place.Object);
            popups.Create(
                TM.GetTextWithValues("{0} was removed from inventory.", item.ShownName is { Length: > 0 } name ? name : TM._("item")), "");
        }
    }
}
