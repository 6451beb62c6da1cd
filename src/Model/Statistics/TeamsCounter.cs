/*
 * Keeps one statistic for several teams, with each team's total and player scores held in a
 * TeamCounter. Increment, Update and UpdateTeam go through CounterOf, which creates a missing
 * team's counter, while lookups add nothing and give 0, false or -1 for an unknown team. Write and
 * the stream constructor mirror each other, so their field order must change together.
 */
namespace Pavuro.Model;

/// <summary>One statistic of all teams.</summary>
public sealed class TeamsCounter
{
    /// <summary>The team's number, its total and the number of players.</summary>
    const int MinTeamSize = 9;

    /// <summary>
    /// Insertion order survives copying and Write, and HighScores keeps it between teams with equal
    /// totals.
    /// </summary>
    readonly OrderedDictionary<QBTeam, TeamCounter> teamCounters = [];

    public TeamsCounter() { }

    /// <summary>An independent copy.</summary>
    public TeamsCounter(TeamsCounter other)
    {
        foreach (var (team, counter) in other.teamCounters)
        {
            var copy = new TeamCounter { TeamCount = counter.TeamCount };
            // The total is copied separately: a team with total 5 and players at 2 and 1 must stay
            // at 5, but passing true here would leave it at 1.
            foreach (var (actorNr, count) in counter.ActorCounters)
                copy.Update(actorNr, count, includeTeamScore: false);
            teamCounters.Add(team, copy);
        }
    }

    public TeamsCounter(BytePacker stream)
    {
        // Arguments are evaluated from left to right, so the team byte is read before its counter.
        // A team that occurs twice makes Add throw.
        for (int rest = stream.ReadCount(MinTeamSize); rest > 0; rest--)
            teamCounters.Add((QBTeam)stream.ReadByte(), new(stream));
    }

    public IReadOnlyDictionary<QBTeam, TeamCounter> TeamCounters => teamCounters;

    public int GetTeamCount(QBTeam team) => teamCounters.GetValueOrDefault(team)?.TeamCount ?? 0;

    public int GetActorCount(QBTeam team, int actorNr) => teamCounters.GetValueOrDefault(team)?.GetActorCount(actorNr) ?? 0;

    public bool ContainsTeamWithActor(QBTeam team, int actorNr) => teamCounters.GetValueOrDefault(team)?.ContainsActor(actorNr) == true;

    /// <summary>The player of a team with the best score; -1 if nobody has one.</summary>
    /// <param name="score">The player's score; 0 if nobody has one.</param>
    /// <param name="excluded">A player to ignore.</param>
    public int GetActorWithBestScore(out int score, QBTeam team, GameStatCounterType type, int excluded)
    {
        (int best, score) = (-1, 0);
        if (!teamCounters.TryGetValue(team, out var counter))
            return best;
        // Scores of 0 or less are skipped, so a player who only has an entry is not returned.
        foreach (var (actorNr, count) in counter.ActorCounters)
            if (actorNr != excluded && count > 0 && GameStatCounterManager.IsNewScoreBetter(count, score, type))
                (best, score) = (actorNr, count);
        return best;
    }

    public int Increment(QBTeam team, int actorNr, int value, bool includeTeamScore) =>
        CounterOf(team).Increment(actorNr, value, includeTeamScore);

    public int Update(QBTeam team, int actorNr, int value, bool includeTeamScore) =>
        CounterOf(team).Update(actorNr, value, includeTeamScore);

    public void UpdateTeam(QBTeam team, int value) => CounterOf(team).TeamCount = value;

    public void RemoveTeam(QBTeam team) => teamCounters.Remove(team);

    public void RemoveStatsFromActor(int actorNr)
    {
        // Team totals keep the points of the removed player, and a counter without players stays
        // in the dictionary.
        foreach (var counter in teamCounters.Values)
            counter.RemoveStatsFromActor(actorNr);
    }

    public void Write(BytePacker stream)
    {
        stream.Write(teamCounters.Count);
        foreach (var (team, counter) in teamCounters)
        {
            stream.Write((byte)team);
            counter.Write(stream);
        }
    }

    public override string ToString() => string.Concat(teamCounters.Select(team => $"\nTeam: {team.Key}. TeamCounter: {team.Value}\n"));

    TeamCounter CounterOf(QBTeam team)
    {
        if (!teamCounters.TryGetValue(team, out var counter))
            teamCounters.Add(team, counter = new());
        return counter;
    }
}
