/*
 * Edits cube prototypes in an offline world and counts how many chunk meshes a frame builds.
 * Prototype() hooks a new prototype to the shared list of rebuilt chunks. Frame() empties that
 * list, runs one LateUpdate of the inventory and returns the new length, so a test first changes
 * cubes and then compares the numbers of the following frames. Other tests show a prototype as
 * world objects and check that their chunks follow its changes.
 */
using Pavuro.Content;
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Cubes;

/// <summary>When changed chunks get their meshes, and which of them the scene shows.</summary>
public class PrototypeMeshingTest : CubeTest
{
    readonly OfflineCubeWorld world = new();
    readonly List<IntVector> rebuilt = [];

    [Fact]
    public void Meshing_LocalEditsAndRemoteChanges_BuildsEditsFirst()
    {
        var edited = Prototype();
        var remote = Prototype();
        // Cells 0 and 100 lie in different chunks, so the edits leave two chunks waiting, and the
        // remote changes at 0, 32 and 64 add three more.
        edited.AddCube(new(0, 0, 0), new(new CubeCell(1)));
        edited.AddCube(new(100, 0, 0), new(new CubeCell(1)));
        for (int x = 0; x < 3; x++)
            remote.AddCubeNetworkUpdate(new(x * 32, 0, 0), new CubeCell(1), MeshGeneratePriority.Low);

        int[] each = [Frame(), Frame(), Frame(), Frame()];

        // The five chunks leave as 3 + 1 + 1: both edited ones together with a remote one, then
        // one remote chunk a frame, and nothing for the fourth.
        Assert.Equal([3, 1, 1, 0], each);
        Assert.Equal(MeshGeneratePriority.None, remote.MeshGeneratePriority);
    }

    [Fact]
    public void Meshing_SmallAndUnfinishedChanges_ShareFrameByPriority()
    {
        var (first, second, last) = (Prototype(), Prototype(), Prototype());
        first.AddCubeNetworkUpdate(new(0, 0, 0), new CubeCell(1), MeshGeneratePriority.Medium);
        second.AddCubeNetworkUpdate(new(0, 0, 0), new CubeCell(1), MeshGeneratePriority.Medium);
        last.AddCubeNetworkUpdate(new(0, 0, 0), new CubeCell(1), MeshGeneratePriority.Low);
        Assert.Equal(3, Frame());

        first.AddCubeNetworkUpdate(new(0, 0, 0), new CubeCell(2), MeshGeneratePriority.Medium);
        first.AddCubeNetworkUpdate(new(32, 0, 0), new CubeCell(2), MeshGeneratePriority.Low);
        // Three chunks wait again, but two of them belong to one prototype. They need two frames,
        // unlike the three single chunks above.
        last.AddCubeNetworkUpdate(new(0, 0, 0), new CubeCell(2), MeshGeneratePriority.Low);
        Assert.Equal(1, Frame());
        Assert.Equal(2, Frame());
    }

    [Fact]
    public void ChunkMesh_OutOfView_CanBeReleased()
    {
        var cubes = new Dictionary<IntVector, Cube> { [new(1, 2, 3)] = new(new CubeCell(4)),
            [default] = new([0, 115, 119, 19, 4, 104, 100, 0], Cube.CreateMaterialArray(1)) };
        var prototype = new RuntimePrototypeCubeModel(world.Inventory, 7, 0, 2, RuntimePrototypeCubeModel.GetBytePackerFromCubeDict(cubes,
            addCount: true).ToArray());
        Assert.All(cubes, cube => Assert.Equal(cube.Value.ToCell(), prototype[cube.Key]));
        var (chunk, shown) = (prototype.Chunks[default], world.Show(prototype, 1).ChunkInstances.GetChunk(default));
        int triangles = chunk.TriangleCount;

        // The arguments (1, 0) take away the one use of the mesh, and (0, 1) bring it back. The
        // new mesh must have as many triangles as the old one.
        chunk.EvaluateReferenceCount(1, 0, prototype.Scale);
        Assert.False(chunk.HasMesh || shown.Renderer.Enabled);
        chunk.EvaluateReferenceCount(0, 1, prototype.Scale);
        Assert.Same(chunk.GetMeshData().Mesh, shown.Filter.Mesh);
        Assert.Equal(triangles, chunk.TriangleCount);
    }

    [Fact]
    public void PrototypeChunks_AddedOrRemoved_ChangeInAllObjects()
    {
        var prototype = Prototype();
        // Cell 15 is the last of chunk 0 along x and cell 16 the first of chunk 1, so the AddCube
        // below opens a new chunk.
        prototype.AddCube(new(15, 0, 0), new(new CubeCell(1)));
        var (one, two) = (world.Show(prototype, 1), world.Show(prototype, 2));
        var changes = new List<string>();
        two.ChunkInstances.Changed += (_, change) => changes.Add($"{change.Type} {change.ChunkPos.X}");

        prototype.AddCube(new(16, 0, 0), new(new CubeCell(1)));
        Frame();

        var chunk = two.ChunkInstances.GetChunk(new(1, 0, 0));
        Assert.Equal("chunk1.0.0", chunk.SceneObject.Name);
        Assert.Same(one.ChunkInstances.GetChunk(new(1, 0, 0)).Filter.Mesh, chunk.Filter.Mesh);
        Assert.Equal((new(16, 0, 0), System.Numerics.Vector3.One), (chunk.Collider.Center, chunk.Collider.Size));
        // Faces at a chunk's border stay.
        Assert.All(prototype.Chunks.Values, side => Assert.Equal(12, side.TriangleCount));

        prototype.RemoveCube(new(16, 0, 0));
        Loop.Frame(0.01f);
        Assert.True(chunk.SceneObject == null);
        Assert.Equal(["Added 1", "Removed 1"], changes);
        Assert.Equal(1, one.ChunkInstances.Count);
    }

    [Fact]
    public void Prototype_ShownAgainAfterPause_HasMesh()
    {
        var prototype = Prototype();
        prototype.AddCube(new(0, 0, 0), new(new CubeCell(1)));
        // For one frame no object shows the prototype. The next object must get a live mesh, not a
        // destroyed one that the filter still refers to.
        world.Remove(world.Show(prototype, 1));
        Loop.Frame(0.01f);

        var later = world.Show(prototype, 2);

        Assert.False(later.ChunkInstances.GetChunk(default).Filter.Mesh!.IsDestroyed);
        Assert.Equal(12, prototype.Chunks[default].TriangleCount);
    }

    [Fact]
    public void CubeRows_CrossChunkBorders_FillAllCells()
    {
        // The row starts at x -18 and has 40 cells, so it ends at 21. Cell -18 belongs to chunk
        // -1, although -18 / 16 rounded down would be -2.
        byte[] data = CubeDataPacker.WriteRows(new() { [new(-18, 2, 0)] = [(byte)(40 << 2 | 3), 9] });
        var prototype = new RuntimePrototypeCubeModel(world.Inventory, 5, 6, 4, data);

        Assert.Equal(40, prototype.CubeCount);
        Assert.Equal([new(-1, 0, 0), new(0, 0, 0), new(1, 0, 0)], prototype.Chunks.Keys);
        Assert.Equal((default, new CubeCell(9), new CubeCell(9), default),
            (prototype[new(-19, 2, 0)], prototype[new(-18, 2, 0)], prototype[new(21, 2, 0)], prototype[new(22, 2, 0)]));
        Assert.Equal((PrototypeState.Registered, MeshGeneratePriority.None, 0),
            (prototype.PrototypeState, prototype.MeshGeneratePriority, Frame()));
        Assert.True(prototype.CompareGeometry(prototype.CloneGeometry(false)));
    }

    RuntimePrototypeCubeModel Prototype()
    {
        var prototype = new RuntimePrototypeCubeModel(world.Inventory);
        prototype.OnChunkRebuilt += rebuilt.Add;
        return prototype;
    }

    int Frame()
    {
        rebuilt.Clear();
        world.Inventory.LateUpdate();
        return rebuilt.Count;
    }
}
