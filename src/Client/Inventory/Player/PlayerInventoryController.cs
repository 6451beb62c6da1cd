/*
 * Fills the inventory window from the repository of the edit mode UI, with each item at its own
 * slot in the selected category. While the window is open, it redraws whenever the repository
 * reports a change. Move changes the slots locally and then sends them to the server, without
 * waiting for an answer.
 */
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>The inventory window. Clicking an item places it in the world. Players can rearrange their own creations.</summary>
public sealed class PlayerInventoryController : CategoryWindow, IPlayerInventory
{
    public required PlayerInventoryPreviewItem ItemTemplate { get; set; }

    protected override IEnumerable<InventoryCategoryType> Categories => ItemCategories.Titles.Keys;

    static PlayerInventoryRepository Repository => QBGameControllerBase.EditModeUI!.PlayerInventoryRepository!;

    public void ActivateAtCategoryWithSlot(UIPushOption options, int categoryId, int slotPosition) =>
        OpenAndHighlight(options, categoryId, slotPosition);

    /// <summary>
    /// Redraws the page, since AddItems may have left out the item during the drag.
    /// </summary>
    public void DragFailed() => UpdateContent();

    protected override void OnOpened() => Repository.OnInventoryChanged += UpdateContent;

    /// <summary>
    /// The repository doesn't belong to this window, so a handler left behind would keep updating
    /// it after closing.
    /// </summary>
    protected override void OnClosed() => Repository.OnInventoryChanged -= UpdateContent;

    /// <summary>There is always an empty page for rearranging items.</summary>
    protected override int CountSlots(InventoryCategoryType category) => LastSlot(category) + SlotsPerPage;

    protected override int LastSlot(InventoryCategoryType category) => Repository.HighestSlotIndex(category);

    protected override void AddItems(TabState page, Action<SceneObject, int> add)
    {
        var dragged = InventoryItemDragHandler.Dragged.OrNull()?.Get<PlayerInventoryPreviewItem>()?.Item;
        foreach (var item in Repository.GetItemsInCategory(Selected).OrderBy(item => item.SlotPosition))
        {
            // The dragged item is skipped, or a redraw during the drag would show it a second time
            // in its old slot.
            if (!page.SlotIndexIsInRange(item.SlotPosition) || item == dragged)
                continue;
            var shown = ItemTemplate.Object.Copy().Get<PlayerInventoryPreviewItem>()!;
            add(shown.Object, item.SlotPosition);
            shown.Initialize(item, isDraggable: Selected == InventoryCategoryType.CubeModels && !item.IsDefaultInvItem);
        }
    }

    /// <summary>Default items can't be moved.</summary>
    protected override bool Move(int from, int to)
    {
        // Returns false, with nothing changed or sent, if both slots are the same, the first is
        // empty or a default item holds the second. A default item as the one being moved isn't
        // checked here: AddItems makes it undraggable.
        var items = Repository.GetItemsInCategory(Selected).ToArray();
        var displaced = items.FirstOrDefault(item => item.SlotPosition == to);
        if (from == to || items.FirstOrDefault(item => item.SlotPosition == from) is not { } moved
            || displaced is { IsDefaultInvItem: true })
            return false;
        // Holds the new slot by item id. Moving item 7 from slot 2 to slot 5, where item 9 is,
        // sends 7 to 5 and 9 to 2. If slot 5 is empty, only the first pair is sent.
        var slots = new Dictionary<int, int> { [moved.ItemID] = to };
        if (displaced is null)
        {
            // Set directly, so OnInventoryChanged isn't raised. The caller learns of the move from
            // the result.
            moved.SlotPosition = to;
        }
        else
        {
            PlayerInventoryRepository.SwapItemSlotPositions(moved, displaced);
            slots[displaced.ItemID] = from;
        }
        QBGameControllerBase.OperationRequests.UpdateInventorySlots(slots);
        return true;
    }
}

/// <summary>Implemented above all edit mode screens: opens the inventory.</summary>
public interface IPlayerInventory
{
    void Activate(UIPushOption options);

    /// <summary>Also highlights the item.</summary>
    void ActivateAtCategoryWithSlot(UIPushOption options, int categoryId, int slotPosition);

    void OpenTab(UIPushOption options, int categoryId);

    void UpdateContent();

    void Close();

    /// <summary>Called when an item was dropped outside of any target.</summary>
    void DragFailed();
}
