using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>
/// Points at the inventory when something new lies there, and opens it at that place. Sits on the button of the inventory. What comes from
/// elsewhere the server tells in a notice of its own: then that alone is read, or this if he can't see notices for builders now.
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
        // He looks there himself.
        Get<Button>()!.Clicked += RemoveBubble;
        NotificationController.On(NotificationType.OpenInventory, ShowInvitation);
    }

    protected override void OnDestroy() => repository?.OnInventoryItemAdded -= CreateBubble;

    void ShowInvitation(IDictionary<byte, object?> data)
    {
        // Who tries his world out finds the bubble when he comes back to building.
        if (!IsActiveAndEnabled)
            return;
        RemoveBubble();
        NotificationController.Show(NotificationType.OpenInventory, data);
    }

    /// <summary>An open inventory would hide it, and shows another place.</summary>
    void CreateBubble(int category, int slot)
    {
        FindAbove<IPlayerInventory>()?.Close();
        (this.category, this.slot) = (category, slot);
        Bubble.SetActive(true);
    }
}
