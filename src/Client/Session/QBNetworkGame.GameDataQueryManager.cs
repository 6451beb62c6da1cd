namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    /// <summary>Puts together what the server sends in several pieces. So far only a query itself; telling queries apart is being built here.</summary>
    public sealed partial class GameDataQueryManager
    {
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
