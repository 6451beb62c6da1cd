/*
 * Builds the shop's column of category buttons and updates their news counts, locks and heights.
 * The menu holds one button per category; selecting a tab goes through all of them, recounts the
 * news and lets each grow or shrink over the next frames. A click is passed on to an ITabSelected
 * above the button. The catalog has to be loaded before the bundle's button is created or news is
 * counted.
 */
using System.Globalization;
using Pavuro.Client.Accessories;
using Pavuro.Client.UI;

namespace Pavuro.Client.AvatarEditor;

/// <summary>The shop's tabs, one below another, each with an icon.</summary>
public sealed class AccessoryTabs : TabMenuBase
{
    readonly Dictionary<AccessoryCategoryClient, AccessoryTab> tabs = [];

    public required Text Pages { get; set; }

    public required AccessoryTab TabTemplate { get; set; }

    /// <summary>By category.</summary>
    public Dictionary<AccessoryCategoryClient, Sprite?> Icons { get; set; } = [];

    public override void AddTabMenuButton(int categoryIndex, string categoryName)
    {
        var tab = TabTemplate.Object.Copy(Object).Get<AccessoryTab>()!;
        tab.Icon.Sprite = Icons.GetValueOrDefault((AccessoryCategoryClient)categoryIndex);
        tab.Initialize(categoryIndex, categoryName);
        // Throws if the category already has a button, so each is added only once.
        tabs.Add((AccessoryCategoryClient)categoryIndex, tab);
        // The bundle isn't always available. As the last tab, it leaves no gap, and the others don't move while the player aims at them.
        if (tabs.TryGetValue(AccessoryCategoryClient.Bundles, out var bundle))
            bundle.Object.SiblingIndex = Object.Children.Count - 1;
    }

    public override void SelectTab(int tab, int currentPage, int pageCount)
    {
        Pages.Value = $"{currentPage}/{pageCount}";
        foreach (var (category, button) in tabs)
        {
            // Comes first because it sets the dot, which SetAsSelected hides again when it marks
            // the bundle as seen.
            button.ShowNews();
            if ((int)category == tab)
                button.SetAsSelected();
            else
                button.SetAsDeselected();
        }
    }

    /// <summary>Shows only the given tabs.</summary>
    public void Keep(IReadOnlyCollection<AccessoryCategoryClient> present, bool withBundle)
    {
        // Hidden buttons stay in the dictionary, so a later call can bring them back.
        foreach (var (category, button) in tabs)
            button.Object.SetActive(present.Contains(category) && (withBundle || category != AccessoryCategoryClient.Bundles));
    }
}

/// <summary>
/// A tab that grows when it is selected and shows the number of new accessories. That of the bundle also shows the remaining time and the
/// required level.
/// </summary>
public sealed class AccessoryTab : TabMenuButtonBase
{
    const float Height = 120, SelectedHeight = 140, Seconds = 0.5f;

    AccessoryCategoryClient category;
    float from = Height, wanted = Height, time = Seconds;

    public required Button Button { get; set; }

    public required Image Icon { get; set; }

    /// <summary>Visible only on the selected tab.</summary>
    public required SceneObject Mark { get; set; }

    public required SceneObject Dot { get; set; }

    public required Text Count { get; set; }

    public required Text Time { get; set; }

    public required LevelLock Lock { get; set; }

    public override void Initialize(int tab, string name)
    {
        category = (AccessoryCategoryClient)tab;
        var explanation = Object.GetOrAdd<ToolTip>();
        explanation.SetText(name);
        explanation.IsOnLeft = true;
        // Adds a handler on each call, so a button must be initialized only once.
        Button.Clicked += () => FindAbove<ITabSelected>()?.TabSelected(tab);
        var bundle = category == AccessoryCategoryClient.Bundles ? AccessoryDataManager.Catalog!.Bundle : null;
        // Written once, in whole days and hours: 53 hours and 40 minutes become "2d 5h".
        Time.Value = bundle is { TimeLimit: { IsLimited: true, TimeLeft: var left } }
            ? string.Create(CultureInfo.InvariantCulture, $"{left.Days}d {left.Hours}h")
            : "";
        Time.Object.SetActive(Time.Value.Length > 0);
    }

    public override void SetAsSelected()
    {
        Grow(SelectedHeight);
        Icon.Color = Look.Accent;
        Mark.SetActive(true);
        if (category == AccessoryCategoryClient.Bundles && FindNewBundle() is { } news)
        {
            HighlightManager.SetToSeen(news);
            Dot.SetActive(false);
        }
    }

    public override void SetAsDeselected()
    {
        Grow(Height);
        Icon.Color = Look.Text;
        Mark.SetActive(false);
    }

    public void ShowNews()
    {
        var catalog = AccessoryDataManager.Catalog!;
        Lock.Show(category == AccessoryCategoryClient.Bundles ? catalog.Bundle.Level : 0);
        // A new bundle counts with all its items, one without a highlight as 0. Other tabs count
        // the highlighted accessories whose home is this category.
        int count = category == AccessoryCategoryClient.Bundles
            ? FindNewBundle() is null ? 0 : catalog.Bundle.Items.Count
            : catalog.Accessories.Values.Count(accessory =>
                AccessoryCategories.HomeOf(accessory) == category && HighlightManager.Find(accessory) is not null);
        Count.Value = count.ToString(CultureInfo.InvariantCulture);
        // Bundles that require a higher level aren't marked as new yet.
        Dot.SetActive(count > 0 && !Lock.Object.ActiveSelf);
    }

    protected override void Update()
    {
        if (time >= Seconds)
            return;
        // Needs the full name because Time is a text here. The cap makes the last step end at the
        // wanted height; after 0.25 seconds, a tab growing from 120 to 140 is at 130.
        time = MathF.Min(Seconds, time + Pavuro.Engine.Time.Delta);
        Object.Rect.Height = Numbers.Lerp(from, wanted, time / Seconds);
    }

    void Grow(float height)
    {
        // Selecting the same tab again must not restart the animation. A new target starts from
        // the current height, so a tab deselected at 130 shrinks from there without a jump.
        if (wanted != height)
            (from, wanted, time) = (Object.Rect.Height, height, 0);
    }

    static int? FindNewBundle() => HighlightManager.FindBundle(AccessoryDataManager.Catalog!.Bundle);
}
