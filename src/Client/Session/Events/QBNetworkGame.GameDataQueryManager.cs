using System.Text;

namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    /// <summary>The content of an item, for a look at it.</summary>
    public event EventHandler<ReceivedItemFromQueryEventArgs>? ReceivedItemFromQuery;

    /// <summary>The bodies that roles can have.</summary>
    public event EventHandler<ReceivedItemFromQueryEventArgs>? ReceivedAvatarBodiesFromQuery;

    /// <summary>The catalogue of accessories, as the server sent it.</summary>
    public event Action<string>? ReceivedAccessoryData;

    void RegisterQueryEvents()
    {
        var queries = new GameDataQueryManager(this);
        eventHandling.On(QBEventCodes.GetGameBatch, queries.OnGetGameBatch);
        eventHandling.On(QBEventCodes.PendingByteDataBatch, queries.OnGetGameBatch);
        eventHandling.On(QBEventCodes.GameQueryReady, data => queries.OnGameQueryReady(data.Get<int>(Param.Query)));
    }

    /// <summary>Puts the pieces together in which the server answers queries, and hands what is complete to whoever waits for it.</summary>
    public sealed class GameDataQueryManager(QBNetworkGame networkGame)
    {
        /// <summary>For answers that come in one piece.</summary>
        const int withoutNumber = -1;

        readonly Dictionary<int, GameDataQuery> gameDataQueries = [];

        public void OnGetGameBatch(ParameterTable data)
        {
            if (!data.ContainsKey(Param.Payload))
            {
                Log.Error("!eventData.Contains((byte)QBParameterKeys.Data");
                return;
            }
            var batch = new GameDataQuery(new(data.Get<byte[]>(Param.Payload)), data.Get<int>(Param.Actor), data.Get<QueryType>(Param.QueryType));
            int query = data.GetOr(Param.Query, withoutNumber);
            if (!gameDataQueries.TryAdd(query, batch))
                gameDataQueries[query].AddGameDataQuery(batch);
            if (!data.GetOr(Param.MoreBatches, false))
                OnGameQueryReady(query);
        }

        /// <summary>The query has all its pieces. Its number may come again.</summary>
        public void OnGameQueryReady(int query)
        {
            if (!gameDataQueries.Remove(query, out var complete))
                throw new KeyNotFoundException($"Nothing has come for query {query}");
            Deliver(complete);
        }

        void Deliver(GameDataQuery query)
        {
            var data = query.GetBytePacker();
            switch (query.QueryType)
            {
                case QueryType.Item:
                    networkGame.ReceivedItemFromQuery?.Invoke(this, new(data, query.InstigatorActorNumber));
                    break;
                case QueryType.AddToGameWorld:
                    networkGame.World.AddGameQueryDataToGameWorld(data, query.InstigatorActorNumber);
                    break;
                case QueryType.Bodies:
                    networkGame.ReceivedAvatarBodiesFromQuery?.Invoke(this, new(data, query.InstigatorActorNumber));
                    break;
                case QueryType.AccessoryUserData:
                    networkGame.ReceivedAccessoryData?.Invoke(Encoding.UTF8.GetString(data.ToArray()));
                    break;
            }
        }

        public sealed class GameDataQuery(BytePacker data, int instigatorActorNumber, QueryType queryType)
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
    }
}
