using System.Numerics;
using System.Runtime.CompilerServices;
using Pavuro.Client.Cubes;
using Pavuro.Content;
using Pavuro.Model;

namespace Pavuro.Bench;

/// <summary>What cube models cost: memory, meshes, and what an edit takes until it can be drawn.</summary>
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
                prototype.DeltaCubes.Clear();
            };
        }),
        BenchmarkCase.PerSecond("cubes.rays_per_s", "rays/s", () =>
        {
            var cells = Load(new RollingTerrain().Data()).Chunks.Values.MaxBy(chunk => chunk.TriangleCount)!.Cells;
            var rays = Rays(100_000);
            return (rays.Length, () => Cast(cells, rays));
        }),
        new("cubes.memory_bytes_per_cube", "bytes", () =>
        {
            byte[] data = new RollingTerrain().Data();
            return () => Memory(data);
        }),
    ];

    static (double, Action) Mesh(byte[] data)
    {
        var prototype = Load(data);
        return (prototype.Chunks.Values.Sum(chunk => chunk.TriangleCount / 2), prototype.RebuildPrototypeMesh);
    }

    static RuntimePrototypeCubeModel Load(byte[] data) => new(new LoneCubeWorld().Inventory, 1, 1, 1, data);

    /// <summary>Rays from all around the chunk to places within it.</summary>
    static (Vector3 Point, Vector3 Direction)[] Rays(int count)
    {
        var random = new Random(1);
        var rays = new (Vector3, Vector3)[count];
        for (int i = 0; i < count; i++)
        {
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
            if (new CellWalk(point, direction, default, new(31, 31, 31)).FindCube(cells))
                hits++;
        if (hits == 0)
            throw new InvalidDataException("No ray hits.");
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

    /// <summary>What the cubes take, without the chunks' meshes.</summary>
    static double Memory(byte[] data)
    {
        long before = GC.GetTotalMemory(true);
        var grids = LoadGrids(data);
        double used = GC.GetTotalMemory(true) - before;
        return used / grids.Sum(grid => grid.Count);
    }

    // By itself, so that nothing else of the prototype is still held when memory is counted.
    [MethodImpl(MethodImplOptions.NoInlining)]
    static CellGrid[] LoadGrids(byte[] data) => [.. Load(data).Chunks.Values.Select(chunk => chunk.Cells)];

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
                row.Cube.CopyTo(corners, materials);
                // A corner of the top, or a whole edge of it, lowered by some steps.
                if (random.Next(3) == 0)
                    for (int corner = random.Next(4), last = Math.Min(3, corner + random.Next(2)); corner <= last; corner++)
                        corners[corner] -= (byte)(5 * random.Next(1, 4));
                stream.Clear();
                CubeDataPacker.WriteCompressedCubeData(stream, corners, materials);
                cubes[new(row.Start.X + i, row.Start.Y, row.Start.Z)] = stream.ToArray();
            }
        }
        return CubeDataPacker.WriteRows(cubes);
    }

    /// <summary>All 32,768 cells of a chunk, with caves so that there is something to draw.</summary>
    static RuntimePrototypeCubeModel FullChunk(out LoneCubeWorld world)
    {
        world = new();
        var prototype = new RuntimePrototypeCubeModel(world.Inventory);
        for (int x = -16; x < 16; x++)
            for (int y = -16; y < 16; y++)
                for (int z = -16; z < 16; z++)
                    if (y == 15 || (x * 7 + y * 3 + z * 5 & 31) > 5)
                        prototype.AddCube(new(x, y, z), new(new CubeCell((byte)(x & 7))));
        world.Show(prototype, 1);
        return prototype;
    }
}
