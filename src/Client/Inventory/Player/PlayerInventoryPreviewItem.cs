using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>An item in its inventory slot.</summary>
public sealed class PlayerInventoryPreviewItem : Component
{
    public InventoryItem? Item { get; private set; }

    public required InventoryItemPreviewer Previewer { get; set; }

    public required Text Name { get; set; }

    public required InventoryItemDragHandler DragHandler { get; set; }

    /// <summary>Shows details of the item.</summary>
    public required InventoryItemPreview DetailsTemplate { get; set; }

    /// <summary>The same for the player's own creations, with buttons to sell and delete them.</summary>
    public required InventoryItemPreview OwnDetailsTemplate { get; set; }

    public void Initialize(InventoryItem item, bool isDraggable)
    {
        Item = item;
        Name.Value = item.ShownName;
        DragHandler.Enabled = isDraggable;
        DragHandler.SlotIndex = item.SlotPosition;
        Previewer.Show(item.Data!);
    }

    /// <summary>Closes the inventory and lets the builder place the item.</summary>
    public void SlotPressed()
    {
        var (editor, item) = (FindAbove<IAddItemFromInventory>(), Item!);
        FindAbove<IUIStack>()?.Close(Object);
        editor?.OnAddItemFromInventory(item);
    }

    public void AdditionalItemSettingsPressed()
    {
        var repository = QBGameControllerBase.EditModeUI!.PlayerInventoryRepository!;
        var details = (repository.IsOwnWork(Item!) ? OwnDetailsTemplate : DetailsTemplate)!.Object.Copy().Get<InventoryItemPreview>()!;
        var stack = FindAbove<IUIStack>();
        stack?.PopGroups(UIGroupFlags.InventoryUISubMenu);
        stack?.Push(details.Object, UIPushOption.Blocking, null, UIGroupFlags.InventoryUISubMenu, Object);
        details.Initialize(Item!);
    }
}

/// <summary>Covers the world while the inventory is open. Items that are dropped here are placed in the world.</summary>
public sealed class PlayerInventoryDropToGameHandler : Component, IDrop
{
    public void OnDrop(PointerEvent e) => Interface.Selected.OrNull()?.Get<PlayerInventoryPreviewItem>()?.SlotPressed();
}
