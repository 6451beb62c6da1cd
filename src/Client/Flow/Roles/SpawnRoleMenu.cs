using Pavuro.Client.Avatar;
using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Flow;

/// <summary>
/// The player chooses what he is, among what his team can be. Roles of higher tiers he has to reach, or tries for a while.
/// </summary>
public sealed class SpawnRoleMenu : LobbyFlowMenu
{
    // The template names these.

    public SpawnRoleCarousel? Carousel { get; set; }

    public SpawnRoleSwitch? Switch { get; set; }

    public SceneObject? BackButton { get; set; }

    /// <summary>The tier is his.</summary>
    public Button? SelectButton { get; set; }

    /// <summary>The tier is the next one.</summary>
    public SceneObject? FreeTryButton { get; set; }

    /// <summary>Tells why it can't be had.</summary>
    public SceneObject? LockedButton { get; set; }

    public Text? LockedText { get; set; }

    /// <summary>The player tries this tier at the moment.</summary>
    public SceneObject? FreeTryMark { get; set; }

    public GamePassesTextBubble? LockedBubble { get; set; }

    /// <summary>With a <see cref="SpawnRoleUnlockedPopupController"/>.</summary>
    public SceneObject? UnlockedTemplate { get; set; }

    /// <summary>What a team can be; the world says it unless somebody else does.</summary>
    public Func<QBTeam, List<SpawnRole>> FindRoles { get; set; } = SpawnRole.Of;

    /// <summary>It was opened out of the game, and leads back there.</summary>
    public bool IsAlone { get; set; }

    public override LobbyFlowMenuType MenuType => LobbyFlowMenuType.SpawnRoleSelect;

    SpawnRole? Selected => Carousel!.Selected.OrNone()?.Role;

    /// <summary>He can't stay what he was.</summary>
    public void HideBackButton() => BackButton!.SetActive(false);

    public void Back()
    {
        if (!BackButton!.ActiveSelf)
            return;
        if (IsAlone)
            FindAbove<IUIStack>()?.Pop();
        else
            GoToPreviousMenu();
    }

    public void OnSelectButtonPressed()
    {
        if (Selected is { } role)
            Switch!.Take(role, SelectedTeam);
    }

    public void TryForFree()
    {
        if (Selected is { } role)
            FreeTry.Start(this, role.Tier, () => ShowUnlocked(role));
    }

    public void LockedButtonPressed()
    {
        if (Selected is not { } role)
            return;
        int own = (int)(GamePassesManager.PlayerPlanetData?.GamePassTier ?? GamePassTier.Tier0), tier = (int)role.Tier;
        if (own + 1 < tier)
            LockedBubble!.Activate(TM.GetTextWithValues("You need to unlock Tier {0} before you can unlock this Tier.", tier - 1));
        else
            LockedBubble!.Activate(TM.GetTextWithValues("You need to unlock Tier {0} before you can play as this Class.", tier));
    }

    protected override void Start()
    {
        base.Start();
        Carousel!.OnSelected += UpdateButtons;
        Carousel.OnActivated += Activate;
        GamePassesManager.OnPlayerPlanetDataUpdated += UpdateButtons;
        Carousel.Show(FindRoles(SelectedTeam));
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        GamePassesManager.OnPlayerPlanetDataUpdated -= UpdateButtons;
    }

    protected override void Update() => SelectButton!.Interactable = !Switch!.IsWaiting;

    void Activate()
    {
        if (SelectButton!.Object.ActiveSelf)
            OnSelectButtonPressed();
        else if (FreeTryButton!.ActiveSelf)
            TryForFree();
        else
            LockedButtonPressed();
    }

    void UpdateButtons()
    {
        if (Selected is not { } role)
            return;
        var own = GamePassesManager.PlayerPlanetData;
        bool isReached = role.Tier <= GamePassesManager.UsableTier || QBGameControllerBase.GameMode == QBGameMode.Edit;
        SelectButton!.Object.SetActive(isReached);
        FreeTryButton!.SetActive(!isReached && FreeTry.IsOffered && own is not null && (int)role.Tier == (int)own.GamePassTier + 1);
        LockedButton!.SetActive(!isReached && !FreeTryButton.ActiveSelf);
        LockedText!.Value = TM.GetTextWithValues("Tier {0} Locked", (int)role.Tier);
        FreeTryMark!.SetActive(role.Tier != GamePassTier.Tier0 && own?.PreviewGamePassTier == role.Tier);
    }

    void ShowUnlocked(SpawnRole role)
    {
        var (stack, popup, team) = (FindAbove<IUIStack>()!, UnlockedTemplate!.Copy(), SelectedTeam);
        stack.Close(Object);
        stack.Push(popup, UIPushOption.InvisibleBlocker, null, UIGroupFlags.InventoryUI);
        popup.Get<SpawnRoleUnlockedPopupController>()!.Initialize(role, team, isLent: true);
    }
}

/// <summary>Leads from the paused game to another role. Where there are several teams, the way is through them.</summary>
public sealed class SpawnRoleMenuButton : Component
{
    /// <summary>The template names it.</summary>
    public SceneObject? SpawnRoleMenuTemplate { get; set; }

    /// <summary>There is something to choose.</summary>
    internal static bool IsOffered => QBGameControllerBase.Game.TeamManager.TeamCount < 2 && QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.AvatarSpawnRoleCreator).Count > 0;

    public void ShowSpawnRoleMenu()
    {
        var (stack, menu) = (FindAbove<IUIStack>(), SpawnRoleMenuTemplate!.Copy());
        menu.Get<SpawnRoleMenu>()!.IsAlone = true;
        stack?.PopGroups(UIGroupFlags.InventoryUI | UIGroupFlags.InventoryUISubMenu);
        stack?.Push(menu, UIPushOption.HideAll | UIPushOption.InvisibleBlocker, null, UIGroupFlags.InventoryUI);
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.RemoveFromGame();
    }
}
