/*
 * Checks how equal cubes next to each other along x are stored as one row. A dictionary maps each
 * cell to a record whose first byte holds a count: the row's length in its first cell, and 0 in
 * the cells after it. AddCube and RemoveCube keep these counts right, and WriteRows and ReadRows
 * turn the rows into bytes and back. The tests build cubes with Row or from bytes, and compare
 * counts or single cells.
 */
using CsCheck;

namespace Pavuro.Model.Tests;

public class CubeRowsTest
{
    /// <summary>
    /// The first byte has a count in its upper six bits and two flags below: 7 is 1 * 4 + 3. The
    /// second byte is the material.
    /// </summary>
    static readonly byte[] stone = [7, 1];
    static readonly byte[] grass = [7, 2];

    [Fact]
    public void CubeRows_EqualAdjacentCubes_AreMerged()
    {
        var cubes = Row(3);
        Assert.Equal([3, 0, 0], Counts(cubes, 3));
        // One row, its start at 0, 0, 0, then the record: 0F is 3 * 4 + 3, a count of 3 with the
        // same flags.
        Assert.Equal("00 00 00 01 00 00 00 00 00 00 0F 01", Hex.Text(CubeDataPacker.WriteRows(cubes)));

        // Another material in the middle splits the row, so the cell after it has to become the
        // start of a row itself.
        CubeDataPacker.AddCube(new(1, 0, 0), grass, cubes);
        Assert.Equal([1, 1, 1], Counts(cubes, 3));

        cubes = Row(3);
        CubeDataPacker.RemoveCube(new(1, 0, 0), cubes);
        Assert.Equal([1, -1, 1], Counts(cubes, 3));
        Assert.Null(CubeDataPacker.GetCubeByteData(new(1, 0, 0), cubes));

        cubes = Row(64);
        // Six bits hold at most 63, so the 64th cube starts a new row.
        Assert.Equal((63, 1), (Counts(cubes, 1)[0], Counts(cubes, 64)[63]));
    }

    [Fact]
    public void CubeRows_RandomEdits_MatchPlainMap()
    {
        // Includes cells at the end of the grid, where x wraps, and more cubes than fit into a row.
        var step = Gen.Select(Gen.Int[-100, 100], Gen.Int[0, 3]);
        Gen.Select(Gen.Int[0, 1], step.Array[0, 400]).Sample((atTheEdge, steps) =>
        {
            var cubes = new Dictionary<IntVector, byte[]>();
            // The plain map has one material for each cell and no rows, so it shows what the same
            // edits should lead to.
            var plain = new Dictionary<IntVector, byte>();
            foreach (var (x, material) in steps)
            {
                // Mostly long rows of one material, sometimes a hole or another material.
                int length = material == 1 ? 40 : 1;
                for (int i = 0; i < length; i++)
                {
                    var cell = new IntVector(x + i + atTheEdge * 32760, 0, 0);
                    if (material == 0)
                    {
                        CubeDataPacker.RemoveCube(cell, cubes);
                        plain.Remove(cell);
                    }
                    else
                    {
                        CubeDataPacker.AddCube(cell, [7, (byte)material], cubes);
                        plain[cell] = (byte)material;
                    }
                }
            }

            AssertSame(plain, cubes);
            foreach (var (cell, material) in plain)
                Assert.Equal(material, CubeDataPacker.GetCubeByteData(cell, cubes)![1]);
            byte[] written = CubeDataPacker.WriteRows(cubes);
            AssertSame(plain, CubeDataPacker.ReadRows(written));
        }, iter: 300, threads: 1);

        static void AssertSame(Dictionary<IntVector, byte> plain, Dictionary<IntVector, byte[]> cubes)
        {
            var cells = new Dictionary<IntVector, byte>();
            // Compares the written rows, spread out into cells again. Add throws on a key that
            // exists, so two rows that cover the same cell fail here too.
            foreach (var row in new CubeRowReader(CubeDataPacker.WriteRows(cubes)))
                for (int i = 0; i < row.Length; i++)
                    cells.Add(new(row.Start.X + i, row.Start.Y, row.Start.Z), row.Cube[Face.Top]);
            Assert.Equal(plain, cells);
        }
    }

    [Fact]
    public void ReadRows_OverlappingRows_AreRebuilt()
    {
        // Five stone cubes from 0, then two grass cubes from 2, then a record with count 0 at 9.
        var cubes = CubeDataPacker.ReadRows(Hex.Bytes(
            "00 00 00 03  00 00 00 00 00 00 17 01  00 02 00 00 00 00 0B 02  00 09 00 00 00 00 03 01"));
        // Where rows overlap, the later one wins: stone keeps 0, 1 and 4, and grass takes 2 and 3.
        // The counts come from 17, which is 5 * 4 + 3, and 0B, which is 2 * 4 + 3.
        Assert.Equal([2, 0, 2, 0, 1], Counts(cubes, 5));
        // A count of 0 in the data is read as a single cube.
        Assert.Equal(1, CubeDataPacker.GetCubesInRow(cubes[new(9, 0, 0)][0]));
    }

    [Fact]
    public void ReadRows_InvalidData_Throws()
    {
        byte[] whole = CubeDataPacker.WriteRows(Row(200));
        for (int length = 0; length < whole.Length; length++)
            Assert.Throws<EndOfStreamException>(() => Walk(whole[..length]));
        Assert.Throws<EndOfStreamException>(() => Walk(Hex.Bytes("FF FF FF FF 00 00 00 00 00 00 07 01")));
        Assert.Throws<EndOfStreamException>(() => Walk(Hex.Bytes("7F FF FF FF 00 00 00 00 00 00 07 01")));

        // The fixed seed gives the same arrays in each run, so a failure can be repeated.
        var random = new Random(3);
        for (int i = 0; i < 20000; i++)
        {
            var bytes = new byte[random.Next(60)];
            random.NextBytes(bytes);
            // Without the first three bytes the number of rows is at most 255. Otherwise nearly
            // all arrays would fail at this number and never reach the records.
            bytes.AsSpan(0, Math.Min(3, bytes.Length)).Clear();
            // Random bytes may be valid or end too early. Any other exception fails the test.
            try
            {
                Walk(bytes);
            }
            catch (EndOfStreamException)
            {
            }
        }

        static void Walk(byte[] bytes) => CubeDataPacker.ReadRows(bytes);
    }

    static Dictionary<IntVector, byte[]> Row(int length)
    {
        var cubes = new Dictionary<IntVector, byte[]>();
        for (int x = 0; x < length; x++)
            CubeDataPacker.AddCube(new(x, 0, 0), stone, cubes);
        return cubes;
    }

    /// <summary>
    /// Gives one number for each x from 0: the length where a row starts, 0 inside a row, and -1
    /// where there is no cube.
    /// </summary>
    static int[] Counts(Dictionary<IntVector, byte[]> cubes, int length) =>
        [.. Enumerable.Range(0, length)
            .Select(x => cubes.TryGetValue(new(x, 0, 0), out var record) ? CubeDataPacker.GetCubesInRow(record[0]) : -1)];
}
