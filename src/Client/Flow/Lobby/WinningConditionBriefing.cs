using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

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

    // The template names these.

    public Text? Header { get; set; }

    /// <summary>By what else the round can be won.</summary>
    public Text? OtherGoals { get; set; }

    /// <summary>A picture for each game.</summary>
    public ScoreIcons? Images { get; set; }

    /// <summary>For games that take an amount of something.</summary>
    public SceneObject? Progress { get; set; }

    public ProgressBar? ScoreProgressBar { get; set; }

    public Text? ScoreText { get; set; }

    /// <summary>For games against time.</summary>
    public SceneObject? BestTime { get; set; }

    public Text? FlagScoreText { get; set; }

    public SceneObject? RoundTime { get; set; }

    public ProgressBar? RoundTimeProgressBar { get; set; }

    public Text? RoundTimeText { get; set; }

    public ScoreBoardController? ScoreBoardController { get; set; }

    public LocalPlayerScore? LocalPlayerScore { get; set; }

    public PlayButton? PlayButton { get; set; }

    public override LobbyFlowMenuType MenuType => LobbyFlowMenuType.Briefing;

    protected override void OnCreate() => PlayButton!.OnPlayButtonPressed += OnPlayPressed;

    protected override void Start()
    {
        base.Start();
        if (WinningConditionControl.PrioritizedCondition is not { } played)
        {
            Log.Warning("There is nothing to win any more.");
            return;
        }
        var type = played.GameStatCounterType;
        Header!.Value = TM._(headers[WinningConditionControl.TypeOf(played)]);
        OtherGoals!.Value = string.Join('\n', WinningConditionControl.All.Skip(1).Select(other => TM._(headers[WinningConditionControl.TypeOf(other)])));
        OtherGoals.Object.SetActive(OtherGoals.Value.Length > 0);
        Images!.Show(type);
        int score = WinningConditionControl.GetScore(type);
        Progress!.SetActive(played.Limit > 0);
        BestTime!.SetActive(played.Limit == 0);
        ScoreText!.Value = $"{score}/{played.Limit}";
        ScoreProgressBar!.Progress = played.Limit > 0 ? (float)score / played.Limit : 0;
        FlagScoreText!.Value = WinningConditionControl.MakeIntoScoreText(GetHighScore(type), type);
        ScoreBoardController!.GetInstantiatedScoreboard().Initialize(type);
        LocalPlayerScore!.Activate();
    }

    protected override void Update()
    {
        var round = QBGameControllerBase.WOCM?.GetSingletonWorldObject<QBRoundCube>();
        RoundTime!.SetActive(round is not null);
        if (round is null)
            return;
        int left = round.GetTimeLeft();
        RoundTimeProgressBar!.Progress = (float)left / round.DurationInMilliseconds;
        RoundTimeText!.Value = QBRoundCube.MakeTimeIntoText(left);
    }

    /// <summary>The best time of all who are here; 0 when nobody has one.</summary>
    static int GetHighScore(GameStatCounterType type) =>
        QBGameControllerBase.Game.QBPlayerContainer.Values.Select(player => player.GetGameStat(type)).Where(time => time > 0).DefaultIfEmpty().Min();

    void OnPlayPressed()
    {
        if (NextMenuType == LobbyFlowMenuType.None)
            PlayButton!.Play();
        else
            GoToNextMenu();
    }
}
