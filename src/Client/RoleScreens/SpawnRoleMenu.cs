using Pavuro.Client.Avatars;
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.RoleScreens;

/// <summary>Lets players choose one of their team's classes. Classes for higher tiers must be unlocked, or can be tried.</summary>
public sealed class SpawnRoleMenu : LobbyFlowMenu
{
    public required SpawnRoleCarousel Carousel { get; set; }

    public required SpawnRoleSwitch Switch { get; set; }

    public required SceneObject BackButton { get; set; }

    public required SpawnRoleSelectionButtonController ButtonController { get; set; }

    /// <summary>Has a <see cref="SpawnRoleUnlockedPopupController"/>.</summary>
    public required SceneObject UnlockedTemplate { get; set; }

    /// <summary>Returns the classes of a team. By default, those in the world.</summary>
    public Func<QBTeam, List<SpawnRole>> FindRoles { get; set; } = SpawnRole.Of;

    /// <summary>Whether it was opened from the game and returns there.</summary>
    public bool IsOpenedFromGame { get; set; }

    public override LobbyFlowMenuType MenuType => LobbyFlowMenuType.SpawnRoleSelect;

    SpawnRole? Selected => Carousel.Selected.OrNull()?.Role;

    /// <summary>Call this if the player can't keep their previous class.</summary>
    public void HideBackButton() => BackButton.SetActive(false);

    public void Back()
    {
        if (!BackButton.ActiveSelf)
            return;
        if (IsOpenedFromGame)
            FindAbove<IUIStack>()?.Close(Object);
        else
            GoToPreviousMenu();
    }

    public void OnSelectButtonPressed()
    {
        if (IsReady && Selected is { } role)
            Switch.Take(role, SelectedTeam);
    }

    public void TryForFree()
    {
        if (Selected is { } role)
            TierTrial.Start(this, role.Tier, () => ShowUnlocked(role));
    }

    /// <summary>Shows how to get the required tier.</summary>
    public void LockedButtonPressed()
    {
        if (Selected is { } role)
            FindAbove<ITierOffers>()?.Show(role.Tier);
    }

    protected override void Start()
    {
        base.Start();
        Carousel.OnSelected += UpdateButtons;
        Carousel.OnActivated += Activate;
        GamePassesManager.OnPlayerPlanetDataUpdated += UpdateButtons;
        Carousel.Show(FindRoles(SelectedTeam));
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        GamePassesManager.OnPlayerPlanetDataUpdated -= UpdateButtons;
    }

    protected override void Update() => ButtonController.SelectButton.Interactable = !Switch.IsWaiting;

    void Activate()
    {
        if (ButtonController.IsReached)
            OnSelectButtonPressed();
        else
            LockedButtonPressed();
    }

    void UpdateButtons()
    {
        if (Selected is { } role)
            ButtonController.OnNewSelectedSpawnRole(role.Tier);
    }

    /// <summary>Shows the unlocked class. If the player declines it, they return to this menu.</summary>
    void ShowUnlocked(SpawnRole role)
    {
        var popup = UnlockedTemplate.Copy();
        FindAbove<IUIStack>()?.Push(popup, UIPushOption.InvisibleBlocker | UIPushOption.HideAllExceptStackBottom, null,
            UIGroupFlags.InventoryUI, Object);
        var unlocked = popup.Get<SpawnRoleUnlockedPopupController>()!;
        unlocked.Switch.Window = Object;
        unlocked.Initialize(role, SelectedTeam, isLent: true);
    }
}

/// <summary>
/// Opens the class menu from the pause menu. If there are several teams, players choose a class after their team instead.
/// </summary>
public sealed class SpawnRoleMenuButton : Component, IConditionalButton
{
    /// <summary>Whether there are several classes to choose from.</summary>
    public bool IsAvailable => QBGameControllerBase.Game.TeamManager.TeamCount < 2
        && QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.AvatarSpawnRoleCreator).Count > 0;

    public void ShowSpawnRoleMenu()
    {
        FindAbove<IUIStack>()?.PopGroups(UIGroupFlags.InventoryUI | UIGroupFlags.InventoryUISubMenu);
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.RemoveFromGame();
        FindAbove<SharedWindows>()?.Open<SpawnRoleMenu>(static menu => menu.IsOpenedFromGame = true);
    }
}
