namespace Pavuro.Client.Inventory;

/// <summary>The current page of a tab.</summary>
public sealed class TabState(string name, int slotsPerPage)
{
    /// <summary>The translated name.</summary>
    public string Name { get; } = name;

    /// <summary>The number of slots on all pages.</summary>
    public int SlotCount { get; set; }

    /// <summary>The first page is 1.</summary>
    public int CurrentPage { get; private set; } = 1;

    public int MaxPages => Math.Max(1, (SlotCount + slotsPerPage - 1) / slotsPerPage);

    /// <summary>The first slot on the page, and the first one after it.</summary>
    public (int First, int End) SlotRange => ((CurrentPage - 1) * slotsPerPage, CurrentPage * slotsPerPage);

    public bool SlotIndexIsInRange(int slot) => slot >= SlotRange.First && slot < SlotRange.End;

    public int IndexOnPage(int slot) => slot % slotsPerPage;

    /// <summary>The first page follows the last one.</summary>
    /// <param name="direction">-1 for back, 1 for forward.</param>
    public void UpdatePage(int direction) => CurrentPage = (Math.Min(CurrentPage, MaxPages) - 1 + direction + MaxPages) % MaxPages + 1;

    public void SetPage(int page) => CurrentPage = Math.Clamp(page, 1, MaxPages);

    public void SetPageOf(int slot) => SetPage(slot / slotsPerPage + 1);
}
