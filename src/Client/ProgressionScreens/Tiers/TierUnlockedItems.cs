using Pavuro.Client.Inventory;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>The number of objects that a tier unlocks. Clicking it lists them.</summary>
public sealed class TierUnlockedItemsRewardInfo : Component, IGamePassShopContent
{
    List<TierItems> items = [];

    /// <summary>Has the color of the tier.</summary>
    public required Graphic Background { get; set; }

    /// <summary>One for each tier above the lowest.</summary>
    public Color[] TierColors { get; set; } = [];

    public required Text Header { get; set; }

    public required Text ItemAmountText { get; set; }

    /// <summary>Shows one of the objects.</summary>
    public required InventoryItemPreviewer Previewer { get; set; }

    public void Initialize(GamePassTier tier, string header, List<TierItems> items)
    {
        this.items = items;
        Background.Color = TierColors[(int)tier - 1];
        (Header.Value, ItemAmountText.Value) = (header, $"x{items.Sum(static kind => kind.Things.Count)}");
        Previewer.Show(items[0].Things[0]);
    }

    public void Activate() => Previewer.Enabled = true;

    public void Deactivate() => Previewer.Enabled = false;

    public void OnSeeItemsButtonPressed() => FindAbove<SharedWindows>()?.Open<TierUnlockedItemsPopup>(popup => popup.Initialize(items));
}

/// <summary>Lists all objects that a tier unlocks, by kind.</summary>
public sealed class TierUnlockedItemsPopup : Component
{
    public required SceneObject ItemElementContainer { get; set; }

    /// <summary>Has a <see cref="TierUnlockedItemElement"/>.</summary>
    public required SceneObject TierUnlockedItemElementTemplate { get; set; }

    public void Initialize(List<TierItems> items)
    {
        foreach (var kind in items)
            TierUnlockedItemElementTemplate.Copy(ItemElementContainer).Get<TierUnlockedItemElement>()!.Initialize(kind);
    }
}

/// <summary>One kind of object, the number of them, and the color of the team that can use them.</summary>
public sealed class TierUnlockedItemElement : Component
{
    public required InventoryItemPreviewer Previewer { get; set; }

    public required Text ItemAmountText { get; set; }

    public required Graphic TeamRequirementImage { get; set; }

    public void Initialize(TierItems items)
    {
        Previewer.Show(items.Things[0]);
        ItemAmountText.Value = $"x{items.Things.Count}";
        TeamRequirementImage.Object.SetActive(items.Team is not null);
        // Uses the object's own team color, even if the game has no teams.
        if (items.Team is { } team)
            Styles.SetStyle(TeamRequirementImage, team);
    }
}
