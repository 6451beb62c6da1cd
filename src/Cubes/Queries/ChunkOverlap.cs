namespace Pavuro.Cubes;

/// <summary>Tests a static ellipsoid against the cubes of one chunk.</summary>
readonly ref struct ChunkOverlap(CellGrid cells, ElipsoidSpace space)
{
    public CellRange.Enumerator Candidates(bool surfaceOnly) =>
        (CellRange.TryFind(space.Center - space.Reach, space.Center + space.Reach, out var range) ? range : CellRange.Empty)
            .CubesOf(cells, surfaceOnly);

    public bool Touches(int x, int y, int z)
    {
        var offset = new Vector3(x, y, z) - space.Center;
        if (space.IsStraight && cells.IsFull(x, y, z))
            return NearestOfBox(offset).LengthSquared() < 1;

        Span<Vector3> corners = stackalloc Vector3[8];
        ReadCorners(x, y, z, offset, corners);
        // The number of times that a line from the center leaves the cube, minus the number of times that it enters: 0 if the center is
        // outside.
        int crossings = 0;
        foreach (var order in FaceShape.Corners)
        {
            for (int i = 0; i < 2; i++)
            {
                var (a, b, c) = ChunkShape.Half(corners, order, i);
                if (Triangles.ClosestPoint(Vector3.Zero, a, b, c).LengthSquared() < 1)
                    return true;
                // Not parallel to an axis, because it would hit edges.
                var line = new Vector3(0.31f, 0.87f, 0.38f);
                if (!float.IsInfinity(Triangles.Ray(Vector3.Zero, line, a, b, c)))
                    crossings += Vector3.Dot(Vector3.Cross(b - a, c - a), line) > 0 ? 1 : -1;
            }
        }
        return crossings != 0;
    }

    /// <summary>
    /// Finds the direction and distance, in cells, to move the ellipsoid out of a cube, if it is deeper than the previous result. A depth
    /// of 1 means that its center is inside.
    /// </summary>
    public bool Deeper(int x, int y, int z, ref float depth, ref Vector3 push)
    {
        var offset = new Vector3(x, y, z) - space.Center;
        if (space.IsStraight && cells.IsFull(x, y, z))
        {
            var toward = NearestOfBox(offset);
            return !IsCovered(x, y, z, -toward) && Deeper(toward, ref depth, ref push);
        }
        Span<Vector3> corners = stackalloc Vector3[8];
        ReadCorners(x, y, z, offset, corners);
        bool found = false, isInside = true;
        for (var face = Face.Top; face <= Face.Right; face++)
        {
            for (int i = 0; i < 2; i++)
            {
                var (a, b, c) = ChunkShape.Half(corners, FaceShape.Corners[(int)face], i);
                // Only faces that are turned toward the center can have been crossed.
                if (Vector3.Dot(Vector3.Cross(b - a, c - a), a) >= 0)
                    continue;
                isInside = false;
                if (!cells.IsHidden(x, y, z, face))
                    found |= Deeper(Triangles.ClosestPoint(Vector3.Zero, a, b, c), ref depth, ref push);
            }
        }
        return isInside ? Deeper(Vector3.Zero, ref depth, ref push) : found;
    }

    bool Deeper(Vector3 nearest, ref float depth, ref Vector3 push)
    {
        float distance = nearest.Length();
        if (1 - distance <= depth)
            return false;
        depth = 1 - distance;
        push = distance > 0 ? space.ToCells(nearest * (-depth / distance)) : Vector3.Zero;
        return true;
    }

    Vector3 NearestOfBox(Vector3 offset)
    {
        Vector3 center = offset * space.Size, half = space.Size * 0.5f;
        return Vector3.Clamp(Vector3.Zero, center - half, center + half);
    }

    // A full neighbor on that side is nearer.
    bool IsCovered(int x, int y, int z, Vector3 away) =>
        away.X != 0 && IsFull(x + MathF.Sign(away.X), y, z) || away.Y != 0 && IsFull(x, y + MathF.Sign(away.Y), z)
        || away.Z != 0 && IsFull(x, y, z + MathF.Sign(away.Z));

    bool IsFull(int x, int y, int z) => (uint)(x | y | z) < CellGrid.Size && cells.IsFull(x, y, z);

    void ReadCorners(int x, int y, int z, Vector3 offset, Span<Vector3> corners)
    {
        ChunkShape.ReadCorners(cells[x, y, z].Corners, corners);
        foreach (ref var corner in corners)
            corner = space.FromCells(corner + offset);
    }
}
