using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;

namespace Pavuro.Client.GameModes;

/// <summary>How a round was won: taken at that moment, for the scores are gone right after.</summary>
public sealed class RoundResult
{
    /// <summary>Seconds for which everybody sees who did it, and where, before the poster comes.</summary>
    const float DeedSeconds = 1.1f;

    /// <summary>Side by side there is room for so many.</summary>
    const int MostContestants = 4;

    readonly float deedSeconds;

    public RoundResult(WinningCondition condition)
    {
        var played = condition;
        if (condition is TimeLimit time)
        {
            // Who leads in what the world is played for. Times to the flag are from other rounds: one of this would have ended it.
            played = WinningConditionControl.All.FirstOrDefault(
                static other => other is not FlagReached && HasScores(other.HighScores, other.IsTeamMode));
            time.CounterType = played?.GameStatCounterType ?? GameStatCounterType.None;
        }
        else
        {
            deedSeconds = DeedSeconds + (IsOwnDeed(condition) ? condition.Afterglow / 1000f : 0);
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
        // Not all that counts for a player counts for his team.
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

    /// <summary>Those of the winners who are still here, the best last.</summary>
    public List<QBPlayer> Players { get; }

    /// <summary>With how much they have won.</summary>
    public int Score { get; private set; }

    /// <summary>What the player at this machine had.</summary>
    public string OwnScoreText { get; }

    /// <summary>For how many ms the player at this machine has searched until all was found; 0 unless he has won by that.</summary>
    public int SearchTime { get; }

    public bool HasWinner => Teams.Count + Actors.Count > 0;

    /// <summary>Where nobody has won alone: who took part, the best first.</summary>
    public List<Contestant> Contestants { get; } = [];

    /// <summary>Seconds until the poster comes. The end of the time is no deed to look at.</summary>
    public float PosterDelay => Contestants.Count == 0 ? deedSeconds : 0;

    /// <summary>They ran against time.</summary>
    public bool IsTimed => Counts is GameStatCounterType.Flag or GameStatCounterType.TimeAttackFlag;

    public string ScoreText => Write(Score);

    /// <summary>Who has won, as players read it.</summary>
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

    /// <summary>The player at this machine has done it, and is still alive.</summary>
    static bool IsOwnDeed(WinningCondition condition) => condition.Forfilled
        && condition.InstigatorCounterTypeChangedEvent.ActorNumber == QBGameControllerBase.LocalPlayer.ActorNr
        && QBGameControllerBase.SpawnRoleDataMediatorLocal.SpawnRoleModeTypeWrapper.IsInMode(SpawnRoleModeType.Playing);

    string Write(int score) => Counts == GameStatCounterType.None ? ""
        : !IsTimed ? $"{score}" : score > 0 ? WinningConditionControl.MakeIntoScoreText(score, Counts) : "–";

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

    List<Contestant> FindContestants()
    {
        var players = QBGameControllerBase.Game.Players;
        if (IsTeamMode)
            return [.. TeamScores.OrderByDescending(team => MeritOf(team.Score)).Take(MostContestants).Select(team =>
                new Contestant(team.RepresentedName, team.Team, Write(team.Score), Teams.Contains(team.Team),
                    [.. players.Where(player => player.Team == team.Team).OrderBy(MeritOf)]))];
        // Of many who have as much, each sees himself.
        var best = players.OrderByDescending(MeritOf).ThenByDescending(player => player == QBGameControllerBase.LocalPlayer);
        return [.. best.Take(MostContestants).Select(player => new Contestant(
            player.Name, QBTeam.None, Write(HasWinner ? player.GetGameStat(Counts) : 0),
            Actors.Contains(player.ActorNr), [player]))];
    }

    int MeritOf(QBPlayer player) => MeritOf(player.GetGameStat(Counts));

    /// <summary>More for who was better. The shortest time is best, but none at all is worst.</summary>
    int MeritOf(int score) => !IsTimed ? score : score > 0 ? -score : int.MinValue;
}

/// <summary>A team, or a player where everybody plays for himself.</summary>
/// <param name="Score">As players read it.</param>
/// <param name="IsBest">Nobody had more.</param>
/// <param name="Players">The best last.</param>
public sealed record Contestant(string Name, QBTeam Team, string Score, bool IsBest, List<QBPlayer> Players);
