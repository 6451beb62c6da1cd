using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>
/// The window of everything that lies in slots, a page at a time: tabs above, and buttons that turn the pages. What lies there, and what
/// moving it means, only those know who open the window.
/// </summary>
public sealed class InventoryController : Component, IPagedTurned, ITabSelected, ISlotChanged
{
    /// <summary>Told with -1 or 1.</summary>
    public Action<int>? OnPageTurned { get; set; }

    public Action<int>? OnTabSelected { get; set; }

    /// <summary>Asked before something moves from one slot to another; without it nothing does.</summary>
    public Func<int, int, bool>? OnSlotChanged { get; set; }

    // The template names these.

    /// <summary>Null where there is nothing to choose between.</summary>
    public TabMenuBase? TabMenu { get; set; }

    public required InventorySlots Slots { get; set; }

    /// <summary>Null where the window lies within another, which has one.</summary>
    public Text? HeaderText { get; set; }

    public void Initialize(int numberOfSlots) => Slots.Initialize(numberOfSlots);

    /// <param name="text">Translated.</param>
    public void SetHeaderText(string text) => HeaderText.OrNone()?.Value = text;

    public void AddTab(int tab, string name) => TabMenu!.AddTabMenuButton(tab, name);

    /// <summary>Empties all slots and shows the page of a tab.</summary>
    public void Open(int tab, TabState page)
    {
        TabMenu.OrNone()?.SelectTab(tab, page.CurrentPage, page.MaxPages);
        foreach (var turner in Object.GetAllBelow<InventoryTurnPage>())
            turner.Get<Button>()?.Interactable = page.MaxPages > 1;
        Slots.Clear();
        Slots.UpdateAbsoluteSlotValues(page.CurrentPage);
    }

    /// <param name="index">Of the slot on the page.</param>
    public void AddObject(SceneObject item, int index) => Slots.GetSlots()[index].Set(item);

    public void HighlightSlot(int index) => Slots.GetSlots()[index].Highlight();

    /// <summary>Of what lies on the page, in its order.</summary>
    public IEnumerable<T> GetComponentsOfSlotsWithType<T>() where T : class =>
        Slots.GetSlots().Select(slot => slot.Item.OrNone()?.Get<T>()).OfType<T>();

    public void PageTurned(int direction) => OnPageTurned?.Invoke(direction);

    public void TabSelected(int tab) => OnTabSelected?.Invoke(tab);

    public bool SlotChanged(int fromSlotIndex, int toSlotIndex) => OnSlotChanged?.Invoke(fromSlotIndex, toSlotIndex) == true;
}

/// <summary>Found above the buttons that turn pages.</summary>
public interface IPagedTurned
{
    /// <param name="direction">-1 back, 1 on.</param>
    void PageTurned(int direction);
}
