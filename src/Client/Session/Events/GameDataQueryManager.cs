namespace Pavuro.Client.Session;

/// <summary>
/// Puts the pieces together in which the server answers queries, and hands what is complete to the area that waits for it.
/// </summary>
sealed class GameDataQueryManager
{
    /// <summary>For answers that come in one piece.</summary>
    const int WithoutNumber = -1;

    readonly Dictionary<int, GameDataQuery> gameDataQueries = [];
    readonly Dictionary<QueryType, Action<BytePacker, int>> receivers = [];

    public GameDataQueryManager(ServerMessages messages)
    {
        messages.On<GameBatch>(OnGetGameBatch);
        messages.On<PendingByteDataBatch>(OnGetGameBatch);
        messages.On<GameQueryReady>(ready => OnGameQueryReady(ready.Query));
    }

    public void On(QueryType type, Action<BytePacker, int> receiver) => receivers.Add(type, receiver);

    void OnGetGameBatch(IQueryBatch batch)
    {
        var piece = new GameDataQuery(new(batch.Data), batch.Instigator, batch.Type);
        int query = batch.Query ?? WithoutNumber;
        if (!gameDataQueries.TryAdd(query, piece))
            gameDataQueries[query].AddGameDataQuery(piece);
        if (batch.MoreFollow != true)
            OnGameQueryReady(query);
    }

    /// <summary>The query has all its pieces. Its number may come again.</summary>
    void OnGameQueryReady(int query)
    {
        if (!gameDataQueries.Remove(query, out var complete))
            throw new KeyNotFoundException($"Nothing has come for query {query}");
        if (receivers.TryGetValue(complete.QueryType, out var receiver))
            receiver(complete.GetBytePacker(), complete.InstigatorActorNumber);
    }
}

/// <summary>What has come so far of an answer.</summary>
sealed class GameDataQuery(BytePacker data, int instigatorActorNumber, QueryType queryType)
{
    /// <summary>Who asked.</summary>
    public int InstigatorActorNumber { get; } = instigatorActorNumber;

    public QueryType QueryType { get; } = queryType;

    /// <summary>All bytes so far, from their beginning.</summary>
    public BytePacker GetBytePacker()
    {
        data.Position = 0;
        return data;
    }

    /// <summary>Appends the next piece.</summary>
    public void AddGameDataQuery(GameDataQuery next)
    {
        data.Position = data.Length;
        data.Write(next.GetBytePacker().ToArray());
    }

    public override string ToString() => $"[GameDataQuery: InstigatorActorNumber={InstigatorActorNumber}, BPLength={data.Length}]";
}

/// <summary>World objects that somebody asked for and that don't stand in the world.</summary>
public sealed class ReceivedItemFromQueryEventArgs(BytePacker pavuroData, int instigatorActorNumber) : EventArgs
{
    /// <summary>A world package.</summary>
    public BytePacker PavuroData { get; } = pavuroData;

    /// <summary>Who asked.</summary>
    public int InstigatorActorNumber { get; } = instigatorActorNumber;
}
