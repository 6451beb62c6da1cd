using Pavuro.Cubes;

namespace Pavuro.Client.Cosmetics;

/// <summary>The cubes of a part of something worn, for whoever points at it.</summary>
public sealed class WornCubes : Component
{
    public required CellGrid Cells { get; set; }

    /// <summary>The cell of the model that lies in the grid's corner.</summary>
    public IntVector First { get; set; }

    /// <summary>How far along a ray the first cube lies, in metres; null where it passes by.</summary>
    public float? DistanceTo(Ray ray)
    {
        var start = Transform.ToLocal(ray.Origin);
        var step = Transform.ToLocal(ray.Origin + ray.Direction) - start;
        // An axis that the ray doesn't follow gets a tiny step: no infinity times 0.
        var walk = new CellWalk(start - First.ToVector3(), step + Vector3.CopySign(new(1e-20f), step), float.MaxValue);
        return walk.FindCube(Cells.Solid) ? walk.Distance : null;
    }
}
