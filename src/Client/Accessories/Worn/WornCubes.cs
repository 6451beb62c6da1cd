using Pavuro.Cubes;

namespace Pavuro.Client.Accessories;

/// <summary>The cubes of an accessory's part, for detecting clicks.</summary>
public sealed class WornCubes : Component
{
    public required CellGrid Cells { get; set; }

    /// <summary>The model's cell at the corner of the grid.</summary>
    public IntVector First { get; set; }

    /// <summary>The distance to the first cube along a ray, in meters. Null if the ray misses it.</summary>
    public float? DistanceTo(Ray ray)
    {
        var start = Transform.ToLocal(ray.Origin);
        var step = Transform.ToLocal(ray.Origin + ray.Direction) - start;
        // Replaces steps of 0 with tiny ones, because 0 times infinity isn't a number.
        var walk = new CellRayTraversal(start - First.ToVector3(), step + Vector3.CopySign(new(1e-20f), step), float.MaxValue);
        return walk.FindCube(Cells.Solid) ? walk.Distance : null;
    }
}
