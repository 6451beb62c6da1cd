/*
 * Compares CellWalk's path through a grid of 32 cells a side with a slow search that samples the
 * same ray in steps of a thousandth, and checks rays along an axis against hand-picked cells. Both
 * searches treat a cell as centered on its whole coordinates. Where they disagree, Grazes decides
 * whether the ray merely touched the found cube's edge.
 */
using System.Numerics;
using Pavuro.Client.Cubes;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Cubes;

public class CellWalkTest
{
    [Fact]
    public void Rays_meet_the_cube_that_a_slow_search_finds()
    {
        var random = new Random(3);
        var cells = new CellGrid();
        for (int i = 0; i < 900; i++)
            cells.Set(random.Next(32), random.Next(32), random.Next(32), new CubeCell(1));
        int hits = 0;
        for (int i = 0; i < 3000; i++)
        {
            var point = new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) * 31;
            var direction = Vector3.Normalize(new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) - new Vector3(0.5f));
            var walk = new CellWalk(point, direction, default, new(31, 31, 31));
            (int, int, int)? found = walk.FindCube(cells) ? (walk.X, walk.Y, walk.Z) : null;

            (int, int, int)? expected = null;
            for (float way = 0; way < 60 && expected is null; way += 0.001f)
            {
                // Half is added because cell 5 reaches from 4.5 to 5.5, which the floor then maps
                // to 5.
                var at = point + direction * way + new Vector3(0.5f);
                var (x, y, z) = ((int)MathF.Floor(at.X), (int)MathF.Floor(at.Y), (int)MathF.Floor(at.Z));
                // A negative number becomes huge as uint, so one test rejects both ends; as 32 is
                // a power of two, numbers below it also stay below it when combined.
                if ((uint)(x | y | z) >= 32)
                    break;
                if (cells.IsSolid(x, y, z))
                    expected = (x, y, z);
            }
            // The slow one may jump over a cell's very corner.
            if (expected != found && found is { } cell)
                Assert.True(Grazes(point, direction, cell), $"{point} {direction}: {found} instead of {expected}");
            else
                Assert.Equal(expected, found);
            hits += found is null ? 0 : 1;
        }
        Assert.InRange(hits, 500, 2900);
    }

    [Fact]
    public void Rays_along_an_axis_stay_in_their_row_and_end_at_the_bounds()
    {
        var cells = new CellGrid();
        cells.Set(9, 4, 4, new CubeCell(1));
        cells.Set(20, 4, 4, new CubeCell(1));

        var walk = new CellWalk(new(2, 4.5f, 4), Vector3.UnitX, default, new(15, 31, 31));
        Assert.Equal(5, walk.Y);
        walk = new(new(2, 4, 4), Vector3.UnitX, default, new(15, 31, 31));
        Assert.True(walk.FindCube(cells));
        Assert.Equal((9, 4, 4), (walk.X, walk.Y, walk.Z));
        // Step leaves the cube at 9. The one at 20 lies beyond the bound of 15, so the second
        // search ends at 15 without a find.
        Assert.True(walk.Step());
        Assert.False(walk.FindCube(cells));
        Assert.Equal(15, walk.X);
    }

    static bool Grazes(Vector3 point, Vector3 direction, (int X, int Y, int Z) cell)
    {
        // A ray that hits the slightly larger box but misses the slightly smaller one passes
        // within a hair of the cube's surface.
        var box = new Engine.Bounds(new(cell.X, cell.Y, cell.Z), new(1.002f));
        var inner = new Engine.Bounds(new(cell.X, cell.Y, cell.Z), new(0.99f));
        return box.IntersectRay(new(point, direction), out _) && !inner.IntersectRay(new(point, direction), out _);
    }
}
