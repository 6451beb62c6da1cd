using Pavuro.Client.GameModes;
using Pavuro.Client.Session;

namespace Pavuro.Client.Flow;

/// <summary>What the game is about, how it stands, and who leads.</summary>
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

    const int MostGoalsWithPicture = 3;

    QBNetworkGame? game;
    WinningConditionBase? standing;

    public required Text Header { get; set; }

    /// <summary>What exactly it takes to win, a line for each way if there are several. The first is copied for the others.</summary>
    public required GoalLine Goal { get; set; }

    /// <summary>Stands between two of them.</summary>
    public required SceneObject Or { get; set; }

    /// <summary>A picture for each game.</summary>
    public required ScoreIcons Images { get; set; }

    /// <summary>
    /// How the player stands, for each game its own. The first, for <see cref="GameStatCounterType.None"/>, serves all others.
    /// </summary>
    public List<WinningConditionBase> WinningConditions { get; set; } = [];

    /// <summary>For games against time.</summary>
    public required SceneObject BestTime { get; set; }

    public required Text FlagScoreText { get; set; }

    public required ScoreBoardController ScoreBoardController { get; set; }

    public required LocalPlayerScore LocalPlayerScore { get; set; }

    public required PlayButton PlayButton { get; set; }

    /// <summary>What that says.</summary>
    public required Text PlayText { get; set; }

    public override LobbyFlowMenuType MenuType => LobbyFlowMenuType.Briefing;

    protected override void OnCreate() => PlayButton.OnPlayButtonPressed += OnPlayPressed;

    protected override void Start()
    {
        base.Start();
        if (WinningConditionControl.PrioritizedCondition is not { } played)
        {
            Log.Warning("There is nothing to win any more.");
            return;
        }
        Header.Value = TM._(headers[WinningConditionControl.TypeOf(played)]);
        Images.Show(played.GameStatCounterType);
        PlayText.Value = NextMenuType == LobbyFlowMenuType.SpawnRoleSelect ? TM._("Choose your class") : TM._("Let's go");
        var all = WinningConditionControl.All.ToList();
        ShowGoals(all, played);
        // A flag says nothing of how the teams stand.
        played = all.Find(static condition => condition.Limit > 0) ?? played;
        var type = played.GameStatCounterType;
        ShowStanding(type);
        int bestTime = played.Limit == 0 ? GetHighScore(type) : 0;
        BestTime.SetActive(bestTime > 0);
        FlagScoreText.Value = WinningConditionControl.MakeIntoScoreText(bestTime, type);
        bool isContest = IsContest(type);
        ScoreBoardController.Object.SetActive(isContest);
        LocalPlayerScore.Object.SetActive(isContest);
        // Where there is so much to read, the picture would stand out of sight.
        Images.Object.SetActive(!isContest || all.Count <= MostGoalsWithPicture);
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

    /// <summary>The best time of all who are here; 0 when nobody has one.</summary>
    static int GetHighScore(GameStatCounterType type) =>
        QBGameControllerBase.Game.Players.Select(player => player.GetGameStat(type)).Where(time => time > 0)
            .DefaultIfEmpty().Min();

    /// <summary>There is somebody to compare with, and something to compare.</summary>
    static bool IsContest(GameStatCounterType type)
    {
        var (game, players) = (QBGameControllerBase.Game, QBGameControllerBase.Game.Players);
        return game.TeamManager.TeamCount > 1
            ? game.TeamManager.GetTeamList().Any(team => game.GameStatCounterManager.GetTeamCount(type, team) > 0)
            : players.Count() > 1 && players.Any(player => player.GetGameStat(type) > 0);
    }

    /// <summary>Where there is one way only, and a bar that tells how far it is, the header says it all.</summary>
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

    /// <summary>Of the team that he has chosen: he may still belong to another.</summary>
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
