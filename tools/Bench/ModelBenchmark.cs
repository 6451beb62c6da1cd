/*
 * Builds packages in memory with Write, once per case, and times only how they are read back.
 * ReadCubes decodes a single large prototype from Terrain and spreads its rows over chunks, while
 * ReadRecords reads the many small objects from World and drops the results. Both check at the end
 * that they got everything, so a reader that stops early can't pass as a fast one. Write and the
 * readers must pass the same first argument, 11, and agree on the order of the sections.
 */
using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Bench;

/// <summary>The cost of reading the data of a world that the client joins.</summary>
public sealed class ModelBenchmark : IBenchmark
{
    public IEnumerable<BenchmarkCase> Cases =>
    [
        BenchmarkCase.Milliseconds("model.read_500k_cubes_ms", () =>
        {
            byte[] package = Write(new() { Prototypes = { [1] = Terrain(500_000) }, WorldObjects = { [1] = Group(1, -1) }, RootIdWo = 1 });
            return () => ReadCubes(package);
        }),
        BenchmarkCase.PerSecond("model.package_mb_per_s", "MB/s", () =>
        {
            byte[] package = Write(World(20_000));
            // The amount of work in a run is the package size in millions of bytes, which turns
            // the time into MB/s.
            return (package.Length / 1e6, () => ReadRecords(package));
        }),
    ];

    /// <summary>Puts every cube of the prototype into its cell, in chunks of 32³ cells.</summary>
    static void ReadCubes(byte[] package)
    {
        const int Size = 32;
        var stream = new BytePacker(package);
        // Skips the number of prototypes in front of the first one. This relies on prototypes
        // being the first section of the package.
        stream.ReadInt32();
        var prototype = PavuroDataHandlerWrapper.GetDataParameters(11, stream, PavuroDataType.Prototypes, true)!;
        var chunks = new Dictionary<IntVector, CubeCell[]>();
        int cubes = 0;
        foreach (var row in new CubeRowReader((byte[])prototype[(byte)PrototypeDataParameters.Data]!))
        {
            // A row runs along X, so only X advances below, while Y and Z keep their values.
            var (start, left) = (row.Start, row.Length);
            cubes += left;
            while (left > 0)
            {
                // The part of the row that is in one chunk.
                var chunk = new IntVector(start.X >> 5, start.Y >> 5, start.Z >> 5);
                if (!chunks.TryGetValue(chunk, out var cells))
                    chunks.Add(chunk, cells = new CubeCell[Size * Size * Size]);
                // Subtraction binds tighter than &, so this is X & 31. A row of 5 cubes from X =
                // 30 puts 2 cubes at 30 and 31 of chunk 0, then 3 at 0 to 2 of chunk 1. Negative
                // positions work too: -1 is cell 31 of chunk -1.
                int x = start.X & Size - 1, length = Math.Min(left, Size - x);
                cells.AsSpan(x + Size * ((start.Y & Size - 1) + Size * (start.Z & Size - 1)), length).Fill(row.Cube);
                left -= length;
                start.X += (short)length;
            }
        }
        // Must match the count that the case passes to Terrain.
        if (cubes != 500_000)
            throw new InvalidDataException($"Read {cubes} cubes.");
    }

    static void ReadRecords(byte[] package)
    {
        var stream = new BytePacker(package);
        // Each section is a count followed by that many records, in the order of the enum's
        // values. A section read wrongly shifts all that follow, which the check for leftover
        // bytes can reveal.
        foreach (var kind in Enum.GetValues<PavuroDataType>())
            for (int left = stream.ReadInt32(); left > 0; left--)
                PavuroDataHandlerWrapper.GetDataParameters(11, stream, kind, true);
        if (stream.Remaining > 0)
            throw new InvalidDataException($"{stream.Remaining} bytes were left over.");
    }

    /// <summary>Hills under grass, with slopes for every eighth cube, like typical player terrain.</summary>
    static QBPrototype Terrain(int count)
    {
        // The fixed seed gives the same terrain in each process, so results stay comparable.
        var random = new Random(1);
        byte[] slope = [6, 0, 120, 124, 0, 4, 104, 100, 0, 3];
        var cubes = new Dictionary<IntVector, byte[]>();
        for (int z = 0; cubes.Count < count; z++)
            for (int x = 0; x < 200 && cubes.Count < count; x++)
            {
                // The cast cuts the wave to -3 to 3, so heights are 5 to 11 and a full column has
                // 6 to 12 cubes.
                int height = 8 + (int)(4 * Math.Sin(x * 0.1) * Math.Cos(z * 0.13));
                // All three loops check the count, so the last column may be cut short to hit it
                // exactly. Only the top cube of a column draws a random number, so about one in
                // eight of the top cubes is a slope.
                for (int y = 0; y <= height && cubes.Count < count; y++)
                    CubeDataPacker.AddCube(new(x, y, z),
                        y == height && random.Next(8) == 0 ? slope : [7, (byte)(y == height ? 2 : 1)], cubes);
            }
        return new() { ID = 1, Scale = 1, Data = new() { [QBPrototype.CubesKey] = cubes } };
    }

    static PavuroDataPackage World(int count)
    {
        var package = new PavuroDataPackage { RootIdWo = 1 };
        var root = Group(1, -1);
        package.WorldObjects.Add(1, root);
        // The root counts as one of the objects, so 20,000 means 19,999 movers.
        for (int id = 2; id <= count; id++)
        {
            var worldObject = new WorldObjectNode
            {
                Id = id, GroupId = 1, ItemId = id % 50, WorldObjectType = WorldObjectType.Mover,
                Position = new(id, 2.5f, -id), Rotation = Quaternion.Identity, Scale = Vector3.One,
                Data = new()
                {
                    ["prototypeId"] = id % 300, ["name"] = "Lift " + id, ["speed"] = 2.5f, ["once"] = false, ["pattern"] = 1,
                    ["path"] = new[] { 0f, 0f, 0f, 0f, 5f, 0f },
                    ["settings"] = new DataDictionary { ["visible"] = true, ["team"] = 5, ["volume"] = 0.8f },
                },
                RunTimeData = new()
                {
                    [LiveValue.Health] = 100f, [LiveValue.IsFiring] = false, [LiveValue.Modifiers] = new DataDictionary(),
                },
            };
            package.WorldObjects.Add(id, worldObject);
            // Objects are listed both in the package by id and as members of their group.
            root.Members.Add(worldObject);
        }
        return package;
    }

    static WorldObjectNode Group(int id, int groupId) =>
        new() { Id = id, GroupId = groupId, WorldObjectType = WorldObjectType.Group, Rotation = Quaternion.Identity, Scale = Vector3.One };

    static byte[] Write(PavuroDataPackage package) =>
        PavuroDataHandlerWrapper.GetBytePackerFromPavuroDataPackage(11, package, true)!.ToArray();
}
