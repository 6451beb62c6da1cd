/*
 * Lets a test edit cubes as a player on a real server, through a SimulatedClient. The constructor
 * joins and copies the models of the world into the Inventory; local edits go out through the two
 * overridden request methods, and Listen applies what the server sends back. Call Settle after
 * editing, so that pending changes are sent and the server's answers are in before models are
 * compared.
 */
using Pavuro.Model;
using Pavuro.Network;
using Pavuro.Server;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Cubes;

/// <summary>A builder on a real server who only receives the cube models of the world.</summary>
sealed class CubeBuilder : EditableCubeWorld, IDisposable
{
    readonly SimulatedClient client;
    /// <summary>
    /// The client's lists are read by index and not emptied, so these mark the first entries that
    /// Listen hasn't handled yet.
    /// </summary>
    int eventsHeard, responsesHeard;

    public CubeBuilder(GameServer server, string name)
    {
        client = SimulatedClient.Join(server, name, QBGameMode.Edit);
        GameMode = QBGameMode.Edit;
        LocalActorNr = client.Actor;
        // The prototypes must be in the Inventory before the loop below looks them up by their
        // number.
        AddModels(client.World);
        foreach (var (id, worldObject) in client.World.WorldObjects)
            if (worldObject.WorldObjectType == WorldObjectType.CubeModel)
                Show(Inventory.RuntimePrototypes[(int)worldObject.Data!["protoTypeID"]!], id);
    }

    /// <summary>
    /// Applies events in the order of arrival, since a later one may concern a prototype that an
    /// earlier one brought. Events with other codes are skipped.
    /// </summary>
    public void Listen()
    {
        client.Peer.Service();
        for (; eventsHeard < client.Events.Count; eventsHeard++)
        {
            var message = new MessageBody(client.Events[eventsHeard].Parameters);
            switch (client.Events[eventsHeard].Code)
            {
                case QBEventCodes.UpdatePrototype:
                    var change = message.Read<PrototypeUpdated>();
                    Inventory.OnUpdatePrototypeEvent(change.Prototype, change.Deltas);
                    break;
                case QBEventCodes.WoUniquePrototype:
                    var own = message.Read<PrototypeMadeUnique>();
                    Inventory.OnReplaceWoPrototype(own.Object, own.Prototype);
                    break;
                case QBEventCodes.PendingByteDataBatch:
                    AddModels(PavuroDataPackage.Read(new BytePacker(message.Read<PendingByteDataBatch>().Data), true));
                    break;
                case QBEventCodes.UnregisterPrototype:
                    Inventory.RemovePrototype(message.Read<PrototypeUnregistered>().Prototype);
                    break;
            }
        }
        // A request that the server refused fails the test here instead of causing differing
        // models later.
        for (; responsesHeard < client.Responses.Count; responsesHeard++)
            Assert.Equal(0, client.Responses[responsesHeard].ReturnCode);
        Inventory.LateUpdate();
    }

    /// <summary>Sends everything, and receives all messages that the server has sent until then.</summary>
    public void Settle(IEnumerable<int> worldObjects)
    {
        // An object without a cube model makes this throw, so pass only those of models that are
        // shown.
        foreach (int worldObject in worldObjects)
            FindCubeModel(worldObject)!.PrototypeCubeModel.HandleDelta();
        // Responses arrive in order, this one last.
        int before = client.Responses.Count;
        // The count is taken before sending, so that an answer to an earlier Settle can't end the
        // wait too soon.
        client.Send(new UpdateGold());
        client.Until(() => client.Responses.Skip(before).Any(answer => answer.Code == QBOperationCodes.UpdateGold));
        Listen();
    }

    public override void SendCubes(int prototypeId, byte[] deltas) => client.Send(new UpdatePrototype(prototypeId, deltas));

    public override void RequestWoUniquePrototype(int worldObjectId) => client.Send(new RequestWoUniquePrototype(null, worldObjectId));

    public void Dispose() => client.Dispose();

    void AddModels(PavuroDataPackage package)
    {
        // Packs each prototype into the parameters that AddPrototype reads, with its cubes written
        // as rows.
        foreach (var prototype in package.Prototypes.Values)
            Inventory.AddPrototype(new Dictionary<byte, object?>
            {
                [(byte)PrototypeDataParameters.Id] = prototype.ID, [(byte)PrototypeDataParameters.Scale] = prototype.Scale,
                [(byte)PrototypeDataParameters.Data] = CubeDataPacker.WriteRows(prototype.Cubes),
                [(byte)PrototypeDataParameters.AuthorProfileId] = 0,
            });
    }
}
