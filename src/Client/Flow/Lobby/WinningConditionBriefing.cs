using Pavuro.Client.GameModes;
using Pavuro.Client.Session;

namespace Pavuro.Client.Flow;

/// <summary>Shows the goal of the game, the current progress and the leaders.</summary>
public sealed class WinningConditionBriefing : LobbyFlowMenu
{
    static readonly Dictionary<WinningConditionType, string> headers = new()
    {
        [WinningConditionType.Flag] = TM.N_("REACH THE FLAG!"),
        [WinningConditionType.TimeAttackFlag] = TM.N_("REACH THE FLAG!"),
        [WinningConditionType.Collectible] = TM.N_("FIND ALL THE STARS!"),
        [WinningConditionType.Kill] = TM.N_("ELIMINATE YOUR ENEMIES!"),
        [WinningConditionType.Oculus] = TM.N_("ELIMINATE THE OCULI!"),
    };

    const int MaxGoalsWithImage = 3;

    QBNetworkGame? game;
    WinningConditionBase? standing;

    public required Text Header { get; set; }

    /// <summary>The exact goal. If there are several ways to win, it is copied for each of them.</summary>
    public required GoalLine Goal { get; set; }

    /// <summary>The separator between two goals.</summary>
    public required SceneObject Or { get; set; }

    /// <summary>An image for each type of goal.</summary>
    public required ScoreIcons Images { get; set; }

    /// <summary>
    /// Shows the player's progress, with a component for each type of goal. The first one, for <see cref="GameStatCounterType.None"/>, is
    /// used for all others.
    /// </summary>
    public List<WinningConditionBase> WinningConditions { get; set; } = [];

    /// <summary>Shown for games against time.</summary>
    public required SceneObject BestTime { get; set; }

    public required Text FlagScoreText { get; set; }

    public required ScoreBoardController ScoreBoardController { get; set; }

    public required LocalPlayerScore LocalPlayerScore { get; set; }

    public required PlayButton PlayButton { get; set; }

    /// <summary>The label of that button.</summary>
    public required Text PlayText { get; set; }

    public override LobbyFlowMenuType MenuType => LobbyFlowMenuType.Briefing;

    protected override void OnCreate() => PlayButton.OnPlayButtonPressed += OnPlayPressed;

    protected override void Start()
    {
        base.Start();
        if (WinningConditionControl.PrioritizedCondition is not { } played)
        {
            Log.Warning("The game has no winning condition");
            return;
        }
        Header.Value = TM._(headers[WinningConditionControl.TypeOf(played)]);
        Images.Show(played.GameStatCounterType);
        PlayText.Value = NextMenuType == LobbyFlowMenuType.SpawnRoleSelect ? TM._("Choose your class") : TM._("Let's go");
        var all = WinningConditionControl.All.ToList();
        ShowGoals(all, played);
        // Flags have no score that shows the teams' progress.
        played = all.Find(static condition => condition.Limit > 0) ?? played;
        var type = played.GameStatCounterType;
        ShowStanding(type);
        int bestTime = played.Limit == 0 ? GetHighScore(type) : 0;
        BestTime.SetActive(bestTime > 0);
        FlagScoreText.Value = WinningConditionControl.MakeIntoScoreText(bestTime, type);
        bool isContest = IsContest(type);
        ScoreBoardController.Object.SetActive(isContest);
        LocalPlayerScore.Object.SetActive(isContest);
        // With this much text, the image would be pushed off the screen.
        Images.Object.SetActive(!isContest || all.Count <= MaxGoalsWithImage);
        if (!isContest)
            return;
        ScoreBoardController.GetInstantiatedScoreboard().Initialize(type);
        LocalPlayerScore.Activate();
    }

    protected override void OnDestroy()
    {
        game?.GameStatCounterManager.OnCounterTypeChanged -= OnStatsChange;
        game?.OnWinningConditionFulfilled -= OnRoundEnd;
        base.OnDestroy();
    }

    /// <summary>The best time of all players in the session; 0 if there is none.</summary>
    static int GetHighScore(GameStatCounterType type) =>
        QBGameControllerBase.Game.Players.Select(player => player.GetGameStat(type)).Where(time => time > 0)
            .DefaultIfEmpty().Min();

    /// <summary>Whether there are others to compete with, and scores to compare.</summary>
    static bool IsContest(GameStatCounterType type)
    {
        var (game, players) = (QBGameControllerBase.Game, QBGameControllerBase.Game.Players);
        return game.TeamManager.TeamCount > 1
            ? game.TeamManager.GetTeamList().Any(team => game.GameStatCounterManager.GetTeamCount(type, team) > 0)
            : players.Count() > 1 && players.Any(player => player.GetGameStat(type) > 0);
    }

    /// <summary>If there is only one way to win, with a progress bar, the header is sufficient.</summary>
    void ShowGoals(List<WinningCondition> all, WinningCondition played)
    {
        Goal.Object.Parent!.SetActive(all.Count > 1 || played.Limit == 0);
        Goal.Show(played);
        foreach (var other in all.Where(other => other != played))
        {
            Or.Copy(Goal.Object.Parent).SetActive(true);
            Goal.Object.Copy(Goal.Object.Parent).Get<GoalLine>()!.Show(other);
        }
    }

    void ShowStanding(GameStatCounterType type)
    {
        standing = WinningConditions.FindLast(own => own.StatType == type || own.StatType == GameStatCounterType.None)!;
        WinningConditions.ForEach(own => own.Object.SetActive(own == standing));
        standing.InitializeGameUI();
        standing.UpdateValue(FindScore(type));
        game = QBGameControllerBase.Game;
        game.GameStatCounterManager.OnCounterTypeChanged += OnStatsChange;
        game.OnWinningConditionFulfilled += OnRoundEnd;
    }

    void OnStatsChange(object? sender, OnCounterTypeChangedArgs change)
    {
        if (change.CounterType == standing!.StatType)
            standing.UpdateValue(FindScore(change.CounterType));
    }

    /// <summary>Uses the selected team, because the player may still belong to another one.</summary>
    int FindScore(GameStatCounterType type) => QBGameControllerBase.Game.TeamManager.TeamCount > 1
        ? QBGameControllerBase.Game.GameStatCounterManager.GetTeamCount(type, SelectedTeam)
        : WinningConditionControl.GetScore(type);

    void OnRoundEnd(RoundResult? result) => standing!.RoundEndReset();

    void OnPlayPressed()
    {
        if (!IsReady)
            return;
        if (NextMenuType == LobbyFlowMenuType.None)
            PlayButton.Play();
        else
            GoToNextMenu();
    }
}
