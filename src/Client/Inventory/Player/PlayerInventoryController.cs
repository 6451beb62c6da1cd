using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>
/// The window with all that a builder has. A click on an item takes it into the world; his own works he can put in order. Sits above
/// everything that opens the window.
/// </summary>
public sealed class PlayerInventoryController : Component, IPlayerInventory
{
    const InventoryCategoryType OwnWorks = InventoryCategoryType.CubeModels;

    readonly Dictionary<InventoryCategoryType, TabState> tabs = [];
    InventoryCategoryType selected = OwnWorks;
    InventoryController? window;

    // The scene fills these in.

    public InventoryController? WindowTemplate { get; set; }

    public PlayerInventoryPreviewItem? ItemTemplate { get; set; }

    public int SlotsPerPage { get; set; } = 20;

    static PlayerInventoryRepository Repository => QBGameControllerBase.EditModeUI!.PlayerInventoryRepository!;

    public void Activate(UIPushOption options)
    {
        if (window != null)
            return;
        window = WindowTemplate!.Object.Copy().Get<InventoryController>()!;
        (window.OnTabSelected, window.OnPageTurned, window.OnSlotChanged) = (tab => SelectTab((InventoryCategoryType)tab), TurnPage, Move);
        window.Initialize(SlotsPerPage);
        foreach (var (category, title) in ItemCategories.Titles)
        {
            tabs.TryAdd(category, new(TM._(title), SlotsPerPage));
            window.AddTab((int)category, TM._(title));
        }
        var stack = FindAbove<IUIStack>()!;
        stack.PopGroups(UIGroupFlags.InventoryUI | UIGroupFlags.InventoryUISubMenu);
        stack.Push(window.Object, options, OnPop, UIGroupFlags.InventoryUI);
        Repository.OnInventoryChanged += UpdateContent;
        UpdateContent();
    }

    public void OpenTab(UIPushOption options, int categoryId)
    {
        Activate(options);
        selected = (InventoryCategoryType)categoryId;
        tabs[selected].OpenPage(1);
        UpdateContent();
    }

    public void ActivateAtCategoryWithSlot(UIPushOption options, int categoryId, int slotPosition)
    {
        Activate(options);
        selected = (InventoryCategoryType)categoryId;
        tabs[selected].OpenPageOf(slotPosition);
        UpdateContent();
        window!.HighlightSlot(tabs[selected].IndexOnPage(slotPosition));
    }

    public void UpdateContent()
    {
        if (window == null)
            return;
        // There is always an empty page to put things in order.
        foreach (var (category, tab) in tabs)
            tab.SlotCount = Repository.HighestSlotIndex(category) + SlotsPerPage;
        var page = tabs[selected];
        window.Open((int)selected, page);
        var dragged = InventoryItemDragHandler.Dragged.OrNone()?.Get<PlayerInventoryPreviewItem>()?.Item;
        foreach (var item in Repository.GetItemsInCategory(selected))
        {
            if (!page.IsOnPage(item.SlotPosition) || item == dragged)
                continue;
            var shown = ItemTemplate!.Object.Copy().Get<PlayerInventoryPreviewItem>()!;
            window.AddObject(shown.Object, page.IndexOnPage(item.SlotPosition));
            shown.Initialize(item, isDraggable: selected == OwnWorks && !item.IsDefaultInvItem);
        }
    }

    public void DragFailed() => UpdateContent();

    void SelectTab(InventoryCategoryType category)
    {
        if (selected == category)
            return;
        selected = category;
        UpdateContent();
    }

    void TurnPage(int direction)
    {
        tabs[selected].TurnPage(direction);
        UpdateContent();
    }

    /// <summary>What everybody has stays where it is.</summary>
    bool Move(int from, int to)
    {
        var items = Repository.GetItemsInCategory(selected).ToArray();
        var displaced = items.FirstOrDefault(item => item.SlotPosition == to);
        if (from == to || items.FirstOrDefault(item => item.SlotPosition == from) is not { } moved || displaced is { IsDefaultInvItem: true })
            return false;
        var slots = new Dictionary<int, int> { [moved.ItemID] = to };
        moved.SlotPosition = to;
        if (displaced is not null)
            slots[displaced.ItemID] = displaced.SlotPosition = from;
        QBGameControllerBase.OperationRequests.UpdateInventorySlots(slots);
        return true;
    }

    void OnPop()
    {
        Repository.OnInventoryChanged -= UpdateContent;
        window = null;
    }
}

/// <summary>Found above everything in edit mode: opens what the builder has. Nothing changes about a window that is open.</summary>
public interface IPlayerInventory
{
    void Activate(UIPushOption options);

    void ActivateAtCategoryWithSlot(UIPushOption options, int categoryId, int slotPosition);

    /// <summary>At the first page of a category.</summary>
    void OpenTab(UIPushOption options, int categoryId);

    void UpdateContent();

    /// <summary>Nobody has taken what was dragged out of its slot.</summary>
    void DragFailed();
}
