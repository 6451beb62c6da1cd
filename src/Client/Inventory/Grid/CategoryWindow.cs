using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>
/// A window with items, one tab per category. It opens at the previous page, unless that is now empty. Must be above everything that opens
/// it in the hierarchy.
/// </summary>
public abstract class CategoryWindow : Component
{
    readonly Dictionary<InventoryCategoryType, TabState> tabs = [];
    InventoryController? window;

    public required InventoryController WindowTemplate { get; set; }

    public int SlotsPerPage { get; set; } = 20;

    protected InventoryCategoryType Selected { get; private set; }

    protected abstract IEnumerable<InventoryCategoryType> Categories { get; }

    /// <summary>Does nothing if the window is already open.</summary>
    public void Activate(UIPushOption options)
    {
        if (window != null)
            return;
        window = WindowTemplate.Object.Copy().Get<InventoryController>()!;
        (window.OnTabSelected, window.OnPageTurned, window.OnSlotChanged) = (tab => Select((InventoryCategoryType)tab), TurnPage, Move);
        window.Initialize(SlotsPerPage);
        foreach (var category in Categories)
        {
            string title = TM._(ItemCategories.Titles[category]);
            tabs.TryAdd(category, new(title, SlotsPerPage));
            tabs[category].SlotCount = CountSlots(category);
            if (tabs[category].SlotRange.First > LastSlot(category))
                tabs[category].SetPageOf(LastSlot(category));
            window.AddTab((int)category, title);
        }
        if (Selected == default)
            Selected = Categories.First();
        var stack = FindAbove<IUIStack>()!;
        stack.PopGroups(UIGroupFlags.InventoryUI | UIGroupFlags.InventoryUISubMenu);
        stack.Push(window.Object, options, () =>
        {
            OnClosed();
            window = null;
        }, UIGroupFlags.InventoryUI);
        OnOpened();
        UpdateContent();
    }

    /// <summary>Opens the first page of a category.</summary>
    public void OpenTab(UIPushOption options, int categoryId) => OpenPage(options, categoryId, 0);

    /// <summary>Opens the page with the given slot. If there is no tab for the category, the current one stays open.</summary>
    public void OpenPage(UIPushOption options, int categoryId, int slotPosition)
    {
        Activate(options);
        if (tabs.ContainsKey((InventoryCategoryType)categoryId))
            Selected = (InventoryCategoryType)categoryId;
        tabs[Selected].SlotCount = CountSlots(Selected);
        tabs[Selected].SetPageOf(slotPosition);
        UpdateContent();
    }

    public void UpdateContent()
    {
        if (window == null)
            return;
        var page = tabs[Selected];
        page.SlotCount = CountSlots(Selected);
        window.Open((int)Selected, page);
        AddItems(page, (item, slot) => window.AddObject(item, page.IndexOnPage(slot)));
    }

    /// <summary>Also closes all windows that were opened from it.</summary>
    public void Close() => FindAbove<IUIStack>()?.Close(window.OrNull()?.Object);

    protected abstract int CountSlots(InventoryCategoryType category);

    /// <summary>The slot of the last item.</summary>
    protected abstract int LastSlot(InventoryCategoryType category);

    /// <summary>Adds the items of a page to their slots.</summary>
    protected abstract void AddItems(TabState page, Action<SceneObject, int> add);

    protected virtual void OnOpened()
    {
    }

    protected virtual void OnClosed()
    {
    }

    /// <summary>Called when an item was dragged to another slot. Returns false if it can't be moved.</summary>
    protected virtual bool Move(int from, int to) => false;

    /// <summary>Also highlights the item.</summary>
    protected void OpenAndHighlight(UIPushOption options, int categoryId, int slotPosition)
    {
        OpenPage(options, categoryId, slotPosition);
        window!.HighlightSlot(tabs[Selected].IndexOnPage(slotPosition));
    }

    void Select(InventoryCategoryType category)
    {
        if (Selected == category)
            return;
        Selected = category;
        UpdateContent();
    }

    void TurnPage(int direction)
    {
        tabs[Selected].UpdatePage(direction);
        UpdateContent();
    }
}
