/*
 * Plays against a real server in the same process and compares what client and server hold after
 * world edits and cube changes. RunningGame drives both sides: a test sends requests from the
 * client, runs frames until their effect arrives, and then asks the server's room for its version.
 * Describe turns either side into text, so one string comparison covers the whole world. The
 * server's log is collected as well, because a rejected request can leave both sides equal and
 * would otherwise go unnoticed.
 */
using System.Collections.Concurrent;
using System.Numerics;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;
using Pavuro.Model;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Session;

public sealed class SharedWorldTest : IDisposable
{
    readonly ConcurrentQueue<string> serverLog = new();
    readonly RunningGame run;

    public SharedWorldTest() => run = new(options => options.Log = serverLog.Enqueue);

    public void Dispose() => run.Dispose();

    [Fact]
    public void World_EditedByBuilder_IsSameOnClientAndServer()
    {
        run.Join("One", QBGameMode.Edit);
        var world = QBGameControllerBase.WOCM;
        var ask = QBGameControllerBase.OperationRequests;
        int root = world.RootGroup.Id, actor = QBGameControllerBase.LocalPlayer.ActorNr;
        AssertSame();

        // Two cube models in a rotated group, and a copy of the group at the top level.
        int group = Create(BuiltInItem.Group, new(10, 20, 30), Quaternion.CreateFromYawPitchRoll(1, 0.5f, 0.2f));
        int first = Create(BuiltInItem.CubeModel, new(1, 2, 3), Quaternion.Identity),
            second = Create(BuiltInItem.CubeModel, new(4, 5, 6), Quaternion.Identity);
        // The children are passed in the reverse order of their ids, so the order of the list and
        // that of the ids differ.
        ask.TransferWorldObjectsToGroup(group, [second, first]);
        run.Until(() => world.GetWorldObject(first).GroupId == group);
        ask.CloneWorldObjectTreeWithPosition(group, new(7, 8, 9), Quaternion.Identity, localOwner: false, preview: false, toRootGroup: true,
            temporary: false);
        // Relies on ids being given out in sequence: the models are first and first + 1, the
        // cloned group is first + 2, and so first + 3 is a cube model inside the clone.
        int copy = first + 3;
        run.Until(() => world.Contains(copy));
        AssertSame();

        // Adds a cube to a copy, which then gets its own model, and to the original, whose model is then shared by one object less.
        foreach (int id in new[] { copy, first })
        {
            var model = world.GetWorldObjectClient<QBCubeModelBase>(id)!;
            model.AddCube(new(0, 1, 0), new Cube(new CubeCell(5)));
            model.HandleDelta();
            model.AddCube(new(0, 2, 0), new Cube(new CubeCell(6)));
            // The second cube is added while the model may still be waiting for its own prototype,
            // with a Pid of -1. It is handed over only after the Pid has arrived, so this also
            // covers edits made during the wait.
            run.Until(() => model.Pid != -1);
            model.HandleDelta();
        }
        ask.UpdateWorldObjectDataPartial(first, "AvatarSettings\\OxygenSupply", 2.5f);
        ask.UpdateWorldObjectDataPartial(first, new() { { "Blue", "Door" } });
        ask.RemoveWorldObjectDataPartial(first, "AvatarSettings\\OxygenSupply");
        ask.LockHierarchy(group, true);
        // The new owner shows that the lock has come back from the server. Comparing earlier could
        // catch the two sides in different states.
        run.Until(() => world.GetWorldObject(group).OwnerActorNr == actor);
        AssertSame();

        ask.LockHierarchy(group, false);
        ask.TransferOwnership(second, actor);
        run.Until(() => world.GetWorldObject(second).OwnerActorNr == actor);
        ask.TransferOwnership(second, 0, world.GetWorldObjectClient(second)!.Transform);
        run.Until(() => world.GetWorldObject(second).OwnerActorNr == 0);
        ask.UnregisterWorldObject(copy);
        run.Until(() => !world.Contains(copy));
        AssertSame();

        // If the server refused an edit and the client took it back, the comparisons above would
        // still succeed, so the log has to be checked too.
        Assert.DoesNotContain(serverLog, line => line.Contains("rejected") || line.Contains("is invalid") || line.Contains("failed"));
        Assert.Empty(run.TakeErrors());

        int Create(BuiltInItem kind, Vector3 position, Quaternion rotation)
        {
            // The new object is found by comparing ids before and after. Single throws if more
            // than one has appeared, so each call has to finish before the next request that
            // creates something.
            var known = world.WorldObjects.Keys.ToHashSet();
            ask.RequestBuiltInItem(kind, root, new(1, 21, 0), position, rotation, Vector3.One, false, true);
            run.Until(() => world.Count > known.Count);
            return world.WorldObjects.Keys.Single(id => !known.Contains(id));
        }

        void AssertSame()
        {
            // All earlier requests have been handled by then.
            run.Frames(30);
            // The server's objects are turned into text inside the room, so they aren't read here
            // while the room goes on changing them.
            Assert.Equal(run.AskServer(stored => Describe(stored.Objects, stored)), Describe(world.WorldObjects.Values, null));
        }
    }

    [Fact]
    public void Terrain_ChangedByPlayer_IsSentToLaterPlayers()
    {
        IntVector kept = new(1, 60, 3), removed = new(2, 60, 3);
        run.Join();
        // The round continues while at least one player is present.
        using var other = SimulatedClient.Join(run.Server, "Three");
        int self = QBGameControllerBase.LocalPlayer.WoId;
        // The server has to know that the player holds a cube gun, or it takes the cubes back, as
        // Cube_BuiltWithoutCubeGun_Disappears shows.
        run.AskServer(stored => SimulatedClient.Arm(stored, self, AvatarItemType.CubeGun));
        var terrain = FineTerrain();
        terrain.AddCube(kept, new Cube(new CubeCell(5)));
        terrain.AddCube(removed, new Cube(new CubeCell(5)));
        terrain.HandleDelta();
        // Removed only after the first HandleDelta, since adding and removing within one delta
        // could cancel out before anything is sent.
        terrain.RemoveCube(removed);
        terrain.HandleDelta();
        run.Leave();

        run.Join("Two");
        Assert.Equal((true, false), (FineTerrain().ContainsCube(kept), FineTerrain().ContainsCube(removed)));
        // The kept cube reaches the second player although the terrain's prototype on the server
        // still has 0 cubes, so building in play mode doesn't change the stored model.
        Assert.Equal(0, run.AskServer(stored => stored.PrototypeOf(stored.Find(FineTerrain().Id)!)!.CubeCount));
        Assert.Empty(run.TakeErrors());

        static QBCubeModelBase FineTerrain() => QBGameControllerBase.WOCM.GetSingletonWorldObject<QBCubeModelFineGrainedTerrain>()!;
    }

    /// <summary>Another player was faster to take the cube gun, but this client doesn't know it yet.</summary>
    [Fact]
    public void Cube_BuiltWithoutCubeGun_Disappears()
    {
        run.Join();
        var terrain = QBGameControllerBase.WOCM.GetSingletonWorldObject<QBCubeModelFineGrainedTerrain>()!;
        terrain.AddCube(new(1, 60, 3), new Cube(new CubeCell(5)));
        terrain.HandleDelta();
        Assert.Equal(1, terrain.CubeCount);
        // The cube is shown at once, before the server has judged it. Settle waits for the answer
        // to a later request, by which time the refusal has arrived.
        run.Settle();
        Assert.Equal(0, terrain.CubeCount);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Omits the positions of body parts, which follow the bones.</summary>
    static string Describe(IEnumerable<QBWorldObject> objects, Server.World? server)
    {
        // The two sides can list their objects in different orders, so both are sorted by id.
        var parts = objects.OrderBy(part => part.Id).ToArray();
        var bodies = parts.Where(part => Blueprints.KindOf(part.Data) == BlueprintType.Body).Select(part => part.Id).ToHashSet();
        // Two decimals hide small differences between floats: 1.001 and 1 both become 1.00.
        return string.Join('\n', parts.Select(part => $"{part.WorldObjectType} {part.Id} in {part.GroupId} of {part.OwnerActorNr} "
            + (bodies.Contains(part.GroupId) ? "" : $"at {part.Position:F2} {part.Rotation:F2} {part.Scale:F2}, ")
            + $"{CubesOf(part, server)} cubes {HashtableFunctions.PrettyString(part.Data!)}"));
    }

    /// <summary>
    /// The client counts the cubes of the object itself, the server those of the object's
    /// prototype. Objects without cubes count as 0 on both sides.
    /// </summary>
    static int CubesOf(QBWorldObject part, Server.World? server) =>
        server is null ? (part as QBCubeModelBase)?.CubeCount ?? 0 : server.PrototypeOf(part)?.CubeCount ?? 0;
}
