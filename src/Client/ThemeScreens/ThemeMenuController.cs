using Pavuro.Client.Session;
using Pavuro.Client.Themes;
using Pavuro.Client.UI;

namespace Pavuro.Client.ThemeScreens;

/// <summary>Navigates between the theme windows. Part of the root of the builders' screens.</summary>
public sealed class ThemeMenuController : Component
{
    const UIPushOption OverWorld = UIPushOption.HideAll | UIPushOption.InvisibleBlocker;

    /// <summary>The id of the theme that is being replaced, until the new one arrives.</summary>
    int? awaitedAfter;

    public required ThemeSelection SelectionTemplate { get; set; }

    public required ThemeSettingsMenu SettingsTemplate { get; set; }

    /// <summary>Has a <see cref="ThemeOffer"/> component.</summary>
    public required ThemeSettingsMenu PreviewTemplate { get; set; }

    static int PresentTheme => ThemeRepository.Current?.Id ?? -1;

    IUIStack Stack => FindAbove<IUIStack>()!;

    public void OpenThemesMenu()
    {
        if (ThemeRepository.Current is null)
            OpenSelection();
        else
            OpenSettings();
    }

    public void OpenSelection() => Stack.Push(SelectionTemplate.Object.Copy(), UIPushOption.Blocking, null, UIGroupFlags.InventoryUI);

    /// <summary>The settings are sent to the other players when the window closes.</summary>
    public void OpenSettings()
    {
        if (ThemeRepository.Current is not { } theme)
            return;
        var menu = SettingsTemplate.Object.Copy().Get<ThemeSettingsMenu>()!;
        Stack.Push(menu.Object, OverWorld, () =>
        {
            if (ThemeRepository.Current == theme)
                theme.CommitSettings();
        }, UIGroupFlags.InventoryUI);
        menu.Initialize(theme.Theme);
    }

    public void OpenPreview(ThemeData offer)
    {
        var theme = ThemeRepository.Instance!.Create(offer.ThemeIdentifier, []);
        ThemeRepository.BeginPreview(theme);
        // First shows the same hour as the theme's image.
        theme.Cycle.TimeOfDay = theme.StillHour;
        var menu = PreviewTemplate.Object.Copy().Get<ThemeSettingsMenu>()!;
        Stack.Push(menu.Object, OverWorld, () => ThemeRepository.EndPreview(theme), UIGroupFlags.InventoryUI);
        menu.Initialize(theme);
        menu.Get<ThemeOffer>()!.Initialize(offer, theme);
    }

    /// <summary>Opens the settings of a purchased theme as soon as it arrives.</summary>
    /// <param name="former">The id of the previous theme; -1 if there was none.</param>
    internal void AwaitTheme(int former) => awaitedAfter = former;

    protected override void Update()
    {
        if (awaitedAfter is not { } former || PresentTheme == former || PresentTheme == -1)
            return;
        awaitedAfter = null;
        Stack.PopGroups(UIGroupFlags.InventoryUI);
        OpenSettings();
        FindAbove<IModalPopupCreator>()?.Create(TM._("Your theme is now active!"), TM._("Theme activation"));
    }
}

/// <summary>Opens the theme windows. Only available to the owner.</summary>
public sealed class ThemeMenuButton : Component
{
    protected override void Start()
    {
        if (ThemeRepository.Instance.OrNull() is not { ThemesEnabled: true })
        {
            Object.SetActive(false);
            return;
        }
        bool isOwner = QBGameControllerBase.LocalPlayer.PlanetOwnership == PlanetOwnershipType.Owner;
        Get<Button>()!.Interactable = isOwner;
        if (!isOwner)
            Get<ToolTip>()?.SetText(TM.N_("Themes can only be changed by the game owner"));
    }

    public void Open() => FindAbove<ThemeMenuController>()?.OpenThemesMenu();
}
