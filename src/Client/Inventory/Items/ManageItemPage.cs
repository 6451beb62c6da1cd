using Pavuro.Client.Session;
using Pavuro.Client.UI;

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

/// <summary>Tells about the item.</summary>
public sealed class ItemInfoTab : ManageItemPage
{
    public required Text ItemName { get; set; }

    public required Text Description { get; set; }

    public override void Initialize(InventoryItem item)
    {
        base.Initialize(item);
        (ItemName.Value, Description.Value) = (item.ShownName, item.ShownDescription);
    }
}

/// <summary>Throws the item away.</summary>
public sealed class ItemInventoryDeleteTab : ManageItemPage
{
    public required Text ItemName { get; set; }

    public override void Initialize(InventoryItem item)
    {
        base.Initialize(item);
        ItemName.Value = item.ShownName;
    }

    public void OnRemoveFromInventory() => AskToRemove(this, Item);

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
            QBGameControllerBase.EditModeUI!.PlayerInventoryRepository!.RemoveItem(item.ItemID);
            stack?.Close(place.Object);
            popups.Create(
                TM.GetTextWithValues("{0} was removed from inventory.", item.ShownName is { Length: > 0 } name ? name : TM._("item")), "");
        }
    }
}
