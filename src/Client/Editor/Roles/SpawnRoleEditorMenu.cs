/*
 * Runs the main menu for one class, which it holds by id and looks up again at each use, because
 * the spawn point can disappear while the menu is open. Changes made here go straight to the spawn
 * point, and its OnSettingsUpdate event leads back to ShowSettings, which refreshes this menu and
 * the open submenu. Update drives the rest: it closes the menu if the spawn point is gone, counts
 * down to the playtest, or restores the view of the avatar. FocusOnSpawnRole and ShowWorld are a
 * pair that share showsAvatarAlone.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Roles;
using Pavuro.Client.RoleScreens;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// Lets builders edit a class: its team, appearance, skills and required tier. Meanwhile only its avatar is visible. In the end, builders
/// can playtest it.
/// </summary>
public sealed class SpawnRoleEditorMenu : Component
{
    const float FocusSeconds = 2, SecondsBeforePlay = 1;

    int spawnRoleWoId = -1;
    /// <summary>
    /// Above zero only while a playtest is about to start. In that time, another press is ignored
    /// and Update doesn't focus on the avatar.
    /// </summary>
    float timeUntilEnterPlayMode;
    /// <summary>
    /// True from FocusOnSpawnRole until ShowWorld, which does nothing without it and so can be
    /// called repeatedly.
    /// </summary>
    bool showsAvatarAlone;
    SceneObject? subMenu;
    SpawnRoleSkillsEditor? skillsEditorMenu;
    SpawnRoleTeamEditor? teamEditorMenu;
    /// <summary>
    /// The object whose event this menu listens to. SpawnRole is null once the spawn point is
    /// removed, so OnDestroy needs this reference to unsubscribe.
    /// </summary>
    QBAvatarSpawnRoleCreator? observed;

    public required Image TeamImage { get; set; }

    public required Text SpawnRoleCostText { get; set; }

    public required SpawnRoleTierEditorMenu TierEditorMenu { get; set; }

    public required SpawnRoleTeamEditor TeamEditorTemplate { get; set; }

    public required SpawnRoleLooksEditorMenu LooksEditorTemplate { get; set; }

    public required SpawnRoleSkillsEditor SkillsEditorTemplate { get; set; }

    /// <summary>Null if the spawn point was removed.</summary>
    QBAvatarSpawnRoleCreator? SpawnRole => QBGameControllerBase.WOCMOrNull?.GetWorldObjectClient(spawnRoleWoId) as QBAvatarSpawnRoleCreator;

    static MainCameraManager View => QBGameControllerBase.MainCameraManager;

    public void Initialize(int spawnRoleWoId)
    {
        this.spawnRoleWoId = spawnRoleWoId;
        // The id must belong to an existing spawn point here; later, the methods cope with its
        // absence.
        var role = observed = SpawnRole!;
        FocusOnSpawnRole(role);
        // Must come before ShowSettings, which already passes the tier and the cost to this menu.
        TierEditorMenu.Initialize(role.Tier, CalculateSpawnRoleCost(), OnChangeTier);
        role.OnSettingsUpdate += ShowSettings;
        ShowSettings();
    }

    public void OnTeamEditPressed() => Open(TeamEditorTemplate, (menu, role) =>
    {
        teamEditorMenu = menu;
        menu.Initialize(role.Team, OnChangeTeam);
    });

    public void OnLooksEditPressed() => Open(LooksEditorTemplate, (menu, role) => menu.Initialize(role));

    public void OnSkillsEditPressed() => Open(SkillsEditorTemplate, (menu, role) =>
    {
        skillsEditorMenu = menu;
        menu.Initialize(CalculateSpawnRoleCost(), role.Tier, role.AttributeSettingsManagerAvatar, UpdateSpawnRoleCost);
    });

    /// <summary>The builder starts at the position of the class.</summary>
    public void OnEnterPlayMode()
    {
        if (SpawnRole is not { } role || timeUntilEnterPlayMode > 0)
            return;
        QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.SetSpawn(role.WorldPosition, role.WorldRotation);
        Playtest.ChooseRole(role);
        QBGameControllerBase.GameEventManager.GameState.OnDisableLobbyState.All?.Invoke();
        // ShowWorld clears showsAvatarAlone, and without this delay the next Update would hide the
        // world again.
        timeUntilEnterPlayMode = SecondsBeforePlay;
        ShowWorld();
    }

    protected override void Update()
    {
        if (SpawnRole is not { } role)
        {
            FindAbove<IUIStack>()?.Close(Object);
            return;
        }
        if (timeUntilEnterPlayMode > 0)
        {
            // With frames of 0.4 seconds, 1 becomes 0.6, 0.2 and then -0.2, so play mode is
            // entered in the third frame. The outer condition is false from then on, which limits
            // this to one call for each press.
            timeUntilEnterPlayMode -= Time.Delta;
            if (timeUntilEnterPlayMode <= 0)
                FindAbove<IEditModeController>()?.EnterPlayMode();
        }
        else if (!showsAvatarAlone)
        {
            // Another screen was above this one.
            FocusOnSpawnRole(role);
        }
        QBInputWrapper.SuppressAllInput();
    }

    /// <summary>
    /// Gives the world back while the menu is disabled. Update focuses on the avatar again when it
    /// next runs, unless a playtest is about to start.
    /// </summary>
    protected override void OnDisable() => ShowWorld();

    protected override void OnDestroy() => observed?.OnSettingsUpdate -= ShowSettings;

    /// <summary>Another builder may have changed the class, too.</summary>
    void ShowSettings()
    {
        if (SpawnRole is not { } role)
            return;
        TeamImage.Color = ColorOf(role.Team);
        // The submenu fields keep their references after Open has closed a submenu, hence OrNull
        // before each call.
        teamEditorMenu.OrNull()?.Mark(role.Team);
        TierEditorMenu.UpdateTier(role.Tier);
        skillsEditorMenu.OrNull()?.UpdateSpawnRoleTier(role.Tier);
        skillsEditorMenu.OrNull()?.ShowSkills();
        UpdateSpawnRoleCost();
    }

    /// <summary>Opens a submenu next to this one and closes the previous one.</summary>
    void Open<T>(T template, Action<T, QBAvatarSpawnRoleCreator> initialize) where T : Component
    {
        if (SpawnRole is not { } role || FindAbove<IUIStack>() is not { } stack)
            return;
        // Only one submenu is open at a time, whatever its type, so subMenu holds the plain
        // object.
        stack.Close(subMenu);
        var menu = template.Object.Copy().Get<T>()!;
        subMenu = menu.Object;
        stack.Push(subMenu, UIPushOption.None, null, UIGroupFlags.InventoryUI, Object);
        initialize(menu, role);
    }

    void OnChangeTeam(QBTeam team)
    {
        SpawnRole?.Team = team;
        TeamImage.Color = ColorOf(team);
    }

    void OnChangeTier(GamePassTier tier)
    {
        // The tier menu reported this change itself, so only the skills menu has to be told.
        SpawnRole?.Tier = tier;
        skillsEditorMenu.OrNull()?.UpdateSpawnRoleTier(tier);
    }

    int CalculateSpawnRoleCost() => SkillPower.Of(SpawnRole?.AttributeSettingsManagerAvatar.Settings);

    /// <summary>
    /// Also handed to the skills menu as its callback, so a changed skill updates the cost in all
    /// three places.
    /// </summary>
    void UpdateSpawnRoleCost()
    {
        int cost = CalculateSpawnRoleCost();
        SpawnRolesSkillDataManager.All.ShowCost(SpawnRoleCostText, cost);
        TierEditorMenu.UpdateSpawnRoleCost(cost);
        skillsEditorMenu.OrNull()?.UpdateSpawnRoleCost(cost);
    }

    /// <summary>Moves the builder in front of the avatar, and hides everything else.</summary>
    void FocusOnSpawnRole(QBAvatarSpawnRoleCreator role)
    {
        showsAvatarAlone = true;
        SelectionLayers.SetLayerRecursively(role.Transform, select: true);
        (View.CamMaskMode, View.TertiaryCameraActive) = (MaskMode.SkyBoxOnly, true);
        // The camera glides only if StandBefore returns true.
        if (Playtest.StandBefore(role, role.Transform.Right))
            View.StartTransitionCam(FocusSeconds, soft: true);
    }

    void ShowWorld()
    {
        // OnDisable can also run while the session ends, when there may be no camera manager left
        // to reset.
        if (!showsAvatarAlone || !QBGameControllerBase.IsAlive)
            return;
        showsAvatarAlone = false;
        (View.CamMaskMode, View.TertiaryCameraActive) = (MaskMode.Default, false);
        // If the spawn point was removed, the camera is still reset, but there are no layers to
        // restore.
        if (SpawnRole is { } role)
            SelectionLayers.SetLayerRecursively(role.Transform, select: false);
    }

    /// <summary>Also returns the color if there is only one team.</summary>
    internal static Color ColorOf(QBTeam team) =>
        Styles.GetColor(team is QBTeam.None or QBTeam.Server ? ColorStyle.OffGray : Styles.ColorOf(team, dark: false));
}
