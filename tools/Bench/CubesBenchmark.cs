/*
 * Measures meshing, hidden faces, loading, edits, explosions, ray casts and memory of cube models.
 * Each case prepares its data first and returns the function to measure; the cases with their own
 * stopwatch, Crater and Appear, return milliseconds themselves. Most data comes from
 * RollingTerrain, while SolidGround and FullChunk build special shapes. Several methods throw if
 * the work had no visible effect, so that a broken setup can't pass as a fast result.
 */
using System.Diagnostics;
using System.Numerics;
using System.Runtime.CompilerServices;
using Pavuro.Client.World;
using Pavuro.Content;
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Bench;

/// <summary>The cost of cube models: memory, meshes, and the time from an edit to its new mesh.</summary>
public sealed class CubesBenchmark : IBenchmark
{
    public IEnumerable<BenchmarkCase> Cases =>
    [
        BenchmarkCase.PerSecond("cubes.mesh_faces_per_s", "faces/s", () => Mesh(new RollingTerrain(slopes: false).Data())),
        BenchmarkCase.PerSecond("cubes.mesh_cut_faces_per_s", "faces/s", () => Mesh(CutEveryThird(new RollingTerrain(slopes: false)))),
        BenchmarkCase.Milliseconds("cubes.hide_faces_500k_ms", () =>
        {
            var prototype = Load(new RollingTerrain().Data());
            return () => HideFaces(prototype);
        }),
        BenchmarkCase.Milliseconds("cubes.load_500k_ms", () =>
        {
            byte[] data = new RollingTerrain().Data();
            return () => Load(data);
        }),
        BenchmarkCase.Milliseconds("cubes.edit_to_mesh_ms", () =>
        {
            // FullChunk fills the whole layer y = 15, so the cube at (3, 15, 3) exists at first.
            // The first call therefore removes it, the second adds it again, and so on: each call
            // really changes the chunk.
            var prototype = FullChunk(out var world);
            bool there = true;
            return () =>
            {
                there = !there;
                if (there)
                    prototype.AddCube(new(3, 15, 3), new(new CubeCell(7)));
                else
                    prototype.RemoveCube(new(3, 15, 3));
                world.Inventory.LateUpdate();
                // Cleared after each edit, or the recorded changes would pile up from call to
                // call.
                prototype.DeltaCubes.Clear();
            };
        }),
        new("cubes.crater_ms", "ms", () =>
        {
            byte[] ground = SolidGround(64, 16);
            return () => Crater(ground);
        }),
        new("cubes.appear_500k_ms", "ms", () =>
        {
            byte[] snapshot = RollingWorld();
            // Joins once during setup, because Appear runs frames of the joined game.
            JoinedGame.Join();
            return () => Appear(snapshot);
        }),
        BenchmarkCase.PerSecond("cubes.rays_per_s", "rays/s", () =>
        {
            // Picks the chunk with the most faces, so the rays meet a varied surface. The number
            // of rays is returned with the action to turn its time into a rate.
            var cells = Load(new RollingTerrain().Data()).Chunks.Values.Select(chunk => chunk.Cells).MaxBy(CountFaces)!;
            var rays = Rays(100_000);
            return (rays.Length, () => Cast(cells, rays));
        }),
        new("cubes.memory_bytes_per_cube", "bytes", () =>
        {
            byte[] data = new RollingTerrain().Data();
            return () => Memory(data);
        }),
    ];

    /// <summary>From the last byte of a world to its last mesh.</summary>
    static double Appear(byte[] snapshot)
    {
        // Set by the event that the world raises when it is initialized. Frames run until then,
        // and the cleanup comes after the clock is read.
        bool stands = false;
        var world = new WorldNetwork();
        world.InitializedGameQueryData += (_, _) => stands = true;
        long start = Stopwatch.GetTimestamp();
        world.CreateGameWorldFromQueryData(new(snapshot), 1);
        while (!stands)
            JoinedGame.Frame();
        double milliseconds = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        world.WorldObjectClientManager.Cleanup();
        return milliseconds;
    }

    static byte[] RollingWorld()
    {
        var world = new World();
        var cells = new Dictionary<IntVector, CubeCell>();
        // A row is a run of equal cubes along X, which becomes one cell per cube here: a row of
        // length 3 from X = 5 fills 5, 6 and 7.
        foreach (var row in new RollingTerrain().Rows())
            for (int i = 0; i < row.Length; i++)
                cells.Add(new(row.Start.X + i, row.Start.Y, row.Start.Z), row.Cube);
        world.CreateModel(WorldObjectType.CubeModelPrototypeTerrain, world.Root.Id, Vector3.Zero, world.CreatePrototype(cells, 4));
        // The fine terrain starts empty. Four fine cubes of size 1 fit along a coarse one of size
        // 4, with their centres at -1.5, -0.5, 0.5 and 1.5 from its centre, hence the offset.
        world.CreateModel(WorldObjectType.CubeModelTerrainFineGrained, world.Root.Id, new(-1.5f), world.CreatePrototype([], 1f));
        return world.WriteSnapshot();
    }

    /// <summary>A rocket explosion at the corner of four chunks of untouched ground, until all affected chunks have new meshes.</summary>
    static double Crater(byte[] ground)
    {
        var world = new OfflineCubeWorld();
        var terrain = new OfflineTerrain(world, new(world.Inventory, 1, 1, 4, ground));
        // Builds the meshes of the untouched ground before the clock starts, so only those that
        // the explosion changes are measured.
        world.Inventory.LateUpdate();
        var (coarse, fine) = (terrain.Coarse.PrototypeCubeModel, terrain.Fine.PrototypeCubeModel);
        int before = coarse.CubeCount;
        // Cells are centred on whole numbers, so 15.5 is the border between cells 15 and 16, where
        // two chunks meet. Times the cube size of 4, that is 62. The height of 2 in the call of
        // Break is the top of the cubes at y = 0.
        const float Corner = 15.5f * 4;

        long start = Stopwatch.GetTimestamp();
        terrain.Break(new(Corner, 2, Corner), Vector3.UnitY, RuntimeEventType.Bazooka);
        // One update may not be enough for all changed prototypes, so this repeats until none is
        // dirty.
        while (world.Inventory.HasDirtyPrototypes)
            world.Inventory.LateUpdate();
        double milliseconds = Stopwatch.GetElapsedTime(start).TotalMilliseconds;

        // At least 4 coarse cubes must be gone, and each chunk of fine pieces must have triangles.
        if (before - coarse.CubeCount < 4 || fine.Chunks.Values.Any(chunk => chunk.TriangleCount == 0))
            throw new InvalidDataException(
                $"{before - coarse.CubeCount} cubes, {fine.CubeCount} pieces, {fine.Chunks.Count} chunks: the crater is too small, or can't be seen.");
        // Takes the terrain out of the world again after the clock is read, so this isn't part of
        // the result.
        world.Remove(terrain.Coarse);
        world.Remove(terrain.Fine);
        Loop.Frame(0.01f);
        return milliseconds;
    }

    /// <summary>Solid ground with its surface at height 0.</summary>
    static byte[] SolidGround(int width, int depth)
    {
        // A width of 64 gives x and z from -32 to 31, and a depth of 16 gives y from -16 to 0,
        // which makes 17 layers and 69,632 cells.
        var cells = new Dictionary<IntVector, CubeCell>();
        for (int x = -width / 2; x < width / 2; x++)
            for (int y = -depth; y <= 0; y++)
                for (int z = -width / 2; z < width / 2; z++)
                    cells.Add(new(x, y, z), new(56));
        return CubeDataPacker.WriteRows(CubeDataPacker.ToRows(cells));
    }

    static (double, Action) Mesh(byte[] data)
    {
        var prototype = Load(data);
        // The faces are counted by meshing each chunk once in advance. The count belongs to one
        // run of the returned action, which rebuilds the meshes of the whole prototype.
        return (prototype.Chunks.Values.Sum(chunk => CountFaces(chunk.Cells)), prototype.RebuildPrototypeMesh);
    }

    /// <summary>
    /// Each call gets an inventory of its own, so loaded prototypes don't share one.
    /// </summary>
    static RuntimePrototypeCubeModel Load(byte[] data) => new(new OfflineCubeWorld().Inventory, 1, 1, 1, data);

    static int CountFaces(CellGrid cells)
    {
        var mesher = new ChunkMesher();
        mesher.Build(cells);
        return mesher.FaceCount;
    }

    /// <summary>Rays from all over the top of the chunk to points inside it.</summary>
    static (Vector3 Point, Vector3 Direction)[] Rays(int count)
    {
        // The fixed seed gives the same rays in each run, which keeps results comparable.
        var random = new Random(1);
        var rays = new (Vector3, Vector3)[count];
        for (int i = 0; i < count; i++)
        {
            // Starts at height 31, while the target is always lower, because NextSingle stays
            // below 1. So each ray points downwards and its direction never has a length of zero.
            var from = new Vector3(random.NextSingle(), 1, random.NextSingle()) * 31;
            var to = new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) * 31;
            rays[i] = (from, Vector3.Normalize(to - from));
        }
        return rays;
    }

    static void Cast(CellGrid cells, (Vector3 Point, Vector3 Direction)[] rays)
    {
        int hits = 0;
        foreach (var (point, direction) in rays)
            if (new CellRayTraversal(point, direction, float.PositiveInfinity).FindCube(cells.Solid))
                hits++;
        // With 100,000 rays, at least 50,000 must hit. The count also makes use of the results of
        // the casts.
        if (hits < rays.Length / 2)
            throw new InvalidDataException($"Only {hits} of {rays.Length} rays hit.");
    }

    static void HideFaces(RuntimePrototypeCubeModel prototype)
    {
        int hidden = 0;
        foreach (var chunk in prototype.Chunks.Values)
            foreach (var (x, y, z) in chunk.Cells)
                if (chunk.Cells.HiddenSides(x, y, z) == CellGrid.AllSides)
                    hidden++;
        if (hidden == 0)
            throw new InvalidDataException("No cube is hidden.");
    }

    /// <summary>Memory of the cubes, without the meshes of the chunks.</summary>
    static double Memory(byte[] data)
    {
        // Both measurements collect garbage first. The data already exists at the first one, so
        // its bytes cancel out.
        long before = GC.GetTotalMemory(true);
        var grids = LoadGrids(data);
        double used = GC.GetTotalMemory(true) - before;
        // Reading the grids here also keeps them reachable during the second measurement;
        // otherwise they could be collected before it.
        return used / grids.Sum(grid => grid.Count);
    }

    // A separate method, so that the rest of the prototype can be collected before memory is measured.
    [MethodImpl(MethodImplOptions.NoInlining)]
    static CellGrid[] LoadGrids(byte[] data) => [.. Load(data).Chunks.Values.Select(chunk => chunk.Cells)];

    /// <summary>
    /// Gives about a third of the cubes a lowered top, so the mesher gets slanted faces. A first
    /// corner of 2 and a draw of 1 lower corners 2 and 3, each by its own 5, 10 or 15; corner 3 is
    /// only lowered alone.
    /// </summary>
    static byte[] CutEveryThird(RollingTerrain terrain)
    {
        var random = new Random(1);
        var cubes = new Dictionary<IntVector, byte[]>();
        var stream = new BytePacker();
        var (corners, materials) = (new byte[8], new byte[6]);
        foreach (var row in terrain.Rows())
        {
            for (int i = 0; i < row.Length; i++)
            {
                // Refills both shared buffers for each cube, so the cuts of one cube don't carry
                // over to the next.
                row.Cube.CopyTo(corners, materials);
                // Lowers a corner or a whole edge of the top by some steps.
                if (random.Next(3) == 0)
                    for (int corner = random.Next(4), last = Math.Min(3, corner + random.Next(2)); corner <= last; corner++)
                        corners[corner] -= (byte)(5 * random.Next(1, 4));
                // ToArray below returns all that the stream holds, so the previous cube must be
                // cleared first.
                stream.Clear();
                CubeDataPacker.WriteCompressedCubeData(stream, corners, materials);
                cubes[new(row.Start.X + i, row.Start.Y, row.Start.Z)] = stream.ToArray();
            }
        }
        return CubeDataPacker.WriteRows(cubes);
    }

    /// <summary>All 32,768 cells of a chunk, with caves so that there are faces to render.</summary>
    static RuntimePrototypeCubeModel FullChunk(out OfflineCubeWorld world)
    {
        world = new();
        var prototype = new RuntimePrototypeCubeModel(world.Inventory);
        // Addition comes before &, so the sum is reduced to 0 to 31, for negative coordinates too,
        // and cells with 0 to 5 stay empty. For example, (0, 0, 0) gives 0 and is a hole, while
        // (1, 0, 0) gives 7 and gets a cube. The top layer has no holes.
        for (int x = -16; x < 16; x++)
            for (int y = -16; y < 16; y++)
                for (int z = -16; z < 16; z++)
                    if (y == 15 || (x * 7 + y * 3 + z * 5 & 31) > 5)
                        prototype.AddCube(new(x, y, z), new(new CubeCell((byte)(x & 7))));
        world.Show(prototype, 1);
        return prototype;
    }
}
