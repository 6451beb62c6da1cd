namespace Pavuro.Model;

/// <summary>A snapshot of one statistic, without the server's internal counters.</summary>
public sealed class HighScores
{
    // Uses loops instead of queries, because rounds end during a frame, and queries would have to be compiled in it.
    readonly List<ScoreTeamEntry> teams = [];
    readonly List<ScoreActorEntry> actors = [];

    internal HighScores(GameStatCounterType type, TeamsCounter? counters, bool presentAsTeamScore,
        WinningConditionPresentStyle style, bool byAscending)
    {
        (GameStatCounterType, PresentAsTeamScore, WinningConditionPresentStyle) = (type, presentAsTeamScore, style);
        if (counters is null)
            return;
        foreach (var (team, counter) in counters.TeamCounters)
        {
            if (team == QBTeam.Server)
                continue;
            teams.Add(new(team, counter.TeamCount));
            foreach (var (number, count) in counter.ActorCounters)
                Count(number, count);
        }
        Sort(teams, static entry => entry.Counter, byAscending);
        Sort(actors, static entry => entry.Counter, byAscending);
    }

    public GameStatCounterType GameStatCounterType { get; }

    public bool PresentAsTeamScore { get; }

    public WinningConditionPresentStyle WinningConditionPresentStyle { get; }

    /// <summary>Sorted from highest to lowest, even if lower is better, unless requested otherwise.</summary>
    public List<ScoreTeamEntry> GenerateTeamScores() => [.. teams];

    /// <summary>In the same order. Each player is listed once, with the sum of their scores in all teams.</summary>
    public List<ScoreActorEntry> GenerateActorScores() => [.. actors];

    void Count(int actorNumber, int count)
    {
        for (int i = 0; i < actors.Count; i++)
        {
            if (actors[i].ActorNumber != actorNumber)
                continue;
            actors[i] = new(actorNumber, actors[i].Counter + count);
            return;
        }
        actors.Add(new(actorNumber, count));
    }

    /// <summary>Entries with equal scores keep their order.</summary>
    static void Sort<T>(List<T> entries, Func<T, int> counterOf, bool byAscending)
    {
        int direction = byAscending ? -1 : 1;
        for (int next = 1; next < entries.Count; next++)
        {
            var entry = entries[next];
            int index = next;
            for (; index > 0 && direction * counterOf(entries[index - 1]) < direction * counterOf(entry); index--)
                entries[index] = entries[index - 1];
            entries[index] = entry;
        }
    }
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
