using Pavuro.Client.Avatars;
using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>Lets the player choose a team. The team with the fewest players comes first.</summary>
public sealed class TeamMenu : LobbyFlowMenu
{
    /// <summary>Has a <see cref="TeamSelectButton"/> component.</summary>
    public required SceneObject TeamButtonTemplate { get; set; }

    /// <summary>The parent of the buttons.</summary>
    public required SceneObject Layout { get; set; }

    public required SceneObject BackButton { get; set; }

    public override LobbyFlowMenuType MenuType => LobbyFlowMenuType.TeamSelect;

    /// <summary>
    /// Whether the player's current class is available to their team, and their tier is high enough for it. If not, they can't go back
    /// without choosing another one.
    /// </summary>
    static bool CanSpawnAsSelectedClass => QBGameControllerBase.LocalPlayer.PlayAvatar is not { IsForTeam: false }
        && (GamePassesManager.PlayerPlanetData is not { } progress
            || Math.Max((int)progress.GamePassTier, (int)progress.PreviewGamePassTier)
                >= (int)QBGameControllerBase.SpawnRoleDataMediatorLocal.TierRequirement.Value);

    public override void StartPlaying()
    {
        base.StartPlaying();
        BriefingPlayButton.BecomeUsual();
    }

    /// <summary>Changes a player's team, and everything that depends on it.</summary>
    public static void Join(QBPlayer player, QBTeam team)
    {
        var game = QBGameControllerBase.Game;
        if (game.TeamManager.TeamCount < 2 || player.Team == team || team == QBTeam.None)
            return;
        QBGameControllerBase.OperationRequests.SetTeam(team);
        game.GameStatCounterManager.RemoveTeamScoreOnActorLeave(player.ActorNr, player.Team);
        player.ResetCheckpoint();
        game.QBPlayerContainer.UpdateTeam(player.ActorNr, team);
        // The player is still waiting at the former team's start.
        if (player == QBGameControllerBase.LocalPlayer && QBGameControllerBase.LocalPlayer.IsHidden)
            QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.SetToSpawnPoint();
    }

    protected override void Start()
    {
        base.Start();
        BackButton.SetActive(CanSpawnAsSelectedClass);
        var (teams, own) = (QBGameControllerBase.Game.TeamManager.GetTeamDatas(GameStatCounterType.Kill),
            QBGameControllerBase.LocalPlayer.Team);
        // The default for players who just press Return. It is only another team if that makes the teams more even.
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
        if (QBGameControllerBase.LocalPlayer.IsHidden)
            QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.SetToSpawnPoint();
        UpdateAvailableMenues();
        GoToNextMenu();
    }
}

/// <summary>A team that the player can join, with the number of players in it.</summary>
public sealed class TeamSelectButton : Component
{
    QBTeam team;

    public required Button Button { get; set; }

    public required Text TeamName { get; set; }

    public required Text PlayerCount { get; set; }

    public required Text FriendCount { get; set; }

    /// <summary>Hidden if no friends are in the team.</summary>
    public required SceneObject Friends { get; set; }

    static QBNetworkGame Game => QBGameControllerBase.Game;

    public void Initialize(TeamData data, Action<QBTeam> onTeamSelected)
    {
        team = data.Team;
        SetColor(Button, Styles.GetTeamColor(team, dark: false));
        TeamName.Value = data.RepresentedName;
        CountPlayers();
        // Others may be choosing their team at the same time.
        Game.QBPlayerContainer.OnPlayerListChanged += CountPlayers;
        Button.Clicked += () => onTeamSelected(team);
    }

    protected override void OnDestroy() => QBGameControllerBase.GameOrNull?.QBPlayerContainer.OnPlayerListChanged -= CountPlayers;

    /// <summary>Includes everything on the button.</summary>
    internal static void SetColor(Button button, Color color)
    {
        // White text isn't readable on bright colors with much red and green.
        var (background, ink) = (button.Get<Graphic>()!, color.R + color.G > 1.5f ? Look.OnAccent : Look.Text);
        foreach (var part in button.Object.GetAllBelow<Graphic>(includeInactive: true))
            part.Color = part == background ? color : ink;
    }

    void CountPlayers()
    {
        var players = Game.TeamManager.GetPlayersInTeam(team);
        int friends = players.Count(player => Game.Friends.IsFriend(player.ProfileID));
        (PlayerCount.Value, FriendCount.Value) = ($"{players.Count}", $"{friends}");
        Friends.SetActive(friends > 0);
    }

    /// <summary>If the team has classes, players join it by choosing a class.</summary>
    internal static void Join(QBTeam team)
    {
        if (!Game.TeamManager.TeamHasSpawnRoles(team))
            TeamMenu.Join(Game.LocalPlayer, team);
    }
}

/// <summary>Leads from the paused game to team selection, if there are several teams.</summary>
public sealed class TeamMenuButton : Component, IConditionalButton
{
    public bool IsAvailable => QBGameControllerBase.Game.TeamManager.TeamCount > 1;

    public void ShowTeamMenu()
    {
        FindAbove<IUIStack>()?.PopGroups(UIGroupFlags.InventoryUI | UIGroupFlags.InventoryUISubMenu);
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.RemoveFromGame();
        FindAbove<SharedWindows>()?.Open<TeamMenu>();
    }
}

/// <summary>Gives its button the color of the player's team.</summary>
public sealed class SetButtonStyleToTeamColor : Component
{
    /// <summary>Whether the button keeps its transparency.</summary>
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
