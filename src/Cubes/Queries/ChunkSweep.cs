namespace Pavuro.Cubes;

/// <summary>Moves an ellipsoid through the cubes of one chunk.</summary>
ref struct ChunkSweep
{
    /// <summary>Long paths are divided into pieces, so that only cells near the path are tested.</summary>
    const float MaxPieceLength = 4;

    readonly CellGrid cells;
    readonly ElipsoidSpace space;
    readonly Vector3 path, direction, inverse, half;

    /// <summary>In cells: the contact point, and a normal of any length. The normal is zero for full faces.</summary>
    public Vector3 Point, Normal;

    public int X, Y, Z;
    public Face Face;

    /// <summary>The length of the path in the ellipsoid's space, and of its free part.</summary>
    public readonly float Length;

    public float Free;

    /// <param name="path">In cells.</param>
    public ChunkSweep(CellGrid cells, in ElipsoidSpace space, Vector3 path)
    {
        this.cells = cells;
        this.space = space;
        this.path = path;
        half = space.Size * 0.5f;
        direction = space.FromCells(path);
        Length = direction.Length();
        direction /= Length;
        // Replaces 0 components with a tiny step, to avoid infinity times 0.
        inverse = Vector3.One / (direction + Vector3.CopySign(new(1e-20f), direction));
    }

    /// <summary>Looks for a cube that is hit before <see cref="Free"/>, and shortens it.</summary>
    public bool Run()
    {
        float before = Free;
        // The part of the path on which the ellipsoid's bounding box touches the chunk.
        float begin = 0, end = 1;
        for (int axis = 0; axis < 3; axis++)
        {
            float start = space.Center[axis], reach = space.Reach[axis], step = path[axis];
            float low = -0.5f - reach - start, high = CellGrid.Size - 0.5f + reach - start;
            if (MathF.Abs(step) < 1e-12f)
            {
                if (low > 0 || high < 0)
                    return false;
                continue;
            }
            float a = low / step, b = high / step;
            begin = MathF.Max(begin, MathF.Min(a, b));
            end = MathF.Min(end, MathF.Max(a, b));
        }
        if (begin > end)
            return false;

        var longest = Vector3.Abs(path) * (end - begin);
        int pieces = 1 + (int)(Vectors.MaxComponent(longest) / MaxPieceLength);
        for (int piece = 0; piece < pieces; piece++)
        {
            float from = begin + (end - begin) * piece / pieces, to = begin + (end - begin) * (piece + 1) / pieces;
            if (from * Length >= Free)
                break;
            to = MathF.Min(to, Free / Length);
            Vector3 a = space.Center + path * from, b = space.Center + path * to;
            TestCells(Vector3.Min(a, b) - space.Reach, Vector3.Max(a, b) + space.Reach);
        }
        return Free < before;
    }

    void TestCells(Vector3 low, Vector3 high)
    {
        if (!CellRange.TryFind(low, high, out var range))
            return;
        foreach (var (x, y, z) in range.CubesOf(cells, surfaceOnly: true))
            if (space.IsStraight && cells.IsFull(x, y, z))
                TestBox(x, y, z);
            else
                TestCutCube(x, y, z);
    }

    void TestBox(int x, int y, int z)
    {
        // Treats the sphere as a point, and the box as extended and rounded by the sphere's radius.
        Vector3 center = (new Vector3(x, y, z) - space.Center) * space.Size, grown = half + Vector3.One;
        Vector3 a = (center - grown) * inverse, b = (center + grown) * inverse;
        Vector3 near = Vector3.Min(a, b), far = Vector3.Max(a, b);
        float enter = Vectors.MaxComponent(near);
        if (enter >= Free || !(enter <= MathF.Min(far.X, MathF.Min(far.Y, far.Z))) || far.X < 0 || far.Y < 0 || far.Z < 0)
            return;
        var from = -center;
        if (enter < 0)
        {
            var touched = Vector3.Clamp(from, -half, half);
            var away = from - touched;
            float distance = away.LengthSquared();
            if (distance <= TriangleCheck.Touching)
            {
                // Moving away is always possible, and so is any movement from inside.
                if (Vector3.Dot(away, direction) < TriangleCheck.Leaving)
                    SetContact(x, y, z, 0, touched, away);
                return;
            }
            enter = 0;
        }
        var at = from + direction * enter;
        var beside = Vector3.Abs(at) - half;
        if ((beside.X > 0 ? 1 : 0) + (beside.Y > 0 ? 1 : 0) + (beside.Z > 0 ? 1 : 0) > 1)
        {
            // Near an edge: tests the rounded edges at the corner in the direction of movement.
            var corner = new Vector3(
                MathF.CopySign(half.X, beside.X > 0 ? at.X : direction.X),
                MathF.CopySign(half.Y, beside.Y > 0 ? at.Y : direction.Y),
                MathF.CopySign(half.Z, beside.Z > 0 ? at.Z : direction.Z));
            enter = MathF.Min(Rays.ToCapsule(from, direction, corner, corner with { X = -corner.X }, 1),
                MathF.Min(Rays.ToCapsule(from, direction, corner, corner with { Y = -corner.Y }, 1),
                    Rays.ToCapsule(from, direction, corner, corner with { Z = -corner.Z }, 1)));
            if (enter >= Free)
                return;
            at = from + direction * enter;
        }
        var nearest = Vector3.Clamp(at, -half, half);
        SetContact(x, y, z, enter, nearest, at - nearest);
    }

    void SetContact(int x, int y, int z, float distance, Vector3 touched, Vector3 away)
    {
        // A full neighbor on that side is nearer, so there is no edge between the two.
        if (away.X != 0 && IsFull(x + MathF.Sign(away.X), y, z) || away.Y != 0 && IsFull(x, y + MathF.Sign(away.Y), z)
            || away.Z != 0 && IsFull(x, y, z + MathF.Sign(away.Z)))
            return;
        var size = Vector3.Abs(away);
        (X, Y, Z, Free) = (x, y, z, distance);
        Face = size.Y >= size.X && size.Y >= size.Z ? away.Y > 0 ? Face.Top : Face.Bottom
            : size.X >= size.Z ? away.X > 0 ? Face.Right : Face.Left
            : away.Z > 0 ? Face.Back : Face.Front;
        Normal = default;
        Point = new Vector3(x, y, z) + touched / space.Size;
    }

    readonly bool IsFull(int x, int y, int z) => (uint)(x | y | z) < CellGrid.Size && cells.IsFull(x, y, z);

    void TestCutCube(int x, int y, int z)
    {
        var offset = new Vector3(x, y, z) - space.Center;
        Span<Vector3> corners = stackalloc Vector3[8];
        ChunkShape.ReadCorners(cells[x, y, z].Corners, corners);
        foreach (ref var corner in corners)
            corner = space.FromCells(corner + offset);
        for (var face = Face.Top; face <= Face.Right; face++)
        {
            var order = FaceShape.Corners[(int)face];
            for (int i = 0; i < 2; i++)
            {
                var (a, b, c) = ChunkShape.Half(corners, order, i);
                float distance = Free;
                if (!TriangleCheck.CheckTriangle(a, b, c, Vector3.Zero, direction, ref distance, out var point))
                    continue;
                if (cells.IsHidden(x, y, z, face))
                    break;
                (X, Y, Z, Face, Free) = (x, y, z, face, distance);
                Normal = space.NormalToCells(Vector3.Cross(b - a, c - a));
                Point = space.Center + space.ToCells(point);
            }
        }
    }
}
