using Pavuro.Client.Avatar;
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Roles;

/// <summary>
/// The player chooses what he is, among what his team can be. Roles of higher tiers he has to reach, or tries for a while.
/// </summary>
public sealed class SpawnRoleMenu : LobbyFlowMenu
{
    public required SpawnRoleCarousel Carousel { get; set; }

    public required SpawnRoleSwitch Switch { get; set; }

    public required SceneObject BackButton { get; set; }

    public required SpawnRoleSelectionButtonController ButtonController { get; set; }

    /// <summary>With a <see cref="SpawnRoleUnlockedPopupController"/>.</summary>
    public required SceneObject UnlockedTemplate { get; set; }

    /// <summary>What a team can be; the world says it unless somebody else does.</summary>
    public Func<QBTeam, List<SpawnRole>> FindRoles { get; set; } = SpawnRole.Of;

    /// <summary>It was opened out of the game, and leads back there.</summary>
    public bool IsAlone { get; set; }

    public override LobbyFlowMenuType MenuType => LobbyFlowMenuType.SpawnRoleSelect;

    SpawnRole? Selected => Carousel.Selected.OrNone()?.Role;

    /// <summary>He can't stay what he was.</summary>
    public void HideBackButton() => BackButton.SetActive(false);

    public void Back()
    {
        if (!BackButton.ActiveSelf)
            return;
        if (IsAlone)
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
            FreeTry.Start(this, role.Tier, () => ShowUnlocked(role));
    }

    /// <summary>What it takes to be that.</summary>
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

    /// <summary>Who doesn't want it chooses anew.</summary>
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

/// <summary>Leads from the paused game to another role. Where there are several teams, the way is through them.</summary>
public sealed class SpawnRoleMenuButton : Component, IOffered
{
    /// <summary>There is something to choose.</summary>
    public bool IsOffered => QBGameControllerBase.Game.TeamManager.TeamCount < 2
        && QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.AvatarSpawnRoleCreator).Count > 0;

    public void ShowSpawnRoleMenu()
    {
        FindAbove<IUIStack>()?.PopGroups(UIGroupFlags.InventoryUI | UIGroupFlags.InventoryUISubMenu);
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.RemoveFromGame();
        FindAbove<SharedWindows>()?.Open<SpawnRoleMenu>(static menu => menu.IsAlone = true);
    }
}
