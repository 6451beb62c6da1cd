namespace Pavuro.Model;

/// <summary>How one statistic stands at a moment. The server's own counters are not in it.</summary>
public sealed class HighScores
{
    // Loops instead of queries: a round ends in the middle of a picture, and what a query needs would be compiled in it.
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

    /// <summary>The highest first, also where a low one is better; unless they were asked for the other way round.</summary>
    public List<ScoreTeamEntry> GenerateTeamScores() => [.. teams];

    /// <summary>In the same order, everybody once: who has counts in several teams has their sum.</summary>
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

    /// <summary>Who has the same count stays in the order in which they were counted.</summary>
    static void Sort<T>(List<T> entries, Func<T, int> counterOf, bool byAscending)
    {
        int way = byAscending ? -1 : 1;
        for (int next = 1; next < entries.Count; next++)
        {
            var entry = entries[next];
            int place = next;
            for (; place > 0 && way * counterOf(entries[place - 1]) < way * counterOf(entry); place--)
                entries[place] = entries[place - 1];
            entries[place] = entry;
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
