using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>Players or teams sorted by score. Ties keep their previous order.</summary>
public abstract class ScoreBoardBase : Component
{
    readonly List<int> order = [];
    QBNetworkGame? game;

    /// <summary>Set by the template. Their number limits the size of the board.</summary>
    public List<ScoreData> Rows { get; set; } = [];

    protected GameStatCounterType StatType { get; private set; }

    public void Initialize(GameStatCounterType type)
    {
        StatType = type;
        ReSortScoreBoard();
    }

    /// <summary>The ids of all participants.</summary>
    protected abstract IEnumerable<int> Participants { get; }

    protected abstract int GetScore(int id);

    /// <summary>Breaks ties: lower values come first.</summary>
    protected virtual int GetHandicap(int id) => 0;

    protected abstract void Show(ScoreData row, int id);

    protected void ReSortScoreBoard()
    {
        int[] present = [.. Participants];
        order.RemoveAll(id => !present.Contains(id));
        order.AddRange(present.Except(order).ToArray());
        int[] best = [.. order.OrderBy(id => KeyOf(GetScore(id))).ThenBy(GetHandicap)];
        order.Clear();
        order.AddRange(best);
        for (int i = 0; i < Rows.Count; i++)
        {
            Rows[i].Object.SetActive(i < best.Length);
            if (i >= best.Length)
                continue;
            Rows[i].PlacementText.Value = $"{i + 1}";
            Rows[i].ScoreText.Value = WinningConditionControl.MakeIntoScoreText(GetScore(best[i]), StatType);
            Show(Rows[i], best[i]);
        }
    }

    protected override void OnEnable()
    {
        game = QBGameControllerBase.Game;
        game.GameStatCounterManager.OnCounterTypeChanged += OnStatsChange;
        game.QBPlayerContainer.OnPlayerListChanged += ReSortScoreBoard;
        ReSortScoreBoard();
    }

    protected override void OnDisable()
    {
        if (game is null)
            return;
        game.GameStatCounterManager.OnCounterTypeChanged -= OnStatsChange;
        game.QBPlayerContainer.OnPlayerListChanged -= ReSortScoreBoard;
    }

    /// <summary>Sort key: lower values come first. Participants without a time come last.</summary>
    int KeyOf(int score) => StatType is GameStatCounterType.Flag or GameStatCounterType.TimeAttackFlag ? score > 0
        ? score
        : int.MaxValue : -score;

    void OnStatsChange(object? sender, OnCounterTypeChangedArgs change)
    {
        if (change.CounterType == StatType)
            ReSortScoreBoard();
    }
}

/// <summary>Players, in games without teams.</summary>
public sealed class ScoreBoardSingleBase : ScoreBoardBase
{
    protected override IEnumerable<int> Participants => Players.Values.Select(static player => player.ActorNr);

    static QBPlayerContainer Players => QBGameControllerBase.Game.QBPlayerContainer;

    protected override int GetScore(int id) => Players[id].GetGameStat(StatType);

    protected override void Show(ScoreData row, int id) => row.ShowPlayer(Players[id]);
}

/// <summary>Teams. On a tie, teams without players come last.</summary>
public sealed class ScoreBoardTeamBase : ScoreBoardBase
{
    protected override IEnumerable<int> Participants => Teams.GetTeamList().Select(static team => (int)team);

    static QBTeamManager Teams => QBGameControllerBase.Game.TeamManager;

    protected override int GetScore(int id) => QBGameControllerBase.Game.GameStatCounterManager.GetTeamCount(StatType, (QBTeam)id);

    protected override int GetHandicap(int id) => Teams.GetNoOfPlayersInTeam((QBTeam)id) > 0 ? 0 : 1;

    protected override void Show(ScoreData row, int id) => row.ShowTeam((QBTeam)id);
}

/// <summary>Creates a board for players or teams, depending on the world.</summary>
public sealed class ScoreBoardController : Component
{
    /// <summary>Has a <see cref="ScoreBoardSingleBase"/> component.</summary>
    public required SceneObject SingleTemplate { get; set; }

    /// <summary>Has a <see cref="ScoreBoardTeamBase"/> component.</summary>
    public required SceneObject TeamTemplate { get; set; }

    /// <summary>Creates the board as a child of this object.</summary>
    public ScoreBoardBase GetInstantiatedScoreboard() =>
        (QBGameControllerBase.Game.TeamManager.TeamCount > 1 ? TeamTemplate : SingleTemplate)!.Copy(Object).Get<ScoreBoardBase>()!;
}
