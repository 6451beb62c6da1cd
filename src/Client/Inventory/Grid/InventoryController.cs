using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>
/// The window of everything that lies in slots, a page at a time: tabs above, and buttons that turn the pages. What lies there, and what
/// moving it means, only those know who open the window.
/// </summary>
public sealed class InventoryController : Component, IPagedTurned, ITabSelected, ISceneObjectDroppedInSlot
{
    readonly List<InventorySlot> slots = [];

    /// <summary>Told with -1 or 1.</summary>
    public Action<int>? OnPageTurned { get; set; }

    public Action<int>? OnTabSelected { get; set; }

    /// <summary>Asked before something moves from one slot to another; without it nothing does.</summary>
    public Func<int, int, bool>? OnSlotChanged { get; set; }

    // The template names these.

    /// <summary>Null where there is nothing to choose between.</summary>
    public TabMenuBase? TabMenu { get; set; }

    /// <summary>The parent of the slots.</summary>
    public SceneObject? Slots { get; set; }

    public InventorySlot? SlotTemplate { get; set; }

    public void Initialize(int numberOfSlots)
    {
        for (int i = 0; i < numberOfSlots; i++)
            slots.Add(SlotTemplate!.Object.Copy(Slots).Get<InventorySlot>()!);
    }

    public void AddTab(int tab, string name) => TabMenu!.AddTabMenuButton(tab, name);

    /// <summary>Empties all slots and shows the page of a tab.</summary>
    public void Open(int tab, TabState page)
    {
        TabMenu.OrNone()?.SelectTab(tab, page.CurrentPage, page.PageCount);
        for (int i = 0; i < slots.Count; i++)
        {
            slots[i].Item.OrNone()?.Destroy();
            slots[i].AbsoluteSlot = (page.CurrentPage - 1) * slots.Count + i;
        }
    }

    /// <param name="index">Of the slot on the page.</param>
    public void AddObject(SceneObject item, int index) => slots[index].Set(item);

    public void HighlightSlot(int index) => slots[index].Highlight();

    public void PageTurned(int direction) => OnPageTurned?.Invoke(direction);

    public void TabSelected(int tab) => OnTabSelected?.Invoke(tab);

    public void DroppedInSlot(SceneObject item, InventorySlot target)
    {
        var place = item.Get<InventoryItemDragHandler>()!;
        int from = place.SlotIndex;
        if (OnSlotChanged?.Invoke(from, target.AbsoluteSlot) != true)
            return;
        if (target.Item.OrNone() is { } displaced)
        {
            displaced.Get<InventoryItemDragHandler>()?.SlotIndex = from;
            // What came from another page leaves its own place there.
            if (slots.Find(slot => slot.AbsoluteSlot == from).OrNone() is { } source)
                source.Set(displaced);
            else
                displaced.Destroy();
        }
        place.SlotIndex = target.AbsoluteSlot;
        target.Set(item);
    }
}

/// <summary>Found above the buttons that turn pages.</summary>
public interface IPagedTurned
{
    /// <param name="direction">-1 back, 1 on.</param>
    void PageTurned(int direction);
}

/// <summary>Found above slots: something was dropped into one.</summary>
public interface ISceneObjectDroppedInSlot
{
    void DroppedInSlot(SceneObject item, InventorySlot target);
}
