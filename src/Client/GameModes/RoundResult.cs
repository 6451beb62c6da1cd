using Pavuro.Client.Roles;
using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>The result of a round. Copies the scores, because they are cleared immediately afterwards.</summary>
public sealed class RoundResult
{
    /// <summary>Seconds for which players see the winner in the world before the poster appears.</summary>
    const float DeedSeconds = 1.1f;

    /// <summary>Limited by the space side by side.</summary>
    const int MaxContestants = 4;

    readonly float deedSeconds;

    public RoundResult(WinningCondition condition)
    {
        var played = condition;
        if (condition is TimeLimit time)
        {
            // Uses the world's main score. Times to the flag are from earlier rounds, because reaching it would have ended this one.
            played = WinningConditionControl.All.FirstOrDefault(
                static other => other is not FlagReached && HasScores(other.HighScores, other.IsTeamMode));
            time.CounterType = played?.GameStatCounterType ?? GameStatCounterType.None;
        }
        else
        {
            deedSeconds = DeedSeconds + (IsOwnDeed(condition) ? condition.CelebrationDelay / 1000f : 0);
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
        Players = QBGameControllerBase.Game.Players
            .Where(player => IsTeamMode ? Teams.Contains(player.Team) : Actors.Contains(player.ActorNr)).OrderBy(MeritOf).ToList();
        // Some scores count for players but not for their teams.
        if (Score == 0)
            Score = Players.Select(player => player.GetGameStat(Counts)).DefaultIfEmpty().Max();
        OwnScoreText = Write(QBGameControllerBase.LocalPlayer.GetGameStat(Counts));
        if (condition is AllCollectiblesCollected && Players.Contains(QBGameControllerBase.LocalPlayer))
            SearchTime = WinningConditionControl.GetRunTime(Type);
        if (!HasWinner)
            Counts = (WinningConditionControl.All.FirstOrDefault(static other => other.Limit > 0)
                ?? WinningConditionControl.PrioritizedCondition)?.GameStatCounterType ?? GameStatCounterType.None;
        if (!HasWinner || Teams.Count + Actors.Count > 1)
            Contestants = FindContestants();
    }

    /// <summary>The condition that decides the round.</summary>
    public WinningConditionType Type { get; }

    /// <summary>The score that decides the round.</summary>
    public GameStatCounterType Counts { get; }

    public bool IsTeamMode { get; }

    /// <summary>The final score of each team, the best first.</summary>
    public List<TeamData> TeamScores { get; } = [];

    /// <summary>The winning teams: several on a tie, and none in games without teams.</summary>
    public List<QBTeam> Teams { get; } = [];

    /// <summary>The actor numbers of the winners, in games without teams.</summary>
    public List<int> Actors { get; } = [];

    /// <summary>The winners who are still in the session, the best last.</summary>
    public List<QBPlayer> Players { get; }

    /// <summary>The winners' score.</summary>
    public int Score { get; private set; }

    /// <summary>The local player's score.</summary>
    public string OwnScoreText { get; }

    /// <summary>How many ms the local player needed to find everything; 0 if they haven't won that way.</summary>
    public int SearchTime { get; }

    public bool HasWinner => Teams.Count + Actors.Count > 0;

    /// <summary>If nobody has won alone, all participants, the best first.</summary>
    public List<Contestant> Contestants { get; } = [];

    /// <summary>Seconds until the poster appears. 0 if the time is over, because then there is no winner to show in the world.</summary>
    public float PosterDelay => Contestants.Count == 0 ? deedSeconds : 0;

    /// <summary>Whether the score is a time.</summary>
    public bool IsTimed => Counts is GameStatCounterType.Flag or GameStatCounterType.TimeAttackFlag;

    public string ScoreText => Write(Score);

    /// <summary>The text that announces the winner.</summary>
    public string WinnerText
    {
        get
        {
            if (!HasWinner)
                return TM._("Time's Up!");
            var names = IsTeamMode ? Teams.ConvertAll(QBGameControllerBase.Game.TeamManager.GetTeamName)
                : Players.ConvertAll(player => player.Name);
            return names switch
            {
                [] => "",
                [var name] => IsTeamMode ? TM._("Winner: ") + name : name,
                [var first, var second] => TM.GetTextWithValues("It's a tie between {0} and {1}!", first, second),
                _ => TM._("It's a tie!"),
            };
        }
    }

    /// <summary>Whether the local player decided the round and is still alive.</summary>
    static bool IsOwnDeed(WinningCondition condition) => condition.Forfilled
        && condition.InstigatorCounterTypeChangedEvent.ActorNumber == QBGameControllerBase.LocalPlayer.ActorNr
        && QBGameControllerBase.LocalPlayer.IsAlive;

    string Write(int score) => Counts == GameStatCounterType.None ? ""
        : !IsTimed ? $"{score}" : score > 0 ? WinningConditionControl.MakeIntoScoreText(score, Counts) : "–";

    /// <summary>A team's score includes players who have left.</summary>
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

    List<Contestant> FindContestants()
    {
        var players = QBGameControllerBase.Game.Players;
        if (IsTeamMode)
            return [.. TeamScores.OrderByDescending(team => MeritOf(team.Score)).Take(MaxContestants).Select(team =>
                new Contestant(team.RepresentedName, team.Team, Write(team.Score), Teams.Contains(team.Team),
                    [.. players.Where(player => player.Team == team.Team).OrderBy(MeritOf)]))];
        // If many players are tied, the local player is always included.
        var best = players.OrderByDescending(MeritOf).ThenByDescending(player => player == QBGameControllerBase.LocalPlayer);
        return [.. best.Take(MaxContestants).Select(player => new Contestant(
            player.Name, QBTeam.None, Write(HasWinner ? player.GetGameStat(Counts) : 0),
            Actors.Contains(player.ActorNr), [player]))];
    }

    int MeritOf(QBPlayer player) => MeritOf(player.GetGameStat(Counts));

    /// <summary>Higher for better scores. The shortest time is the best, but no time is the worst.</summary>
    int MeritOf(int score) => !IsTimed ? score : score > 0 ? -score : int.MinValue;
}

/// <summary>A team, or a player in games without teams.</summary>
/// <param name="Score">As shown to players.</param>
/// <param name="IsBest">Whether nobody had a better score.</param>
/// <param name="Players">The best player is last.</param>
public sealed record Contestant(string Name, QBTeam Team, string Score, bool IsBest, List<QBPlayer> Players);
