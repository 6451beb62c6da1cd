using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>
/// A window with items in slots, with pages and tabs. The component that opens it provides the items and handles changes.
/// </summary>
public sealed class InventoryController : Component, IPagedTurned, ITabSelected, ISlotChanged
{
    /// <summary>Called with -1 or 1.</summary>
    public Action<int>? OnPageTurned { get; set; }

    public Action<int>? OnTabSelected { get; set; }

    /// <summary>Called before an item is moved to another slot. Without it, items can't be moved.</summary>
    public Func<int, int, bool>? OnSlotChanged { get; set; }

    // Set by the template.

    /// <summary>Null if there is only one category.</summary>
    public TabMenuBase? TabMenu { get; set; }

    public required InventorySlots Slots { get; set; }

    /// <summary>Null if the window is inside another one with its own header.</summary>
    public Text? HeaderText { get; set; }

    public void Initialize(int numberOfSlots) => Slots.Initialize(numberOfSlots);

    /// <param name="text">The translated title.</param>
    public void SetHeaderText(string text) => HeaderText.OrNull()?.Value = text;

    public void AddTab(int tab, string name) => TabMenu!.AddTabMenuButton(tab, name);

    /// <summary>Clears all slots and shows a page of a tab.</summary>
    public void Open(int tab, TabState page)
    {
        TabMenu.OrNull()?.SelectTab(tab, page.CurrentPage, page.MaxPages);
        // They can be hidden until this page is open.
        foreach (var turner in Object.GetAllBelow<InventoryTurnPage>(includeInactive: true))
            turner.Get<Button>()?.Interactable = page.MaxPages > 1;
        Slots.Clear();
        Slots.UpdateAbsoluteSlotValues(page.CurrentPage);
    }

    /// <param name="index">The slot's index on the page.</param>
    public void AddObject(SceneObject item, int index) => Slots.GetSlots()[index].Set(item);

    public void HighlightSlot(int index) => Slots.GetSlots()[index].Highlight();

    /// <summary>The components of all items on the page, in order.</summary>
    public IEnumerable<T> GetComponentsOfSlotsWithType<T>() where T : class =>
        Slots.GetSlots().Select(slot => slot.Item.OrNull()?.Get<T>()).OfType<T>();

    public void PageTurned(int direction) => OnPageTurned?.Invoke(direction);

    public void TabSelected(int tab) => OnTabSelected?.Invoke(tab);

    public bool SlotChanged(int fromSlotIndex, int toSlotIndex) => OnSlotChanged?.Invoke(fromSlotIndex, toSlotIndex) == true;
}

/// <summary>Implemented above the buttons that turn pages.</summary>
public interface IPagedTurned
{
    /// <param name="direction">-1 for back, 1 for forward.</param>
    void PageTurned(int direction);
}
