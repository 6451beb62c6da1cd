/*
 * Checks the packed vertices that ChunkMesher builds from a CellGrid. Random chunks are compared
 * with PlainChunk, a simple implementation, after Read has unpacked the mesher's quads and cut
 * merged ones back into single cell faces. Small hand-made grids check the bounds, the counts and
 * the packed normals. The tests share one mesher, whose results are those of the latest Build, so
 * they must be read before the next one.
 */
using System.Numerics;
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Cubes;

public class ChunkMesherTest
{
    static readonly ChunkMesher mesher = new();

    [Theory]
    [InlineData(100, 0)]
    [InlineData(60, 0)]
    [InlineData(95, 40)]
    [InlineData(50, 33)]
    [InlineData(8, 100)]
    public void ChunkMesher_RandomCubes_MatchesSimpleImplementation(int filled, int shaped)
    {
        // The seed follows from the row's numbers, so a failing row fails again with the same
        // cubes.
        var cubes = new RandomCubes(filled + shaped);
        var plain = new PlainChunk();
        var grid = new CellGrid();
        for (int x = 0; x < 32; x++)
            for (int y = 0; y < 32; y++)
                for (int z = 0; z < 32; z++)
                    if (cubes.Random.Next(100) < filled)
                    {
                        var cube = cubes.Next(shaped);
                        grid.Set(x, y, z, cube);
                        plain.Cubes[new(x, y, z)] = new(cube);
                    }

        // The mesher must not keep anything of the previous chunk.
        mesher.Build(OtherChunk());
        mesher.Build(grid);

        var expected = plain.VisibleFaces();
        var seen = Read(mesher);
        // The sets below would hide a face that was built twice, so the counts are compared first.
        Assert.Equal(expected.Count, seen.Count);
        Assert.Equal(expected.ToHashSet(), seen.ToHashSet());
        foreach (var cell in plain.Cubes.Keys)
            Assert.Equal(plain.HiddenSides(cell), grid.HiddenSides(cell.X, cell.Y, cell.Z));
    }

    [Fact]
    public void ChunkMesherBounds_HiddenAndVisibleCells_EncloseVisibleOnes()
    {
        var grid = new CellGrid();
        grid.SetRow(3, 5, 31, 4, new CubeCell(1));
        grid.Set(10, 6, 30, new CubeCell([15, 115, 119, 19, 4, 104, 100, 0], Cube.CreateMaterialArray(2)));

        mesher.Build(grid);

        // The row fills x 3 to 6 and the single cube x 10, so the box ends at 11, one past the
        // last cell. The row has 4 * 4 long faces and 2 ends, the single cube 6 more.
        Assert.Equal(Bounds.FromMinMax(new(3, 5, 30), new(11, 7, 32)), mesher.Bounds);
        // Each side of a row of four cubes is one quad.
        Assert.Equal((4 * 4 + 2 + 6, 6 + 6), (mesher.FaceCount, mesher.QuadCount));
    }

    [Fact]
    public void ChunkMesherNormals_SlopedCubes_PointOutwards()
    {
        var grid = new CellGrid();
        // A ramp that rises towards the back.
        grid.Set(0, 0, 0, new CubeCell([0, 100, 124, 24, 4, 104, 100, 0], Cube.CreateMaterialArray(2)));
        mesher.Build(grid);

        // Bits 44 to 46 hold the side, and the two highest bytes hold x and y of the normal as
        // signed fractions of 127.
        ulong slope = mesher.Vertices.ToArray().First(vertex => (vertex >> 44 & 7) == (ulong)Face.Top);
        float x = (sbyte)(slope >> 48) / 127f, y = (sbyte)(slope >> 56) / 127f, z = 1 - MathF.Abs(x) - MathF.Abs(y);
        // The normal is folded onto an octahedron, and a negative z means that x and y must be
        // unfolded. Stored as 0.5 and 1, they give z = -0.5 and unfold to (0, 0.5, -0.5), which is
        // the expected slope.
        var normal = Vector3.Normalize(z >= 0 ? new(x, y, z)
            : new((1 - MathF.Abs(y)) * MathF.CopySign(1, x), (1 - MathF.Abs(x)) * MathF.CopySign(1, y), z));
        Assert.True(Vector3.Distance(normal, Vector3.Normalize(new(0, 1, -1))) < 0.02f, $"{normal}");
    }

    static CellGrid OtherChunk()
    {
        // Rows of 30 cubes start at x 0 or 1 in turn, and every third z holds shaped cubes, so
        // this chunk leaves many quads of both kinds behind.
        var grid = new CellGrid();
        for (int y = 0; y < 32; y++)
            for (int z = 0; z < 32; z++)
                grid.SetRow(y & 1, y, z, 30,
                    z % 3 == 0 ? new CubeCell([15, 115, 119, 19, 4, 104, 100, 0], Cube.CreateMaterialArray(2)) : new CubeCell(1));
        return grid;
    }

    /// <summary>The faces of all quads, cell by cell.</summary>
    static List<SeenFace> Read(ChunkMesher mesher)
    {
        var faces = new List<SeenFace>();
        for (int i = 0; i < mesher.Vertices.Length; i += 4)
        {
            // Stored in rendering order: first, last, third, second.
            ulong[] quad = [mesher.Vertices[i], mesher.Vertices[i + 3], mesher.Vertices[i + 2], mesher.Vertices[i + 1]];
            // Positions are bytes in quarters of a cube, counted from the chunk's corner. Cell 0
            // spans 0 to 4, which becomes -0.5 to 0.5.
            var points = quad.Select(v => new Vector3((byte)v, (byte)(v >> 8), (byte)(v >> 16)) * 0.25f - new Vector3(0.5f)).ToArray();
            Vector3 low = points.Aggregate(Vector3.Min), high = points.Aggregate(Vector3.Max);
            ulong light = quad[0] >> 32;
            // A quad is flat in at least one direction, where Max still gives one round. A quad
            // four cells long gives four rounds.
            for (float x = 0; x < Math.Max(1, high.X - low.X); x++)
                for (float y = 0; y < Math.Max(1, high.Y - low.Y); y++)
                    for (float z = 0; z < Math.Max(1, high.Z - low.Z); z++)
                    {
                        var cell = low + new Vector3(x, y, z);
                        // Limiting the offsets to 1 shrinks the merged quad to one cell: a corner
                        // 4 cells away moves to 1.
                        var corners = points.Select(point => cell + Vector3.Min(point - low, Vector3.One)).ToArray();
                        faces.Add(new((Face)(quad[0] >> 44 & 7), (byte)(quad[0] >> 24 & 63), corners[0], corners[1], corners[2], corners[3],
                            new Vector4(light & 7, light >> 9 & 7, light >> 6 & 7, light >> 3 & 7) / 4));
                    }
        }
        return faces;
    }
}
