namespace Pavuro.Model;

/// <summary>How one statistic stands at a moment. The server's own counters are not in it.</summary>
public sealed class HighScores
{
    readonly (QBTeam Team, int Total, ScoreActorEntry[] Actors)[] teams;

    internal HighScores(GameStatCounterType type, TeamsCounter? counters, bool presentAsTeamScore, WinningConditionPresentStyle style)
    {
        (GameStatCounterType, PresentAsTeamScore, WinningConditionPresentStyle) = (type, presentAsTeamScore, style);
        teams = counters == null ? [] :
        [
            .. from team in counters.TeamCounters
            where team.Key != QBTeam.Server
            let actors = team.Value.ActorCounters.Select(actor => new ScoreActorEntry(actor.Key, actor.Value)).OrderByDescending(entry => entry.Counter)
            select (team.Key, team.Value.TeamCount, actors.ToArray()),
        ];
    }

    public GameStatCounterType GameStatCounterType { get; }

    public bool PresentAsTeamScore { get; }

    public WinningConditionPresentStyle WinningConditionPresentStyle { get; }

    /// <summary>The highest first, also where a low one is better.</summary>
    public List<ScoreTeamEntry> GenerateTeamScores() =>
        [.. teams.Select(team => new ScoreTeamEntry(team.Team, team.Total)).OrderByDescending(entry => entry.Counter)];

    /// <summary>The highest first, everybody once: who has counts in several teams has their sum.</summary>
    public List<ScoreActorEntry> GenerateActorScores() =>
    [
        .. teams.SelectMany(team => team.Actors).GroupBy(entry => entry.ActorNumber)
            .Select(entries => new ScoreActorEntry(entries.Key, entries.Sum(entry => entry.Counter))).OrderByDescending(entry => entry.Counter),
    ];
}

/// <summary>How a result is shown.</summary>
public enum WinningConditionPresentStyle : byte
{
    NoWinner = 0,
    OneWinner = 1,
    MultipleWinners = 2,
}

public readonly record struct ScoreActorEntry(int ActorNumber, int Counter);

public readonly record struct ScoreTeamEntry(QBTeam Team, int Counter);
