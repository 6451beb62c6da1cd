using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>Tells about one of the player's own works, and lets him sell it and throw it away.</summary>
public sealed class InventoryItemCubeModelHandler : InventoryItemPreview
{
    /// <summary>The template names it.</summary>
    public InventoryItemPreviewSell? SellTemplate { get; set; }

    public void Sell()
    {
        var page = SellTemplate!.Object.Copy().Get<InventoryItemPreviewSell>()!;
        // He may give it another name there.
        FindAbove<IUIStack>()?.Push(page.Object, UIPushOption.Blocking, ShowTexts, UIGroupFlags.InventoryUISubMenu);
        page.Initialize(Item);
    }

    public void Remove() => FindAbove<IModalPopupCreator>()?.Create(
        TM._("This will remove the current item from your inventory and shop. Are you sure you wish to do this?"), OnAnswer, TM._("Remove"));

    void OnAnswer(bool isSure, ConfirmationPopup question)
    {
        question.Pop();
        if (!isSure)
            return;
        var popups = FindAbove<IModalPopupCreator>();
        QBGameControllerBase.OperationRequests.RemoveItemFromInventory(Item.ItemID);
        QBGameControllerBase.EditModeUI!.PlayerInventoryRepository!.RemoveItem(Item.ItemID);
        FindAbove<IUIStack>()?.Pop();
        popups?.Create((Item.Name.Length > 0 ? Item.Name : "item") + TM._(" was removed from inventory."), "");
    }
}
