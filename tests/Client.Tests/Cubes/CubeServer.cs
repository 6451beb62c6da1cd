/*
 * Simulates a cube server and the connections of several builders. A client's edits and requests
 * go into its Outgoing queue, Deliver runs them on the server, and the server puts its answers
 * into the Incoming queues of the clients concerned. Prototypes must be added before Join, since a
 * client gets the state of that moment and is not told of later calls to AddPrototype.
 */
using Pavuro.Cubes;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Cubes;

/// <summary>
/// A server of cube models with its clients. Messages wait until they are delivered, in order, so that edits can happen between a request
/// and its response.
/// </summary>
sealed class CubeServer
{
    readonly Dictionary<int, Dictionary<IntVector, byte[]>> prototypes = [];
    /// <summary>
    /// Maps a world object to the id of its prototype; several objects may share one. Sorting makes
    /// Join show objects in ascending order.
    /// </summary>
    readonly SortedDictionary<int, int> shownBy = [];
    readonly List<Client> clients = [];
    /// <summary>
    /// The next id for a copy made by OnUnique. Ids given to AddPrototype should stay below 100, or
    /// a copy could overwrite them.
    /// </summary>
    int nextPrototype = 100;

    public bool RefusesUnique { get; set; }

    /// <summary>
    /// Counts batches of deltas, not the cubes in them or the requests for a unique prototype.
    /// </summary>
    public int MessageCount { get; private set; }

    public void AddPrototype(int id, IEnumerable<(IntVector Cell, CubeCell Cube)> cubes, params int[] objects)
    {
        var rows = prototypes[id] = [];
        foreach (var (cell, cube) in cubes)
            CubeDataPacker.AddCube(cell, Record(cube), rows);
        foreach (int worldObject in objects)
            shownBy[worldObject] = id;
    }

    public Client Join()
    {
        var client = new Client(this);
        foreach (var (id, rows) in prototypes)
            client.Inventory.AddPrototype(new Dictionary<byte, object?>
            {
                [(byte)PrototypeDataParameters.Id] = id, [(byte)PrototypeDataParameters.Scale] = 1f,
                [(byte)PrototypeDataParameters.Data] = CubeDataPacker.WriteRows(rows), [(byte)PrototypeDataParameters.AuthorProfileId] = 7,
            });
        foreach (var (worldObject, id) in shownBy)
            client.Show(client.Inventory.RuntimePrototypes[id], worldObject);
        clients.Add(client);
        return client;
    }

    /// <summary>The cubes of an object on the server.</summary>
    public Dictionary<IntVector, CubeCell> CubesOf(int worldObject) =>
        prototypes[shownBy[worldObject]].ToDictionary(cube => cube.Key, cube => Read(cube.Value));

    void OnDeltas(Client sender, int id, byte[] deltas)
    {
        MessageCount++;
        var stream = new BytePacker(deltas);
        while (stream.Remaining > 0)
        {
            var delta = CubeDelta.Read(stream);
            if (delta.HasCube)
                CubeDataPacker.AddCube(delta.Position, Record(delta.Cube), prototypes[id]);
            else
                CubeDataPacker.RemoveCube(delta.Position, prototypes[id]);
        }
        // The sender gets no echo of its own deltas. The others apply them in their own Deliver.
        foreach (var other in clients)
            if (other != sender)
                other.Incoming.Enqueue(() => other.Inventory.OnUpdatePrototypeEvent(id, deltas));
    }

    void OnUnique(Client sender, int worldObject)
    {
        if (RefusesUnique)
        {
            sender.Incoming.Enqueue(() => sender.Inventory.UnpendRuntimePrototype(worldObject));
            return;
        }
        int id = shownBy[worldObject];
        // With objects 1 and 2 on prototype 5, a request for 1 moves it to a copy, 100. A later
        // request for 2 finds it alone on 5 and keeps that id, but is still answered.
        if (shownBy.Values.Count(shown => shown == id) > 1)
        {
            var shared = prototypes[id];
            id = shownBy[worldObject] = nextPrototype++;
            prototypes[id] = shared.ToDictionary(cube => cube.Key, cube => (byte[])cube.Value.Clone());
        }
        foreach (var client in clients)
            client.Incoming.Enqueue(() => client.Inventory.OnReplaceWoPrototype(worldObject, id));
    }

    static byte[] Record(CubeCell cube)
    {
        var stream = new BytePacker();
        var parts = new Cube(cube);
        CubeDataPacker.WriteCompressedCubeData(stream, parts.ByteCorners, parts.FaceMaterials);
        return stream.ToArray();
    }

    static CubeCell Read(byte[] record)
    {
        var stream = new BytePacker(record);
        // The arguments are evaluated first, so the constructor gets the leading byte and a stream
        // that stands behind it.
        return new CubeBase(stream, stream.ReadByte()).ToCell();
    }

    public sealed class Client(CubeServer server) : EditableCubeWorld
    {
        public readonly Queue<Action> Incoming = new(), Outgoing = new();

        /// <summary>Delivers messages to the server first, then those from it.</summary>
        public void Deliver()
        {
            // A client's own request is answered within the same call, because the server fills
            // Incoming before the second loop starts.
            while (Outgoing.TryDequeue(out var message))
                message();
            while (Incoming.TryDequeue(out var message))
                message();
        }

        public override void SendCubes(int prototypeId, byte[] deltas) =>
            Outgoing.Enqueue(() => server.OnDeltas(this, prototypeId, deltas));

        public override void RequestWoUniquePrototype(int worldObjectId) => Outgoing.Enqueue(() => server.OnUnique(this, worldObjectId));
    }
}
