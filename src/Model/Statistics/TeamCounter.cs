namespace Pavuro.Model;

/// <summary>
/// One statistic of one team. The team's total is stored separately, because not all actions of its players count for it.
/// </summary>
public sealed class TeamCounter
{
    /// <summary>A player's actor number and score.</summary>
    const int ActorSize = 8;

    readonly OrderedDictionary<int, int> actorCounters = [];

    public TeamCounter() { }

    public TeamCounter(BytePacker stream)
    {
        TeamCount = stream.ReadInt32();
        for (int rest = stream.ReadCount(ActorSize); rest > 0; rest--)
            actorCounters.Add(stream.ReadInt32(), stream.ReadInt32());
    }

    public int TeamCount { get; set; }

    /// <summary>The score of each player, by actor number.</summary>
    public IReadOnlyDictionary<int, int> ActorCounters => actorCounters;

    public bool ContainsActor(int actorNr) => actorCounters.ContainsKey(actorNr);

    public int GetActorCount(int actorNr) => actorCounters.GetValueOrDefault(actorNr);

    /// <summary>Adds to a player's score and returns the sum.</summary>
    public int Increment(int actorNr, int value, bool includeTeamScore)
    {
        if (includeTeamScore)
            TeamCount += value;
        return actorCounters[actorNr] = GetActorCount(actorNr) + value;
    }

    /// <summary>Sets a player's score, and optionally the team's.</summary>
    public int Update(int actorNr, int value, bool includeTeamScore)
    {
        if (includeTeamScore)
            TeamCount = value;
        return actorCounters[actorNr] = value;
    }

    public void RemoveStatsFromActor(int actorNr) => actorCounters.Remove(actorNr);

    public void Write(BytePacker stream)
    {
        stream.Write(TeamCount);
        stream.Write(actorCounters.Count);
        foreach (var (actorNr, count) in actorCounters)
        {
            stream.Write(actorNr);
            stream.Write(count);
        }
    }

    public override string ToString() =>
        $"Team count: {TeamCount}.\n{string.Concat(actorCounters.Select(actor => $"Actor number: {actor.Key}. Count: {actor.Value}\n"))}";
}
