using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>
/// Shows a bubble at the inventory button when there is a new item, and opens the inventory there. Items from other worlds come with a
/// notification from the server. Then only this is shown, or only the bubble while notifications for builders aren't visible.
/// </summary>
public sealed class InventoryPointerController : Component
{
    PlayerInventoryRepository? repository;
    int category, slot;

    public required SceneObject Bubble { get; set; }

    public void OpenAtSlot()
    {
        RemoveBubble();
        FindAbove<IPlayerInventory>()?.ActivateAtCategoryWithSlot(UIPushOption.Blocking, category, slot);
    }

    public void RemoveBubble() => Bubble.SetActive(false);

    protected override void Start()
    {
        repository = QBGameControllerBase.EditModeUI!.PlayerInventoryRepository!;
        repository.OnInventoryItemAdded += CreateBubble;
        // The player has opened the inventory already.
        Get<Button>()!.Clicked += RemoveBubble;
        NotificationController.On(NotificationType.OpenInventory, ShowInvitation);
    }

    protected override void OnDestroy() => repository?.OnInventoryItemAdded -= CreateBubble;

    void ShowInvitation(IDictionary<byte, object?> data)
    {
        // During a playtest, the bubble stays until the player returns to the editor.
        if (!IsActiveAndEnabled)
            return;
        RemoveBubble();
        NotificationController.Show(NotificationType.OpenInventory, data);
    }

    /// <summary>Closes the inventory, because it would hide the bubble and may show another page.</summary>
    void CreateBubble(int category, int slot)
    {
        FindAbove<IPlayerInventory>()?.Close();
        (this.category, this.slot) = (category, slot);
        Bubble.SetActive(true);
    }
}
