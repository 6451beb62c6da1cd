/*
 * Fills the volume of one coarse cube with full small cubes in the finer model. MoveCube gets the
 * planes of the cut faces from GetTestPlanes, skips small cubes that IsInside finds sticking out,
 * and asks IsGround which sides of the others are fractures. Plane tests use the coarse cube's own
 * space, from -0.5 to 0.5 per axis, whereas small cubes are counted from 0 to subdivision - 1.
 */
namespace Pavuro.Cubes;

/// <summary>Splits a cube of the terrain into small cubes.</summary>
public static class MoveCubeFromCoarseToFine
{
    /// <summary>The planes that cut a coarse cube's cell, at most two per face.</summary>
    const int MaxPlanes = 12;

    /// <summary>The coarse cube isn't removed.</summary>
    public static void MoveCube(ICubeModel from, ICubeModel to, IntVector fromPos)
    {
        var cube = from[fromPos];
        // Small cubes per edge: scales of 1 and 0.25 give 4, so up to 64 small cubes.
        int subdivision = (int)(from.Scale.X / to.Scale.X);
        Span<Plane> planes = stackalloc Plane[MaxPlanes];
        planes = planes[..GetTestPlanes(cube, planes)];
        for (int i = 0; i < subdivision; i++)
            for (int j = 0; j < subdivision; j++)
                for (int k = 0; k < subdivision; k++)
                {
                    if (!IsInside(new(i, j, k), subdivision, planes))
                        continue;
                    var broken = CellGrid.AllSides;
                    // Inner parts of a full cube have ground on all sides and need no face tests:
                    // with a subdivision of 4, the 8 parts with indices 1 and 2.
                    bool isInner = cube.IsFull && i > 0 && j > 0 && k > 0 && i < subdivision - 1 && j < subdivision - 1
                        && k < subdivision - 1;
                    for (var face = Face.Top; !isInner && face <= Face.Right; face++)
                    {
                        var side = (FaceFlags)(1 << (int)face);
                        if (!IsGround(from, to, fromPos, cube, side, planes, new Vector3(i, j, k) + Cube.GetFaceAxis(face), subdivision))
                            broken &= ~side;
                    }
                    to.AddCubeNetworkUpdate(fromPos * subdivision + new IntVector(i, j, k),
                        new(CubeCell.FullCorners, cube.Materials, broken));
                }
    }

    /// <summary>
    /// Whether there was terrain next to this side of the broken cube. If not, the small cubes keep the original surface.
    /// </summary>
    static bool IsGround(ICubeModel from, ICubeModel to, IntVector fromPos, CubeCell cube, FaceFlags side, ReadOnlySpan<Plane> planes,
        Vector3 part, int subdivision)
    {
        // Finds the coarse cell that the part lies in: with a subdivision of 4, a place of -1
        // gives -1, 0 to 3 give 0, and 4 gives 1.
        var step = new IntVector(StepOf(part.X), StepOf(part.Y), StepOf(part.Z));
        if (step == default)
            return IsInside(part, subdivision, planes);
        if ((cube.BrokenSides & side) != 0)
            return true;
        var neighbor = from[fromPos + step];
        if (neighbor.IsFull)
            return true;
        // An empty coarse cell may have been split before, so its small cubes decide.
        if (neighbor.IsEmpty)
            return to.ContainsCube(fromPos * subdivision + new IntVector(part.X, part.Y, part.Z));
        Span<Plane> cuts = stackalloc Plane[MaxPlanes];
        // Shifts the part into the neighbor's own count, for example from 4 to 0 or from -1 to 3.
        return IsInside(part - step.ToVector3() * subdivision, subdivision, cuts[..GetTestPlanes(neighbor, cuts)]);

        int StepOf(float place) => place < 0 ? -1 : place >= subdivision ? 1 : 0;
    }

    /// <summary>Finds the outward planes of faces with moved corners.</summary>
    static int GetTestPlanes(CubeCell cube, Span<Plane> planes)
    {
        int count = 0;
        if (cube.IsFull)
            return count;
        for (var face = Face.Top; face <= Face.Right; face++)
        {
            var order = FaceShape.Corners[(int)face];
            Vector3 c0 = PositionOf(order[0]), c1 = PositionOf(order[1]), c2 = PositionOf(order[2]), c3 = PositionOf(order[3]);
            var outward = Cube.GetFaceAxis(face);
            if (IsOnBorder(c0) && IsOnBorder(c1) && IsOnBorder(c2) && IsOnBorder(c3))
                continue;
            // The two triangles of the face share the diagonal from c0 to c2. If their normals are
            // equal, one plane is enough.
            Vector3 first = NormalOf(c0, c3, c2), second = NormalOf(c2, c1, c0);
            if (first != Vector3.Zero)
                planes[count++] = new(first, -Vector3.Dot(first, c0));
            if (second != first && second != Vector3.Zero)
                planes[count++] = new(second, -Vector3.Dot(second, c2));

            bool IsOnBorder(Vector3 corner) => Vector3.Dot(corner, outward) == 0.5f;
        }
        return count;

        Vector3 PositionOf(Corner corner) => CubeDataPacker.ByteToVector3(cube[corner]);
    }

    static Vector3 NormalOf(Vector3 a, Vector3 b, Vector3 c)
    {
        // Corners on one line span no triangle, and normalizing their zero vector would give NaN.
        var normal = Vector3.Cross(b - a, c - a);
        return normal == Vector3.Zero ? normal : Vector3.Normalize(normal);
    }

    /// <summary>Whether all eight corners of a small cube are inside the original cube or on its surface.</summary>
    static bool IsInside(Vector3 part, int subdivision, ReadOnlySpan<Plane> planes)
    {
        const float Slack = 0.0001f;
        if (planes.IsEmpty)
            return true;
        var middle = (part + new Vector3(0.5f)) / subdivision - new Vector3(0.5f);
        var half = new Vector3(0.5f / subdivision);
        foreach (var plane in planes)
        {
            // The corner that is farthest out.
            float reach = Vector3.Dot(Vector3.Abs(plane.Normal), half);
            // With a subdivision of 4, the outermost part along an axis has its middle at 0.375
            // and a reach of 0.125. A plane at 0.5 gives 0, which the slack lets pass; one at 0.25
            // gives 0.25 and rejects the part.
            if (Plane.DotCoordinate(plane, middle) + reach >= Slack)
                return false;
        }
        return true;
    }
}
