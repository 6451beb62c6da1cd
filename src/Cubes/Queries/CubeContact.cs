namespace Pavuro.Cubes;

/// <summary>The nearest cube that a query has found so far.</summary>
public struct CubeContact
{
    public ChunkShape Shape;
    public int X, Y, Z;
    public Face Face;
    public float Distance;

    /// <summary>In world space.</summary>
    public Vector3 Point;

    /// <summary>In cells, of any length; zero for full faces.</summary>
    public Vector3 Normal;

    /// <summary>Assigns each field separately for speed, because every ray cast ends here.</summary>
    public readonly void Read(Vector3 point, out VoxelHit hit)
    {
        var shape = Shape;
        hit.Point = point;
        hit.Normal = Normal == default ? shape.NormalOf(Face) : shape.NormalToWorld(Normal);
        hit.CubePos = shape.CellAt(X, Y, Z);
        hit.Face = Face;
        hit.IsCubeHit = true;
        hit.WoId = shape.Id;
        hit.Cube = shape.Cells[X, Y, Z];
        hit.Distance = Distance;
        hit.Collider = shape.Collider;
        hit.Transform = shape.Model.SceneObject.Transform;
        hit.InteractionFlags = shape.Model.InteractionFlags;
    }
}
