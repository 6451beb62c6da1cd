namespace Pavuro.Cubes;

/// <summary>The grids that cubes and things stand on.</summary>
public static class GridPoints
{
    /// <summary>The size of a cell, and of the steps in which corners move.</summary>
    public const float Gridsize = 1, CubeSegmentSize = 0.25f;

    public const float LowestCubeSize = 0.0625f, NoneGridSize = 0.0625f;

    /// <summary>The largest model that can be built, in cells.</summary>
    public static IntVector CubeConstraint => new(24, 24, 24);

    public static Vector3 CubeConstraintVector3 => CubeConstraint.ToVector3();

    /// <summary>
    /// The point of a turned grid nearest to a place, such that an object of that scale has its sides on grid planes there.
    /// </summary>
    public static Vector3 GetClosestGridPoint(Vector3 position, Quaternion rotation, float gridSize, Vector3 scale)
    {
        var offset = Vector3.Transform(scale, rotation) * 0.5f;
        var steps = Vector3.Transform(position - offset, Quaternion.Conjugate(rotation)) / gridSize;
        return Vector3.Transform(Round(steps) * gridSize, rotation) + offset;
    }

    /// <summary>The cell that is nearest to a point of the world, or that has it above its lower border when floored.</summary>
    public static IntVector WorldToLocal(SceneObject model, Vector3 point, bool floor)
    {
        var local = model.Transform.ToLocal(point);
        var cell = floor ? Floor(local) : Round(local);
        return new(cell.X, cell.Y, cell.Z);
    }

    /// <summary>The middle of a cell in the world.</summary>
    public static Vector3 LocalToWorld(SceneObject model, IntVector cell) => model.Transform.ToWorld(cell.ToVector3());

    /// <summary>Snaps a point down to the cells' own grid, each cell cut into segments.</summary>
    public static Vector3 WorldPosToValidGridPos(SceneObject model, Vector3 point, int segments)
    {
        if (segments < 1)
        {
            Log.Error("CubeSegments is at least 1");
            segments = 1;
        }
        float step = (float)Math.Round(1.0 / segments, 2);
        var local = model.Transform.ToLocal(point);
        var border = Floor(local) - new Vector3(0.5f);
        return model.Transform.ToWorld(border + step * Floor((local - border) / step));
    }

    /// <summary>The chunk of a cell. Chunks lie centred on the multiples of their size, a power of two.</summary>
    public static IntVector CubePosToChunk(IntVector cell, int chunkSize)
    {
        int half = chunkSize / 2, shift = BitOperations.Log2((uint)chunkSize);
        return new(cell.X + half >> shift, cell.Y + half >> shift, cell.Z + half >> shift);
    }

    static Vector3 Round(Vector3 v) => new(MathF.Round(v.X), MathF.Round(v.Y), MathF.Round(v.Z));

    static Vector3 Floor(Vector3 v) => new(MathF.Floor(v.X), MathF.Floor(v.Y), MathF.Floor(v.Z));
}
