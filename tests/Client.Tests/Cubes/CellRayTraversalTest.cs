/*
 * Compares CellRayTraversal with PlainWalk, a simpler search written out in the test, on 20,000
 * random rays per case. Both must find the same cubes in the same order, with the same entry face
 * and distance. Edit changes the grid and a set of coordinates together, one for each walk to
 * read, and the edits go on between the rays. Distances are compared exactly, so rearranging the
 * arithmetic in PlainWalk risks a different rounding and a failure.
 */
using System.Numerics;
using Pavuro.Cubes;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Cubes;

public class CellRayTraversalTest
{
    readonly CellGrid cells = new();
    readonly HashSet<(int, int, int)> cubes = [];

    [Theory]
    [InlineData(1)]
    [InlineData(200)]
    [InlineData(3000)]
    [InlineData(30_000)]
    public void CellWalk_RandomRays_FindsSameCubesAsSimpleWalk(int count)
    {
        var random = new Random(count);
        for (int i = 0; i < count; i++)
            Edit(random);
        int met = 0;
        for (int i = 0; i < 20_000; i++)
        {
            Edit(random);
            // Starts and directions include borders and centers of cells, edges, corners, axes and diagonals.
            Vector3 start = Somewhere(random, 20) + new Vector3(15.5f), step = Somewhere(random, 1);
            // Distances count in multiples of step, which therefore needn't have length 1.
            step *= random.NextSingle() + 0.1f;
            // Turns a zero component into 1e-20 of the same sign, so that 1 / step stays finite;
            // ordinary components are too large to change.
            step += Vector3.CopySign(new(1e-20f), step);
            float length = random.Next(3) == 0 ? random.NextSingle() * 30 : float.PositiveInfinity;

            var expected = PlainWalk(start, step, length);
            var found = new List<(int, int, int, Face?, float)>();
            for (var walk = new CellRayTraversal(start, step, length); walk.FindCube(cells.Solid); walk.Step())
                found.Add((walk.X, walk.Y, walk.Z, walk.IsStart ? null : walk.Face, walk.Distance));
            Assert.Equal(expected, found);
            met += found.Count;
        }
        // Guards against a run in which both walks find nothing and agree.
        Assert.True(met > 50);
    }

    /// <summary>Fills or clears a cell.</summary>
    void Edit(Random random)
    {
        var (x, y, z) = (random.Next(32), random.Next(32), random.Next(32));
        if (cubes.Remove((x, y, z)))
            cells.Remove(x, y, z);
        else
        {
            cubes.Add((x, y, z));
            cells.Set(x, y, z, new CubeCell(1));
        }
    }

    static Vector3 Somewhere(Random random, int size)
    {
        bool onGrid = random.Next(2) == 0;
        var place = new Vector3();
        for (int axis = 0; axis < 3; axis++)
            place[axis] = onGrid ? random.Next(-2 * size, 2 * size + 1) * 0.5f : (random.NextSingle() * 2 - 1) * size;
        return place == Vector3.Zero ? Vector3.UnitY : place;
    }

    /// <summary>Finds all cubes on a ray, cell by cell, with each axis computed separately.</summary>
    List<(int, int, int, Face?, float)> PlainWalk(Vector3 start, Vector3 step, float length)
    {
        Face[] up = [Face.Left, Face.Bottom, Face.Front], down = [Face.Right, Face.Top, Face.Back];
        var found = new List<(int, int, int, Face?, float)>();
        Vector3 near = new(), far = new(), next = new();
        for (int axis = 0; axis < 3; axis++)
        {
            // Cells are centered on whole numbers, so the grid spans -0.5 to 31.5. From x = -4.5
            // with a step of 0.5, the ray enters at 8 and leaves at 72.
            near[axis] = ((step[axis] > 0 ? -0.5f : 31.5f) - start[axis]) * (1 / step[axis]);
            far[axis] = ((step[axis] > 0 ? 31.5f : -0.5f) - start[axis]) * (1 / step[axis]);
        }
        // The ray is inside once it has entered on all axes and until it leaves on the first; if
        // at exceeds end, it misses the grid and the loop doesn't run.
        float at = Math.Max(near.X, Math.Max(near.Y, near.Z)), end = Math.Min(length, Math.Min(far.X, Math.Min(far.Y, far.Z)));
        Face? face = null;
        if (at < 0)
        {
            at = 0;
        }
        else
        {
            int axis = near.X == at ? 0 : near.Y == at ? 1 : 2;
            face = step[axis] > 0 ? up[axis] : down[axis];
        }

        var cell = new int[3];
        for (int axis = 0; axis < 3; axis++)
        {
            // Rounding at the border could give -1 or 32, so the cell is clamped.
            cell[axis] = Math.Clamp((int)MathF.Floor(start[axis] + step[axis] * at + 0.5f), 0, 31);
            next[axis] = (cell[axis] + (step[axis] > 0 ? 0.5f : -0.5f) - start[axis]) * (1 / step[axis]);
        }
        while (at <= end && cell.All(place => place is >= 0 and < 32))
        {
            if (cubes.Contains((cell[0], cell[1], cell[2])))
                found.Add((cell[0], cell[1], cell[2], face, at));
            // Where the ray passes an edge or a corner, z comes before y and x.
            int axis = next.X < next.Y && next.X < next.Z ? 0 : next.Y < next.Z ? 1 : 2;
            at = next[axis];
            face = step[axis] > 0 ? up[axis] : down[axis];
            cell[axis] += step[axis] > 0 ? 1 : -1;
            next[axis] += Math.Abs(1 / step[axis]);
        }
        return found;
    }
}
