using Pavuro.Client.Avatars;
using Pavuro.Client.Editor;
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Roles;
using Pavuro.Client.RoleScreens;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>A class that a tier unlocks. Players can look at it, and play as it or try it.</summary>
public sealed class GamePassesSpawnRoleRewardInfo : Component, IGamePassShopContent
{
    /// <summary>The number of frames until a new avatar body is complete.</summary>
    const int FramesUntilComplete = 3;

    SpawnRole role = null!;
    QBAvatarSpawnRoleCreator? creator;
    SceneObject? waiting;
    int framesToShow;

    public required SpawnRolePreviewer Previewer { get; set; }

    public required Text Power { get; set; }

    /// <summary>Has the color of the tier.</summary>
    public required Graphic Background { get; set; }

    /// <summary>One for each tier above the lowest.</summary>
    public Color[] TierColors { get; set; } = [];

    /// <summary>Has the color of the team that can use the class.</summary>
    public required Graphic TeamColor { get; set; }

    public required SceneObject PlayButton { get; set; }

    public required SceneObject FreeTryButton { get; set; }

    public required AdLabel FreeTrySign { get; set; }

    public required SceneObject LockedButton { get; set; }

    /// <summary>For builders, instead of the other buttons.</summary>
    public required SceneObject EditButton { get; set; }

    /// <summary>Explains why the class is locked.</summary>
    public required GamePassesTextBubble LockedBubble { get; set; }

    public required SpawnRoleSwitch Switch { get; set; }

    /// <summary>Has a <see cref="SpawnRoleSelectionSkillMenu"/>.</summary>
    public required SceneObject SkillMenuTemplate { get; set; }

    /// <summary>Has a <see cref="SpawnRoleUnlockedPopupController"/>.</summary>
    public required SceneObject UnlockedTemplate { get; set; }

    QBTeam Team => role.Team == QBTeam.None ? QBGameControllerBase.LocalPlayer.Team : role.Team;

    /// <summary>During a playtest, builders see the same as players.</summary>
    static bool IsBuilding => QBGameControllerBase.EditModeUI is { IsInPlayInEditMode: false };

    public void Initialize(SpawnRole role)
    {
        this.role = role;
        creator = QBGameControllerBase.WOCM.GetWorldObjectClient(role.Id) as QBAvatarSpawnRoleCreator;
        creator?.OnBodyUpdate += OnBodyUpdate;
        ShowRole();
        ShowState();
    }

    public void Activate() => Previewer.Object.SetActive(true);

    public void Deactivate() => Previewer.Object.SetActive(false);

    public void ShowSkills()
    {
        Log.Info($"LOOK WOID {role.Id}");
        var menu = SkillMenuTemplate.Copy();
        FindAbove<IUIStack>()?.Push(menu, UIPushOption.Blocking, null, UIGroupFlags.InventoryUI, Object);
        menu.Get<SpawnRoleSelectionSkillMenu>()!.Initialize(role);
    }

    public void Edit() => FindAbove<SettingsFactory>()?.CreateSettingsDialog(role.Id);

    /// <summary>Starts playing as soon as the player may.</summary>
    public void Play()
    {
        if (PlayWait.Left is null)
            Switch.Take(role, Team);
        else if (waiting == null)
            waiting = FindAbove<IModalPopupCreator>()!.Create().Object;
    }

    public void TryForFree() => TierTrial.Start(this, role.Tier, () =>
    {
        var (stack, popup) = (FindAbove<IUIStack>()!, UnlockedTemplate.Copy());
        stack.Close(Object);
        stack.Push(popup, UIPushOption.HideAllExceptStackBottom | UIPushOption.Blocking, null, UIGroupFlags.InventoryUI);
        popup.Get<SpawnRoleUnlockedPopupController>()!.Initialize(role, Team, isLent: true);
        Log.Info($"PLAY WOID {role.Id}");
    });

    public void TellWhyLocked()
    {
        int tier = (int)role.Tier;
        LockedBubble.Activate((int)GamePassesManager.UsableTier + 1 < tier
            ? TM.GetTextWithValues("You need to unlock Tier {0} before you can unlock this Tier.", tier - 1)
            : TM.GetTextWithValues("You need to unlock Tier {0} before you can play as this Class.", tier));
    }

    protected override void OnEnable()
    {
        GamePassesManager.OnPlayerPlanetDataUpdated += ShowState;
        // The builder may have edited the class in the meantime.
        if (creator is not null && IsBuilding)
            ShowRole();
    }

    protected override void OnDisable() => GamePassesManager.OnPlayerPlanetDataUpdated -= ShowState;

    protected override void Update()
    {
        if (framesToShow > 0 && --framesToShow == 0)
            ShowRole();
        if (waiting == null || PlayWait.Left is not null)
            return;
        FindAbove<IUIStack>()?.Close(waiting);
        waiting = null;
        Play();
    }

    protected override void OnDestroy()
    {
        creator?.OnBodyUpdate -= OnBodyUpdate;
        FindAbove<IUIStack>()?.Close(waiting);
    }

    void OnBodyUpdate() => framesToShow = FramesUntilComplete;

    void ShowRole()
    {
        if (creator is not null)
            role = SpawnRole.Of(creator);
        Previewer.Show(role.Avatar);
        SpawnRolesSkillDataManager.All.ShowCost(Power, role.Power);
        if (role.Tier > GamePassTier.Tier0)
            Background.Color = TierColors[(int)role.Tier - 1];
        // The color isn't needed if there is only one team.
        TeamColor.Color = Styles.GetTeamColor(role.Team,
            dark: role.Team == QBTeam.None || QBGameControllerBase.Game.TeamManager.TeamCount < 2);
    }

    void ShowState()
    {
        if (role is null)
            return;
        bool isReached = role.Tier <= GamePassesManager.UsableTier, canTry = TierTrial.IsOfferedFor(role.Tier);
        PlayButton.SetActive(isReached && !IsBuilding);
        FreeTryButton.SetActive(canTry);
        FreeTrySign.Show(TierTrial.TakesAd);
        LockedButton.SetActive(!isReached && !canTry && !IsBuilding);
        EditButton.SetActive(IsBuilding);
    }
}
