namespace Pavuro.Client.Inventory;

/// <summary>Which page of a tab is open.</summary>
public sealed class TabState(string name, int slotsPerPage)
{
    /// <summary>Translated.</summary>
    public string Name { get; } = name;

    /// <summary>How many slots there have to be.</summary>
    public int SlotCount { get; set; }

    /// <summary>From 1 on.</summary>
    public int CurrentPage { get; private set; } = 1;

    public int MaxPages => Math.Max(1, (SlotCount + slotsPerPage - 1) / slotsPerPage);

    /// <summary>The first slot on the page, and the first that no longer is.</summary>
    public (int First, int End) SlotRange => ((CurrentPage - 1) * slotsPerPage, CurrentPage * slotsPerPage);

    public bool SlotIndexIsInRange(int slot) => slot >= SlotRange.First && slot < SlotRange.End;

    public int IndexOnPage(int slot) => slot % slotsPerPage;

    /// <summary>After the last page comes the first.</summary>
    /// <param name="direction">-1 back, 1 on.</param>
    public void UpdatePage(int direction) => CurrentPage = (Math.Min(CurrentPage, MaxPages) - 1 + direction + MaxPages) % MaxPages + 1;

    public void SetPage(int page) => CurrentPage = Math.Clamp(page, 1, MaxPages);

    public void SetPageOf(int slot) => SetPage(slot / slotsPerPage + 1);
}
