using Pavuro.Client.Cameras;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>
/// One of the screens that lead from the lobby into play: the lobby, the choice of a team, what the game is about, the choice of a role.
/// Each knows which of the others the game calls for. One that isn't among the mode's <see cref="SharedWindows"/> is passed over.
/// </summary>
public abstract class LobbyFlowMenu : Component
{
    /// <summary>Seconds in which a press was still meant for the screen before: a double click is one answer.</summary>
    const float PatientSeconds = 0.3f;

    readonly List<LobbyFlowMenuType> menuOrder = [];
    QBTeam? selectedTeam;
    double openedAt;

    /// <summary>What the main camera shows meanwhile. Who tries out what he builds goes on seeing it.</summary>
    public MaskMode CameraMaskMode { get; set; } = MaskMode.SkyBoxOnly;

    public abstract LobbyFlowMenuType MenuType { get; }

    /// <summary>For whom all this is; the player's own team until he has chosen another.</summary>
    public QBTeam SelectedTeam
    {
        get => selectedTeam ?? QBGameControllerBase.LocalPlayer.Team;
        set => selectedTeam = value;
    }

    /// <summary>None behind the last.</summary>
    public LobbyFlowMenuType NextMenuType => Neighbour(1);

    /// <summary>There is something to read before the game.</summary>
    public bool HasBriefing => menuOrder.Contains(LobbyFlowMenuType.Briefing);

    public void GoToNextMenu()
    {
        if (NextMenuType == LobbyFlowMenuType.None)
            StartPlaying();
        else
            GoToMenu(NextMenuType);
    }

    public void GoToPreviousMenu() => GoToMenu(Neighbour(-1));

    /// <summary>This one closes.</summary>
    public void GoToMenu(LobbyFlowMenuType type)
    {
        FindAbove<IUIStack>()?.Close(Object);
        Open(type);
    }

    /// <summary>Over this one. The lobby itself is always there, below all others.</summary>
    public void Open(LobbyFlowMenuType type) =>
        FindAbove<SharedWindows>()?.Open<LobbyFlowMenu>(menu => menu.SelectedTeam = SelectedTeam, menu => menu.MenuType == type);

    /// <summary>After the team was chosen, others may be called for.</summary>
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

    /// <summary>The game can be won.</summary>
    protected virtual bool CanShowBriefing => WinningConditionControl.PrioritizedCondition is not null;

    protected virtual bool CanShowSpawnRoleSelect => QBGameControllerBase.Game.TeamManager.TeamHasSpawnRoles(SelectedTeam);

    /// <summary>Whoever presses something means this screen.</summary>
    public bool IsReady => Time.Real - openedAt >= PatientSeconds;

    protected override void Start() => UpdateAvailableMenues();

    // Menus that lay over it have left their own view.
    protected override void OnEnable()
    {
        openedAt = Time.Real;
        MainCameraManager.Instance.OrNone()?.CamMaskMode =
            QBGameControllerBase.GameMode == QBGameMode.Edit ? MaskMode.Default : CameraMaskMode;
    }

    protected override void OnDestroy()
    {
        if (QBGameControllerBase.IsAlive && QBGameControllerBase.PlayModeUI is { InLobbyState: false })
            QBGameControllerBase.MainCameraManager.CamMaskMode = MaskMode.Default;
    }

    LobbyFlowMenuType Neighbour(int step)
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
