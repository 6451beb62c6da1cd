namespace Pavuro.Client.Physics;

/// <summary>The cube that a search has found nearest so far.</summary>
struct CubeContact
{
    public ChunkShape Shape;
    public int X, Y, Z;
    public Face Face;
    public float Distance;

    /// <summary>In the world.</summary>
    public Vector3 Point;

    /// <summary>In cells, of any length.</summary>
    public Vector3 Normal;

    public readonly VoxelHit ToHit() => new()
    {
        Point = Point,
        Normal = Vector3.Normalize(Shape.NormalToWorld(Normal)),
        CubePos = Shape.CellAt(X, Y, Z),
        Face = Face,
        IsCubeHit = true,
        WoId = Shape.Model.Id,
        Cube = Shape.Cells[X, Y, Z],
        Distance = Distance,
        Collider = Shape.Collider,
        Transform = Shape.Model.SceneObject.Transform,
        InteractionFlags = Shape.Model.InteractionFlags,
    };
}
