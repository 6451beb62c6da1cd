namespace Pavuro.Client.Session;

/// <summary>Assembles the chunks of query responses and passes complete ones to the module that handles them.</summary>
sealed class GameDataQueryManager
{
    /// <summary>The key for responses that arrive in one piece.</summary>
    const int WithoutNumber = -1;

    readonly Dictionary<int, GameDataQuery> gameDataQueries = [];
    readonly Dictionary<QueryType, Action<BytePacker, int>> receivers = [];

    public GameDataQueryManager(MessageDispatcher messages)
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

    /// <summary>The response is complete. Its query number may be reused.</summary>
    void OnGameQueryReady(int query)
    {
        if (!gameDataQueries.Remove(query, out var complete))
            throw new KeyNotFoundException($"No data received for query {query}");
        if (receivers.TryGetValue(complete.QueryType, out var receiver))
            receiver(complete.GetBytePacker(), complete.InstigatorActorNumber);
    }
}

/// <summary>The part of a response that has arrived.</summary>
sealed class GameDataQuery(BytePacker data, int instigatorActorNumber, QueryType queryType)
{
    /// <summary>The player who sent the query.</summary>
    public int InstigatorActorNumber { get; } = instigatorActorNumber;

    public QueryType QueryType { get; } = queryType;

    /// <summary>All bytes received so far, from the beginning.</summary>
    public BytePacker GetBytePacker()
    {
        data.Position = 0;
        return data;
    }

    /// <summary>Appends the next chunk.</summary>
    public void AddGameDataQuery(GameDataQuery next)
    {
        data.Position = data.Length;
        data.Write(next.GetBytePacker().ToArray());
    }

    public override string ToString() => $"[GameDataQuery: InstigatorActorNumber={InstigatorActorNumber}, BPLength={data.Length}]";
}

/// <summary>World objects that a player requested and that aren't in the world.</summary>
public sealed class ReceivedItemFromQueryEventArgs(BytePacker pavuroData, int instigatorActorNumber) : EventArgs
{
    /// <summary>A world package.</summary>
    public BytePacker PavuroData { get; } = pavuroData;

    /// <summary>The player who requested them.</summary>
    public int InstigatorActorNumber { get; } = instigatorActorNumber;
}
