namespace Pavuro.Cubes;

/// <summary>The first cube or other collider that a ray or moving shape hits.</summary>
public struct VoxelHit
{
    public Vector3 Point;

    /// <summary>Perpendicular to the surface, pointing outwards.</summary>
    public Vector3 Normal;

    /// <summary>For cubes: the cell in the model's grid.</summary>
    public IntVector CubePos;

    public Face Face;
    public bool IsCubeHit;

    /// <summary>Id of the world object.</summary>
    public int WoId;

    /// <summary>Empty if no cube was hit.</summary>
    public CubeCell Cube;

    /// <summary>Distance that the ray or the shape's center moves before the hit.</summary>
    public float Distance;

    public Collider? Collider;

    /// <summary>The transform of the cube model's scene object or of the other collider.</summary>
    public Transform? Transform;

    public InteractionFlags InteractionFlags;

    /// <summary>The material of the hit face; 0 if it isn't a cube's.</summary>
    public readonly byte MaterialId => IsCubeHit ? Cube[Face] : (byte)0;
}
