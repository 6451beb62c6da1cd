namespace Pavuro.Cubes;

/// <summary>The cube that a search has found nearest so far.</summary>
public struct CubeContact
{
    public ChunkShape Shape;
    public int X, Y, Z;
    public Face Face;
    public float Distance;

    /// <summary>In the world.</summary>
    public Vector3 Point;

    /// <summary>In cells, of any length; zero for that of a whole face.</summary>
    public Vector3 Normal;

    /// <summary>Written field by field: this is the end of every ray.</summary>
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
