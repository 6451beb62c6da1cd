/*
 * Plays a server and several clients in one process, where messages wait until a client calls
 * Deliver, so that a test decides their order. A client takes a prototype with Edit, changes its
 * cubes and sends the changes with HandleDelta. If other objects share the prototype, the edited
 * object first needs one of its own, and its changes wait for the server's response. At the end
 * the tests compare the cubes of the clients with those of the server.
 */
using Pavuro.Content;
using Pavuro.Cubes;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Cubes;

/// <summary>Edits that are on their way between players.</summary>
public class SharedPrototypeTest : CubeTest
{
    /// <summary>
    /// The first four corners repeat the last four in reverse order, so the eight corners fall on
    /// four points.
    /// </summary>
    static readonly byte[] flat = [0, 100, 104, 4, 4, 104, 100, 0];

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Cubes_EditsAndMessagesInAnyOrder_EndEqualForEverybody(int seed)
    {
        var cubes = new RandomCubes(seed);
        // Cells, shapes and actions come from one random sequence, so a seed repeats the whole
        // run.
        var random = cubes.Random;
        var server = new CubeServer();
        // Cell chooses among 8 * 4 * 8 = 256 cells, few enough that 3000 steps hit the same ones
        // again and again. All three objects start with the same prototype.
        server.AddPrototype(1, Enumerable.Range(0, 60).Select(i => (Cell(random), Legal(cubes))), 10, 11, 12);
        var builder = server.Join();
        var watcher = server.Join();
        for (int i = 0; i < 3000; i++)
        {
            int worldObject = random.Next(10, 13);
            var cell = Cell(random);
            switch (random.Next(12))
            {
                case < 4:
                    builder.Edit(worldObject).AddCube(cell, new(Legal(cubes)));
                    break;
                case < 6:
                    builder.Edit(worldObject).RemoveCube(cell);
                    break;
                case 6:
                    builder.Edit(worldObject).SetMaterial(cell, (Face)random.Next(6), (byte)random.Next(60));
                    break;
                case 7:
                    builder.Edit(worldObject).ReplaceCube(cell, (byte)random.Next(60));
                    break;
                // Edit already runs in the condition, so it also happens when the cell turns out
                // to be empty. In that case the step does nothing else.
                case 8 when builder.Edit(worldObject) is var prototype && prototype.GetCube(cell) is { } cube:
                    // A drag that ends in an invalid shape.
                    prototype.CornersChanged(cell, new(Legal(cubes)));
                    prototype.CornersChangedDone(cell, random.Next(3) == 0 ? new(flat, cube.FaceMaterials) : new(Legal(cubes)));
                    break;
                case 9:
                    builder.FindCubeModel(worldObject)!.PrototypeCubeModel.HandleDelta();
                    break;
                // One step in 120 gets here, about 25 in a run, and the same holds for the next
                // case. Between them, unsent edits and undelivered messages pile up.
                case 10 when random.Next(10) == 0:
                    builder.Deliver();
                    break;
                case 11 when random.Next(10) == 0:
                    builder.Inventory.LateUpdate();
                    watcher.Deliver();
                    watcher.Inventory.LateUpdate();
                    break;
            }
        }
        // A prototype that still waits for its id can't send its edits in the first round. They
        // follow in a later one, after Deliver has brought the response.
        for (int round = 0; round < 3; round++)
        {
            foreach (int worldObject in (int[])[10, 11, 12])
                builder.FindCubeModel(worldObject)!.PrototypeCubeModel.HandleDelta();
            builder.Deliver();
        }
        watcher.Deliver();
        // This client gets the cubes by joining, not by following the changes, so it checks what
        // the server hands to newcomers.
        var late = server.Join();

        foreach (int worldObject in (int[])[10, 11, 12])
        {
            var expected = server.CubesOf(worldObject);
            // Without this, cubes that got lost everywhere would count as equal.
            Assert.NotEmpty(expected);
            Assert.Equal(expected, builder.CubesOf(worldObject));
            Assert.Equal(expected, watcher.CubesOf(worldObject));
            Assert.Equal(expected, late.CubesOf(worldObject));
        }
        // All objects were edited, so none shares its prototype any more.
        Assert.All(builder.Inventory.RuntimePrototypes.Values, prototype => Assert.Equal(1, prototype.InstancesCount));
        Assert.DoesNotContain(Problems, problem => !problem.StartsWith("IsCollapsed  cube") && !problem.StartsWith("Illegal cube"));
    }

    [Fact]
    public void Edits_SharedPrototype_WaitForResponseAndLeaveTogether()
    {
        var server = Shared(out var builder);
        var prototype = builder.Edit(10);
        prototype.AddCube(new(1, 0, 0), new(new CubeCell(1)));
        prototype.AddCube(new(2, 0, 0), new(new CubeCell(1)));
        prototype.HandleDelta();

        Assert.Equal(PrototypeState.Pending, prototype.PrototypeState);
        Assert.Single(builder.CubesOf(11));
        builder.Deliver();
        // The first Deliver brings the response, but the server has no change yet. The second one
        // brings both cubes in a single message, which makes 1 + 2 = 3 cubes.
        Assert.Equal(0, server.MessageCount);
        builder.Deliver();
        Assert.Equal(1, server.MessageCount);
        Assert.Equal(3, server.CubesOf(10).Count);

        // The prototype's id is known now, so each change is one message.
        prototype.RemoveCube(new(1, 0, 0));
        prototype.ReplaceCube(new(2, 0, 0), 4);
        prototype.HandleDelta();
        builder.Deliver();
        Assert.Equal(3, server.MessageCount);
    }

    [Fact]
    public void SharedPrototype_TwoBuildersSplitItAtOnce_BothEditWhatTheySee()
    {
        var server = Shared(out var builder);
        var other = server.Join();
        // The server receives this request first, so it leaves the shared prototype to the object that the other builder wants to separate.
        other.Edit(11);
        builder.Edit(10);
        builder.Edit(11).AddCube(new(5, 0, 0), new(new CubeCell(1)));
        for (int round = 0; round < 3; round++)
        {
            // The added cube waits until object 11 has a prototype that the builder may change, so
            // sending is tried in each round.
            builder.FindCubeModel(11)!.PrototypeCubeModel.HandleDelta();
            other.Deliver();
            builder.Deliver();
        }
        other.Deliver();

        // Object 10 keeps its one cube, and object 11 has that cube and the added one, no matter
        // whose request came first.
        foreach (var client in (CubeServer.Client[])[builder, other])
            Assert.Equal((1, 2), (client.CubesOf(10).Count, client.CubesOf(11).Count));
        Assert.Equal((1, 2), (server.CubesOf(10).Count, server.CubesOf(11).Count));
        Assert.Empty(Problems);
    }

    [Fact]
    public void PrototypeCopy_RejectedByServer_RestoresPreviousCubes()
    {
        var server = Shared(out var builder);
        server.RefusesUnique = true;
        var copy = builder.Edit(10);
        copy.AddCube(new(40, 0, 0), new(new CubeCell(1)));
        // Builds the mesh of the copy before the server refuses it, so that there is one to
        // destroy. It is fetched now because the model drops the copy in Deliver.
        builder.Inventory.LateUpdate();
        var mesh = copy.Chunks.Values.First().GetMeshData().Mesh;
        builder.Deliver();

        var model = builder.FindCubeModel(10)!;
        Assert.Equal(1, model.PrototypeCubeModel.PrototypeId);
        Assert.Equal(2, model.PrototypeCubeModel.InstancesCount);
        // The cube at x 40 was in a second chunk, which has to disappear with the copy.
        Assert.Equal(1, model.ChunkInstances.Count);
        Assert.True(mesh.IsDestroyed);
    }

    [Fact]
    public void UnsentEdit_UndoneAfterRemoteChange_ShowsRemoteCubes()
    {
        Shared(out var builder);
        IntVector removed = new(0, 0, 0), added = new(1, 0, 0);
        var prototype = builder.FindCubeModel(10)!.PrototypeCubeModel;
        prototype.RemoveCube(removed);
        prototype.AddCube(added, new(new CubeCell(1)));
        foreach (var cell in (IntVector[])[removed, added])
            prototype.UpdatePrototype(new(new CubeDelta(CubeAction.Added, cell, new CubeCell(6)).ToBytes()));
        // Undoing must not bring back the state before the own edits: the removed cell would get
        // material 1 and the added one would be empty. Both have to show the remote material 6.
        prototype.UndoUnsent();
        Assert.Equal([new(removed, new(6)), new(added, new(6))], builder.CubesOf(10).OrderBy(cube => cube.Key.X));
    }

    [Fact]
    public void SharedPrototype_ObjectDeletedBeforeResponse_IsReleased()
    {
        Shared(out var builder);
        builder.Edit(10);
        builder.Remove((OfflineCubeModel)builder.FindCubeModel(10)!);
        // The response now concerns an object that is gone. The copy made for it must go too,
        // which leaves the shared prototype alone in the inventory.
        builder.Deliver();

        Assert.Single(builder.Inventory.RuntimePrototypes);
        Assert.Empty(Problems);
    }

    [Fact]
    public void Cubes_WithInvalidCorners_AreIgnored()
    {
        var server = Shared(out var builder);
        var prototype = builder.FindCubeModel(10)!.PrototypeCubeModel;
        var impossible = new CubeDelta(CubeAction.Added, new(5, 0, 0),
            new([125, 120, 124, 24, 4, 104, 100, 0], Cube.CreateMaterialArray(1)));
        var unknown = new CubeDelta(CubeAction.CornersChanged, new(6, 0, 0));
        var good = new CubeDelta(CubeAction.FaceChanged, new(7, 0, 0), new CubeCell(3));
        // The good change comes last, so it arrives only if the reader skips exactly the bytes of
        // the two ignored ones.
        prototype.UpdatePrototype(new([.. impossible.ToBytes(), .. unknown.ToBytes(), .. good.ToBytes()]));

        Assert.Equal([new(0, 0, 0), new(7, 0, 0)], builder.CubesOf(10).Keys);
        // Changes from the server must not be queued as own edits, or they would be sent back.
        Assert.Equal(0, prototype.DeltaCubes.Count);
    }

    /// <summary>
    /// The action comes first, then three coordinates of two bytes each, high byte first: 00 01, FF
    /// FE and 01 2C are 1, -2 and 300. A deletion ends there. Corners follow only if one was moved,
    /// and six materials instead of one only if they differ.
    /// </summary>
    [Theory]
    [InlineData("00 00 01 FF FE 01 2C", CubeAction.Deleted, 1, -2, 300, false, false)]
    [InlineData("02 00 00 00 00 00 00 07 05", CubeAction.Added, 0, 0, 0, false, false)]
    [InlineData("03 00 00 00 00 00 00 05 09 05 05 05 05 05", CubeAction.FaceChanged, 0, 0, 0, false, true)]
    [InlineData("04 00 00 00 00 00 00 06 0F 78 7C 18 04 68 64 00 05", CubeAction.CornersChangedDone, 0, 0, 0, true, false)]
    public void CubeChange_WrittenToMessage_UsesShortestFormat(string bytes, CubeAction action, int x, int y, int z, bool cut, bool painted)
    {
        byte[] corners = CubeBase.IdentityByteCorners, materials = Cube.CreateMaterialArray(5);
        if (cut)
            corners[0] = 15;
        if (painted)
            materials[0] = 9;
        var delta = new CubeDelta(action, new(x, y, z), action == CubeAction.Deleted ? default : new(corners, materials));

        byte[] written = delta.ToBytes();

        Assert.Equal(Convert.FromHexString(bytes.Replace(" ", "")), written);
        Assert.Equal(delta, CubeDelta.Read(new(written)));
    }

    /// <summary>Two objects that share a prototype with one cube.</summary>
    static CubeServer Shared(out CubeServer.Client builder)
    {
        var server = new CubeServer();
        server.AddPrototype(1, [(new(0, 0, 0), new CubeCell(1))], 10, 11);
        builder = server.Join();
        return server;
    }

    // Near the corner of four chunks.
    static IntVector Cell(Random random) => new(random.Next(12, 20), random.Next(-2, 2), random.Next(-20, -12));

    /// <summary>
    /// Draws until a shape is valid. Next(40) leaves the corners of 60 percent of the cubes alone,
    /// so this takes few attempts.
    /// </summary>
    static CubeCell Legal(RandomCubes cubes)
    {
        while (true)
        {
            var cube = cubes.Next(40);
            var corners = new Cube(cube).Corners;
            if (Cube.IsLegal(corners) && !Cube.IsCollapsed(corners))
                return cube;
        }
    }
}
