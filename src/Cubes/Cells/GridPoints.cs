namespace Pavuro.Cubes;

/// <summary>The grids to which cubes and objects are aligned.</summary>
public static class GridPoints
{
    /// <summary>The size of a cell, and of the steps in which corners move.</summary>
    public const float Gridsize = 1, CubeSegmentSize = 0.25f;

    public const float LowestCubeSize = 0.0625f, NoneGridSize = 0.0625f;

    /// <summary>The maximum size of a model in cells.</summary>
    public static IntVector CubeConstraint => new(24, 24, 24);

    public static Vector3 CubeConstraintVector3 => CubeConstraint.ToVector3();

    /// <summary>The nearest position in a rotated grid at which an object with the given scale has its sides on grid planes.</summary>
    public static Vector3 GetClosestGridPoint(Vector3 position, Quaternion rotation, float gridSize, Vector3 scale)
    {
        var offset = Vector3.Transform(scale, rotation) * 0.5f;
        var steps = Vector3.Transform(position - offset, Quaternion.Conjugate(rotation)) / gridSize;
        return Vector3.Transform(Round(steps) * gridSize, rotation) + offset;
    }

    /// <summary>The cell that is nearest to a world position, or with floor, the cell with the rounded-down local position.</summary>
    public static IntVector WorldToLocal(SceneObject model, Vector3 point, bool floor)
    {
        var local = model.Transform.ToLocal(point);
        var cell = floor ? Floor(local) : Round(local);
        return new(cell.X, cell.Y, cell.Z);
    }

    /// <summary>The world position of a cell's center.</summary>
    public static Vector3 LocalToWorld(SceneObject model, IntVector cell) => model.Transform.ToWorld(cell.ToVector3());

    /// <summary>Rounds a position down to the cell grid, with each cell divided into segments.</summary>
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

    /// <summary>The chunk that contains a cell. Chunks are centered on the multiples of their size, a power of two.</summary>
    public static IntVector CubePosToChunk(IntVector cell, int chunkSize)
    {
        int half = chunkSize / 2, shift = BitOperations.Log2((uint)chunkSize);
        return new(cell.X + half >> shift, cell.Y + half >> shift, cell.Z + half >> shift);
    }

    static Vector3 Round(Vector3 v) => new(MathF.Round(v.X), MathF.Round(v.Y), MathF.Round(v.Z));

    static Vector3 Floor(Vector3 v) => new(MathF.Floor(v.X), MathF.Floor(v.Y), MathF.Floor(v.Z));
}
