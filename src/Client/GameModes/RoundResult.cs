using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>How a round was won: taken at that moment, for the scores are gone right after.</summary>
public sealed class RoundResult
{
    public RoundResult(WinningCondition condition)
    {
        var played = condition;
        if (condition is TimeLimit time)
        {
            // Who leads in what the world is played for. Times to the flag come last: they are from rounds before this one.
            played = WinningConditionControl.All.OrderBy(other => other is FlagReached)
                .FirstOrDefault(static other => HasScores(other.HighScores, other.IsTeamMode));
            time.CounterType = played?.GameStatCounterType ?? GameStatCounterType.None;
        }
        var scores = condition.HighScores;
        Type = WinningConditionControl.TypeOf(played);
        Counts = scores.GameStatCounterType;
        IsTeamMode = condition.IsTeamMode;
        if (IsTeamMode)
        {
            TeamScores = [.. QBGameControllerBase.Game.TeamManager.GetTeamDatas(Counts).OrderByDescending(team => team.Score)];
            Teams = FindBest(scores.GenerateTeamScores(), entry => entry.Counter).ConvertAll(entry => entry.Team);
        }
        else
        {
            Actors = FindBest(scores.GenerateActorScores(), entry => entry.Counter).ConvertAll(entry => entry.ActorNumber);
        }
        Players = QBGameControllerBase.Game.QBPlayerContainer.Values
            .Where(player => IsTeamMode ? Teams.Contains(player.Team) : Actors.Contains(player.ActorNr)).ToList();
        // Not all that counts for a player counts for his team.
        if (Score == 0)
            Score = Players.Select(player => player.GetGameStat(Counts)).DefaultIfEmpty().Max();
    }

    /// <summary>What the round was played for.</summary>
    public WinningConditionType Type { get; }

    /// <summary>What was counted for it.</summary>
    public GameStatCounterType Counts { get; }

    public bool IsTeamMode { get; }

    /// <summary>What each team had at the end, the best first.</summary>
    public List<TeamData> TeamScores { get; } = [];

    /// <summary>Several when it is a tie. There are none where everybody plays for himself.</summary>
    public List<QBTeam> Teams { get; } = [];

    /// <summary>The winners' numbers, where everybody plays for himself.</summary>
    public List<int> Actors { get; } = [];

    /// <summary>Those of the winners who are still here.</summary>
    public List<QBPlayer> Players { get; }

    /// <summary>With how much they have won.</summary>
    public int Score { get; private set; }

    public bool HasWinner => Teams.Count + Actors.Count > 0;

    /// <summary>They ran against time.</summary>
    public bool IsTimed => Counts is GameStatCounterType.Flag or GameStatCounterType.TimeAttackFlag;

    public string ScoreText => IsTimed ? QBRoundCube.MakeTimeIntoText(Score) : $"{Score}";

    /// <summary>Who has won, as players read it.</summary>
    public string WinnerText
    {
        get
        {
            if (!HasWinner)
                return TM._("Time's Up!");
            var names = IsTeamMode ? Teams.ConvertAll(QBGameControllerBase.Game.TeamManager.GetTeamName)
                : Players.ConvertAll(player => player.UserProfileData.UserName);
            return names switch
            {
                [] => "",
                [var name] => TM.GetTextWithValues("{0} wins!", name),
                [var first, var second] => TM.GetTextWithValues("It's a tie between {0} and {1}!", first, second),
                _ => TM._("It's a tie!"),
            };
        }
    }

    /// <summary>What somebody did for his team stays when he has left.</summary>
    static bool HasScores(HighScores scores, bool isTeamMode) => scores.GenerateActorScores().Exists(static entry => entry.Counter > 0)
        || isTeamMode && scores.GenerateTeamScores().Exists(static entry => entry.Counter > 0);

    List<T> FindBest<T>(List<T> entries, Func<T, int> scoreOf)
    {
        var best = new List<T>();
        foreach (var entry in entries)
        {
            int score = scoreOf(entry);
            if (best.Count > 0 && score != Score && !GameStatCounterManager.IsNewScoreBetter(score, Score, Counts))
                continue;
            if (score != Score)
                best.Clear();
            best.Add(entry);
            Score = score;
        }
        return best;
    }
}
