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

    public int PageCount => Math.Max(1, (SlotCount + slotsPerPage - 1) / slotsPerPage);

    int FirstSlot => (CurrentPage - 1) * slotsPerPage;

    public bool IsOnPage(int slot) => slot >= FirstSlot && slot < FirstSlot + slotsPerPage;

    public int IndexOnPage(int slot) => slot % slotsPerPage;

    /// <summary>After the last page comes the first.</summary>
    /// <param name="direction">-1 back, 1 on.</param>
    public void TurnPage(int direction) => CurrentPage = (Math.Min(CurrentPage, PageCount) - 1 + direction + PageCount) % PageCount + 1;

    public void OpenPage(int page) => CurrentPage = Math.Clamp(page, 1, PageCount);

    public void OpenPageOf(int slot) => OpenPage(slot / slotsPerPage + 1);
}
