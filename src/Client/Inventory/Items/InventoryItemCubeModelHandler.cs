using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>Shows details of a player's own creation, with buttons to sell and delete it.</summary>
public sealed class InventoryItemCubeModelHandler : InventoryItemPreview
{
    public required InventoryItemPreviewSell SellTemplate { get; set; }

    public void OnSellClicked()
    {
        var page = SellTemplate.Object.Copy().Get<InventoryItemPreviewSell>()!;
        // The player may rename the item there.
        FindAbove<IUIStack>()?.Push(page.Object, UIPushOption.Blocking, ShowTexts, UIGroupFlags.InventoryUISubMenu, Object);
        page.Initialize(Item);
    }

    public void OnDeleteClicked() => AskToRemove(this, Item);

    /// <param name="place">A component in the item's window, which closes after the confirmation.</param>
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
