using Pavuro.Client.Avatar;
using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>The player chooses for whom he plays. The team with the fewest players stands first.</summary>
public sealed class TeamMenu : LobbyFlowMenu
{
    /// <summary>With a <see cref="TeamSelectButton"/>.</summary>
    public required SceneObject TeamButtonTemplate { get; set; }

    /// <summary>Where the buttons go.</summary>
    public required SceneObject Layout { get; set; }

    public required SceneObject BackButton { get; set; }

    public override LobbyFlowMenuType MenuType => LobbyFlowMenuType.TeamSelect;

    /// <summary>Without choosing anything he would go on as what he is.</summary>
    static bool CanSpawnAsSelectedClass => GamePassesManager.PlayerPlanetData is not { } progress
        || Math.Max((int)progress.GamePassTier, (int)progress.PreviewGamePassTier)
            >= (int)QBGameControllerBase.SpawnRoleDataMediatorLocal.TierRequirement.Value;

    public override void StartPlaying()
    {
        base.StartPlaying();
        BriefingPlayButton.BecomeUsual();
    }

    /// <summary>With all that goes with changing sides.</summary>
    public static void Join(QBPlayer player, QBTeam team)
    {
        var game = QBGameControllerBase.Game;
        if (game.TeamManager.TeamCount < 2 || player.Team == team || team == QBTeam.None)
            return;
        QBGameControllerBase.OperationRequests.SetTeam(team);
        game.GameStatCounterManager.RemoveTeamScoreOnActorLeave(player.ActorNr, player.Team);
        player.ResetCheckpoint();
        game.QBPlayerContainer.UpdateTeam(player.ActorNr, team);
        // He waits for his start where his former team has its own.
        if (player == QBGameControllerBase.LocalPlayer
            && QBGameControllerBase.SpawnRoleDataMediatorLocal.SpawnRoleModeTypeWrapper.IsInMode(SpawnRoleModeType.Hidden))
            QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.SetToSpawnPoint();
    }

    protected override void Start()
    {
        base.Start();
        BackButton.SetActive(CanSpawnAsSelectedClass);
        var (teams, own) = (QBGameControllerBase.Game.TeamManager.GetTeamDatas(GameStatCounterType.Kill),
            QBGameControllerBase.LocalPlayer.Team);
        // Whoever doesn't care presses Return: he changes sides only where that evens them out.
        var usual = teams.MinBy(team => (team.PlayersCount - (team.Team == own ? 1 : 0), team.Team != own))?.Team;
        foreach (var team in teams.OrderBy(team => team.PlayersCount))
        {
            var button = TeamButtonTemplate.Copy(Layout).Get<TeamSelectButton>()!;
            button.Initialize(team, OnTeamSelected);
            button.Button.IsMain = team.Team == usual;
        }
    }

    void OnTeamSelected(QBTeam team)
    {
        if (!IsReady)
            return;
        TeamSelectButton.Join(team);
        SelectedTeam = team;
        if (QBGameControllerBase.SpawnRoleDataMediatorLocal.SpawnRoleMode.Value == SpawnRoleModeType.Hidden)
            QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.SetToSpawnPoint();
        UpdateAvailableMenues();
        GoToNextMenu();
    }
}

/// <summary>A team that the player can join, with who is in it.</summary>
public sealed class TeamSelectButton : Component
{
    public required Button Button { get; set; }

    public required Text TeamName { get; set; }

    public required Text PlayerCount { get; set; }

    public required Text FriendCount { get; set; }

    /// <summary>Hidden when no friend plays for the team.</summary>
    public required SceneObject Friends { get; set; }

    static QBNetworkGame Game => QBGameControllerBase.Game;

    public void Initialize(TeamData team, Action<QBTeam> onTeamSelected)
    {
        SetColor(Button, Styles.GetTeamColor(team.Team, dark: false));
        int friends = Game.TeamManager.GetPlayersInTeam(team.Team).Count(player => Game.Friends.IsFriend(player.ProfileID));
        (TeamName.Value, PlayerCount.Value, FriendCount.Value) = (team.RepresentedName, $"{team.PlayersCount}", $"{friends}");
        Friends.SetActive(friends > 0);
        Button.Clicked += () => onTeamSelected(team.Team);
    }

    /// <summary>With all that stands on it.</summary>
    internal static void SetColor(Button button, Color color)
    {
        // White can't be read on bright colours, of much red and green.
        var (background, ink) = (button.Get<Graphic>()!, color.R + color.G > 1.5f ? Look.OnAccent : Look.Text);
        foreach (var part in button.Object.GetAllBelow<Graphic>(includeInactive: true))
            part.Color = part == background ? color : ink;
    }

    /// <summary>Who chooses a role joins its team with it.</summary>
    internal static void Join(QBTeam team)
    {
        if (!Game.TeamManager.TeamHasSpawnRoles(team))
            TeamMenu.Join(Game.LocalPlayer, team);
    }
}

/// <summary>Leads from the paused game to another team, where there are several.</summary>
public sealed class TeamMenuButton : Component, IOffered
{
    public bool IsOffered => QBGameControllerBase.Game.TeamManager.TeamCount > 1;

    public void ShowTeamMenu()
    {
        FindAbove<IUIStack>()?.PopGroups(UIGroupFlags.InventoryUI | UIGroupFlags.InventoryUISubMenu);
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.RemoveFromGame();
        FindAbove<SharedWindows>()?.Open<TeamMenu>();
    }
}

/// <summary>Gives the button on which it sits the colour of the player's team.</summary>
public sealed class SetButtonStyleToTeamColor : Component
{
    /// <summary>The button stays as transparent as it is.</summary>
    public bool ShouldRetainAlpha { get; set; }

    protected override void OnEnable()
    {
        QBGameControllerBase.Game.TeamManager.OnTeamsUpdated += UpdateStyle;
        QBGameControllerBase.Game.QBPlayerContainer.OnPlayerListChanged += UpdateStyle;
        UpdateStyle();
    }

    protected override void OnDisable()
    {
        if (!QBGameControllerBase.IsAlive)
            return;
        QBGameControllerBase.Game.TeamManager.OnTeamsUpdated -= UpdateStyle;
        QBGameControllerBase.Game.QBPlayerContainer.OnPlayerListChanged -= UpdateStyle;
    }

    void UpdateStyle()
    {
        var (button, face) = (Get<Button>()!, Get<Graphic>()!);
        float alpha = face.Color.A;
        var team = QBGameControllerBase.Game.TeamManager.TeamCount > 1 ? QBGameControllerBase.LocalPlayer.Team : QBTeam.None;
        Styles.SetStyle(button, ButtonStyle.RegularButton, team, SoundStyle.NoSound);
        TeamSelectButton.SetColor(button, ShouldRetainAlpha ? face.Color.WithAlpha(alpha) : face.Color);
    }
}
