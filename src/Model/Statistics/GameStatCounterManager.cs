namespace Pavuro.Model;

/// <summary>The scores of players and teams in this round, as counted by the server.</summary>
public sealed class GameStatCounterManager
{
    /// <summary>Reaching the flag ends the round, so this resets all other statistics. The best time is stored for the session.</summary>
    const GameStatCounterType SessionPersistentStat = GameStatCounterType.Flag;

    /// <summary>
    /// In these statistics, the team's score is the time of its best player. When that player leaves, it is the time of the next best.
    /// </summary>
    static readonly GameStatCounterType[] statsToRemoveOnActorLeave = [GameStatCounterType.Flag, GameStatCounterType.TimeAttackFlag];

    readonly OrderedDictionary<GameStatCounterType, TeamsCounter> persistentStats = [], statTypeCounters = [];
    readonly HashSet<QBTeam> activeTeams = [];

    public event EventHandler<OnCounterTypeChangedArgs>? OnCounterTypeChanged;

    /// <summary>Raised when a player reaches the flag, before the statistics of the round are cleared.</summary>
    public event Action? OnClearing;

    public IReadOnlySet<QBTeam> ActiveTeams => activeTeams;

    public static bool IsNewScoreBetter(int newScore, int oldScore, GameStatCounterType type) => type switch
    {
        GameStatCounterType.Kill or GameStatCounterType.Collectible or GameStatCounterType.OculusKill => newScore > oldScore,
        GameStatCounterType.Flag or GameStatCounterType.TimeAttackFlag =>
            oldScore < 0 || newScore >= 1 && (newScore < oldScore || oldScore == 0),
        _ => false,
    };

    public int GetTeamCount(GameStatCounterType type, QBTeam team) => statTypeCounters.GetValueOrDefault(type)?.GetTeamCount(team) ?? 0;

    public int GetActorCount(GameStatCounterType type, QBTeam team, int actorNr) =>
        statTypeCounters.GetValueOrDefault(type)?.GetActorCount(team, actorNr) ?? 0;

    public bool ContainsStatTypeForActor(GameStatCounterType type, QBTeam team, int actorNr) =>
        statTypeCounters.GetValueOrDefault(type)?.ContainsTeamWithActor(team, actorNr) == true;

    /// <param name="byAscending">Whether to sort from lowest to highest.</param>
    public HighScores GetHighScores(GameStatCounterType type, bool presentAsTeamScore, WinningConditionPresentStyle style,
        bool byAscending = false) =>
        new(type, statTypeCounters.GetValueOrDefault(type), presentAsTeamScore, style, byAscending);

    /// <summary>Applies a change from the server.</summary>
    public void Apply(GameStatUpdated change)
    {
        var (actor, team, type, value, other, countsForTeam, isIncrement) = change;
        if (isIncrement)
            Increment(type, team, actor, value, other, countsForTeam);
        else
            Update(type, actor, team, value, other, countsForTeam);
    }

    /// <param name="otherID">The other player involved.</param>
    public void Increment(GameStatCounterType type, QBTeam team, int actorNr, int value, int otherID, bool includeTeamScore)
    {
        Validate(team, actorNr);
        int count = CounterOf(statTypeCounters, type).Increment(team, actorNr, value, includeTeamScore);
        OnCounterTypeChanged?.Invoke(this, new(count, type, actorNr, team, otherID));
        UpdateBest(type, team, actorNr, count, includeTeamScore);
    }

    /// <inheritdoc cref="Increment"/>
    public void Update(GameStatCounterType type, int actorNr, QBTeam team, int value, int otherID, bool includeTeamScore)
    {
        Validate(team, actorNr);
        if (type == SessionPersistentStat)
        {
            OnClearing?.Invoke();
            ClearStats();
        }
        UpdateBest(type, team, actorNr, value, includeTeamScore);
        CounterOf(statTypeCounters, type).Update(team, actorNr, value, includeTeamScore);
        OnCounterTypeChanged?.Invoke(this, new(value, type, actorNr, team, otherID));
    }

    /// <summary>Loads the scores of a round that is already running.</summary>
    public void SetStats(byte[] statistics)
    {
        var stream = new BytePacker(statistics);
        for (int rest = stream.ReadInt32(); rest > 0; rest--)
            ReadStat(stream);
    }

    /// <summary>The scores of this round, for <see cref="SetStats"/>.</summary>
    public byte[] ToByteArray()
    {
        var stream = new BytePacker();
        stream.Write(statTypeCounters.Count);
        foreach (var (type, counter) in statTypeCounters)
            WriteStat(stream, type, counter);
        return stream.ToArray();
    }

    /// <summary>One statistic, for <see cref="SetStat"/>. Null if it has no scores.</summary>
    public byte[]? ToByteArrayStatType(GameStatCounterType type)
    {
        if (!statTypeCounters.TryGetValue(type, out var counter))
            return null;
        var stream = new BytePacker();
        WriteStat(stream, type, counter);
        return stream.ToArray();
    }

    /// <summary>Loads one statistic.</summary>
    public void SetStat(byte[] statistic) => ReadStat(new(statistic));

    /// <summary>Restores the score of a player who has rejoined.</summary>
    public void Recall(GameStatCounterType type, QBTeam team, int actorNr, int count)
    {
        Recall(statTypeCounters);
        if (type == SessionPersistentStat)
            Recall(persistentStats);

        void Recall(OrderedDictionary<GameStatCounterType, TeamsCounter> counters)
        {
            var counter = CounterOf(counters, type);
            counter.Update(team, actorNr, count, includeTeamScore: IsNewScoreBetter(count, counter.GetTeamCount(team), type));
        }
    }

    /// <summary>Starts a new round, with the best scores of the session.</summary>
    public void Clear()
    {
        ClearStats();
        foreach (var (type, best) in persistentStats)
            statTypeCounters.Add(type, new(best));
    }

    /// <summary>Removes all scores of this round.</summary>
    public void ClearStats() => statTypeCounters.Clear();

    /// <summary>Removes a player. Their contributions to the team's score remain.</summary>
    public void RemoveStatsFromActor(int actorNr)
    {
        foreach (var counter in statTypeCounters.Values.Concat(persistentStats.Values))
            counter.RemoveStatsFromActor(actorNr);
    }

    /// <summary>Removes the leaving player's times from the team's score.</summary>
    public void RemoveTeamScoreOnActorLeave(int actorNr, QBTeam team)
    {
        foreach (var type in statsToRemoveOnActorLeave)
        {
            int score = GetTeamCount(type, team);
            if (score <= 0 || score != GetActorCount(type, team, actorNr))
                continue;
            statTypeCounters[type].GetActorWithBestScore(out int best, team, type, actorNr);
            foreach (var counters in (ReadOnlySpan<OrderedDictionary<GameStatCounterType, TeamsCounter>>)[statTypeCounters,
                persistentStats])
            {
                if (best < 1)
                    counters.GetValueOrDefault(type)?.RemoveTeam(team);
                else
                    counters.GetValueOrDefault(type)?.UpdateTeam(team, best);
            }
        }
    }

    public void OnTeamAdded(object? sender, TeamEventArgs added)
    {
        if (!activeTeams.Add(added.Team))
            throw new InvalidOperationException("Team already added");
    }

    public void OnTeamRemoved(object? sender, TeamEventArgs removed)
    {
        if (!activeTeams.Remove(removed.Team))
            throw new InvalidOperationException("Team does not exists");
    }

    static void Validate(QBTeam team, int actorNr)
    {
        if (team == QBTeam.Server && actorNr != 0)
            throw new ArgumentException("Team.Server is reserved by server. Actor number must be 0.");
    }

    static TeamsCounter CounterOf(OrderedDictionary<GameStatCounterType, TeamsCounter> counters, GameStatCounterType type)
    {
        if (!counters.TryGetValue(type, out var counter))
            counters.Add(type, counter = new());
        return counter;
    }

    void UpdateBest(GameStatCounterType type, QBTeam team, int actorNr, int value, bool includeTeamScore)
    {
        if (type != SessionPersistentStat)
            return;
        var best = CounterOf(persistentStats, type);
        if (IsNewScoreBetter(value, best.GetActorCount(team, actorNr), type))
            best.Update(team, actorNr, value, includeTeamScore);
    }

    static void WriteStat(BytePacker stream, GameStatCounterType type, TeamsCounter counter)
    {
        stream.Write((byte)type);
        counter.Write(stream);
    }

    void ReadStat(BytePacker stream)
    {
        var type = (GameStatCounterType)stream.ReadByte();
        var counter = new TeamsCounter(stream);
        statTypeCounters[type] = counter;
        if (type == SessionPersistentStat)
            persistentStats[type] = counter;
    }
}

/// <summary>A player's score has changed.</summary>
/// <param name="Count">The new score.</param>
/// <param name="OtherID">The other player involved, such as the victim; -1 for nobody.</param>
public readonly record struct OnCounterTypeChangedArgs(int Count, GameStatCounterType CounterType, int ActorNumber,
    QBTeam Team, int OtherID = -1)
{
    public override string ToString() =>
        $"CounterType: {CounterType}. Value: {Count}. ActorNumber: {ActorNumber}. Team: {Team}. OtherID: {OtherID}.";
}
