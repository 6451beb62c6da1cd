using Pavuro.Client.Cameras;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>
/// One of the screens between the lobby and play: the lobby itself, team selection, briefing and class selection. Each screen knows which
/// others the game needs. Screens that aren't among the mode's <see cref="SharedWindows"/> are skipped.
/// </summary>
public abstract class LobbyFlowMenu : Component
{
    /// <summary>Seconds during which input was still meant for the previous screen: a double click counts once.</summary>
    const float InputDelay = 0.3f;

    readonly List<LobbyFlowMenuType> menuOrder = [];
    QBTeam? selectedTeam;
    double openedAt;

    /// <summary>The main camera's view behind this screen. In playtests, builders keep seeing their world.</summary>
    public MaskMode CameraMaskMode { get; set; } = MaskMode.SkyBoxOnly;

    public abstract LobbyFlowMenuType MenuType { get; }

    /// <summary>The team that the player has selected, or else the player's current team.</summary>
    public QBTeam SelectedTeam
    {
        get => selectedTeam ?? QBGameControllerBase.LocalPlayer.Team;
        set => selectedTeam = value;
    }

    /// <summary>None after the last menu.</summary>
    public LobbyFlowMenuType NextMenuType => Neighbor(1);

    /// <summary>Whether the game has a briefing.</summary>
    public bool HasBriefing => menuOrder.Contains(LobbyFlowMenuType.Briefing);

    public void GoToNextMenu()
    {
        if (NextMenuType == LobbyFlowMenuType.None)
            StartPlaying();
        else
            GoToMenu(NextMenuType);
    }

    public void GoToPreviousMenu() => GoToMenu(Neighbor(-1));

    /// <summary>Closes this menu and opens another one.</summary>
    public void GoToMenu(LobbyFlowMenuType type)
    {
        FindAbove<IUIStack>()?.Close(Object);
        Open(type);
    }

    /// <summary>Opens a menu above this one. The lobby itself always exists, below all others.</summary>
    public void Open(LobbyFlowMenuType type) =>
        FindAbove<SharedWindows>()?.Open<LobbyFlowMenu>(menu => menu.SelectedTeam = SelectedTeam, menu => menu.MenuType == type);

    /// <summary>Called again after the team was selected, because other menus may be needed then.</summary>
    public void UpdateAvailableMenues()
    {
        menuOrder.Clear();
        menuOrder.Add(LobbyFlowMenuType.LobbyState);
        if (Exists(LobbyFlowMenuType.TeamSelect) && CanShowTeamSelect)
            menuOrder.Add(LobbyFlowMenuType.TeamSelect);
        if (Exists(LobbyFlowMenuType.Briefing) && CanShowBriefing)
            menuOrder.Add(LobbyFlowMenuType.Briefing);
        if (Exists(LobbyFlowMenuType.SpawnRoleSelect) && CanShowSpawnRoleSelect)
            menuOrder.Add(LobbyFlowMenuType.SpawnRoleSelect);

        bool Exists(LobbyFlowMenuType type) => FindAbove<SharedWindows>()?.Has<LobbyFlowMenu>(menu => menu.MenuType == type) == true;
    }

    public virtual void StartPlaying()
    {
        FindAbove<IUIStack>()?.Close(Object);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
    }

    protected virtual bool CanShowTeamSelect => QBGameControllerBase.Game.TeamManager.TeamCount > 1;

    /// <summary>Only games that can be won have a briefing.</summary>
    protected virtual bool CanShowBriefing => WinningConditionControl.PrioritizedCondition is not null;

    protected virtual bool CanShowSpawnRoleSelect => QBGameControllerBase.Game.TeamManager.TeamHasSpawnRoles(SelectedTeam);

    /// <summary>Whether input is meant for this screen.</summary>
    public bool IsReady => Time.Real - openedAt >= InputDelay;

    protected override void Start() => UpdateAvailableMenues();

    // Menus above this one may have changed the view.
    protected override void OnEnable()
    {
        openedAt = Time.Real;
        MainCameraManager.Instance.OrNull()?.CamMaskMode =
            QBGameControllerBase.GameMode == QBGameMode.Edit ? MaskMode.Default : CameraMaskMode;
    }

    protected override void OnDestroy()
    {
        if (QBGameControllerBase.IsAlive && QBGameControllerBase.PlayModeUI is { InLobbyState: false })
            QBGameControllerBase.MainCameraManager.CamMaskMode = MaskMode.Default;
    }

    LobbyFlowMenuType Neighbor(int step)
    {
        int place = menuOrder.IndexOf(MenuType);
        return place >= 0 && place + step is var at && at >= 0 && at < menuOrder.Count ? menuOrder[at] : LobbyFlowMenuType.None;
    }
}

public enum LobbyFlowMenuType
{
    LobbyState,
    Briefing,
    TeamSelect,
    SpawnRoleSelect,
    None,
}
