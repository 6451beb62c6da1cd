/*
 * Checks CellGrid against a plain dictionary that receives the same random edits. Compare reads
 * all 32 * 32 * 32 cells, so a cell changed by mistake is found as well as one that was missed. It
 * runs every 5,000 edits and once at the end.
 */
using Pavuro.Cubes;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Cubes;

public class CellGridTest
{
    [Fact]
    public void CellGrid_RandomEdits_MatchesDictionary()
    {
        var cubes = new RandomCubes(7);
        var random = cubes.Random;
        var grid = new CellGrid();
        var map = new Dictionary<(int, int, int), CubeCell>();
        for (int edit = 0; edit < 60_000; edit++)
        {
            // Few rows, so that the same cells are edited repeatedly.
            int x = random.Next(32), y = random.Next(3) * 15, z = random.Next(5) * 7;
            // The upper bound 33 - x is exclusive, so from x = 30 a row has length 1 or 2 and
            // stays inside the grid.
            int length = random.Next(4) == 0 ? random.Next(1, 33 - x) : 1;
            if (random.Next(5) < 3)
            {
                var cube = cubes.Next(30);
                grid.SetRow(x, y, z, length, cube);
                for (int i = 0; i < length; i++)
                    map[(x + i, y, z)] = cube;
            }
            else
            {
                Assert.Equal(map.Remove((x, y, z)), grid.Remove(x, y, z));
            }
            // From here on the copy is edited and compared.
            if (edit == 30_000)
                grid = grid.Copy();
            if (edit % 5_000 == 0)
                Compare();
        }
        Compare();

        void Compare()
        {
            Assert.Equal(map.Count, grid.Count);
            for (int x = 0; x < 32; x++)
                for (int y = 0; y < 32; y++)
                    for (int z = 0; z < 32; z++)
                        Assert.Equal(map.GetValueOrDefault((x, y, z)), grid[x, y, z]);
        }
    }
}
