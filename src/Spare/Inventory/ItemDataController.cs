/*
 * Fills an inventory window with sample items and handles its callbacks. Start sets up the window,
 * registers Show, TurnPage and Move, adds a tab per category and opens the default one. The
 * SlotIndex of each item is the only record of the arrangement: Move changes it, and Show builds
 * the page from it. The field shown holds the open category, which TurnPage and Move act on.
 */
using Pavuro.Client.Inventory;

namespace Pavuro.Spare;

/// <summary>A test for windows with slots: fills one with sample items that can be rearranged.</summary>
public sealed class ItemDataController : Component
{
    const int ItemCount = 20, CategoryCount = 3;

    /// <summary>
    /// Slots are numbered across all categories, which leaves gaps within each: category 1 has the
    /// items 1, 4, 7 and so on up to 19, in the slots of the same numbers.
    /// </summary>
    readonly InventoryItemData[] items = [.. Enumerable.Range(0, ItemCount).Select(static number =>
        new InventoryItemData(number, $"ItemId: {number}. SlotIndex: {number}. Category: {number % CategoryCount}.", number % CategoryCount)
            { SlotIndex = number })];

    readonly Dictionary<int, TabState> tabs = [];
    int shown;

    public required InventoryController Inventory { get; set; }

    public required TestItem ItemTemplate { get; set; }

    public int NumberOfSlots { get; set; } = 6;

    /// <summary>The category that is open at the start.</summary>
    public int DefaultCategoryID { get; set; } = 1;

    protected override void Start()
    {
        Inventory.Initialize(NumberOfSlots);
        (Inventory.OnTabSelected, Inventory.OnPageTurned, Inventory.OnSlotChanged) = (Show, TurnPage, Move);
        foreach (var category in items.GroupBy(static item => item.CategoryId))
        {
            // Slots count from zero, so the highest one plus one covers them all: category 1 ends
            // at slot 19 and gets 20 slots.
            var tab = new TabState($"Category {category.Key}", NumberOfSlots) { SlotCount = category.Max(static item => item.SlotIndex) + 1 };
            tabs.Add(category.Key, tab);
            Inventory.AddTab(category.Key, tab.Name);
        }
        // Needs the tabs from the loop above. A category without items has no tab, so the lookup
        // in Show would throw.
        Show(DefaultCategoryID);
    }

    void Show(int category)
    {
        shown = category;
        var page = tabs[category];
        Inventory.Open(category, page);
        foreach (var item in items)
        {
            // SlotIndex counts through all pages of a category. Items on other pages are skipped,
            // and the rest are placed by their index within the page.
            if (item.CategoryId != category || !page.SlotIndexIsInRange(item.SlotIndex))
                continue;
            var copy = ItemTemplate.Object.Copy();
            copy.Get<TestItem>()!.Initialize(item);
            Inventory.AddObject(copy, page.IndexOnPage(item.SlotIndex));
        }
    }

    void TurnPage(int direction)
    {
        tabs[shown].UpdatePage(direction);
        Show(shown);
    }

    bool Move(int from, int to)
    {
        // An empty source slot leaves everything as it was.
        if (Find(from) is not { } moved)
            return false;
        // Swaps the two items, or just moves one if the target is empty. The target must be looked
        // up before moved takes that slot, or the search could find moved itself.
        Find(to)?.SlotIndex = from;
        moved.SlotIndex = to;
        return true;
    }

    /// <summary>Each category has its own slots.</summary>
    InventoryItemData? Find(int slot) => Array.Find(items, item => item.CategoryId == shown && item.SlotIndex == slot);
}

/// <summary>A sample item for testing a window.</summary>
public sealed class InventoryItemData(int id, string name, int categoryId)
{
    public int Id { get; } = id;

    public string Name { get; } = name;

    public int CategoryId { get; } = categoryId;

    public int SlotIndex { get; set; }

    public override string ToString() => Name;
}

/// <summary>Shows a sample item in its slot.</summary>
public sealed class TestItem : Component
{
    PreviewObject? preview;

    public required Text Label { get; set; }

    public required InventoryItemDragHandler DragHandler { get; set; }

    /// <summary>Shows the texture of the preview camera.</summary>
    public RawImage? Picture { get; set; }

    public PreviewObject? PreviewTemplate { get; set; }

    public void Initialize(InventoryItemData item)
    {
        Label.Value = item.Name;
        DragHandler.SlotIndex = item.SlotIndex;
        // The preview is optional: without a template, the picture gets a null texture.
        preview = PreviewTemplate.OrNull()?.Object.Copy().Get<PreviewObject>();
        Picture.OrNull()?.Texture = preview.OrNull()?.RenderTexture;
    }

    /// <summary>
    /// Initialize made this copy for the item alone, so it has to go with it.
    /// </summary>
    protected override void OnDestroy() => preview.OrNull()?.Object.Destroy();
}
