namespace Pavuro.Cubes;

/// <summary>What a ray or a moving shape met first: a cube, or another collider.</summary>
public struct VoxelHit
{
    public Vector3 Point;

    /// <summary>Stands on the surface, away from what was hit.</summary>
    public Vector3 Normal;

    /// <summary>Of a cube: its cell in the model's grid.</summary>
    public IntVector CubePos;

    public Face Face;
    public bool IsCubeHit;

    /// <summary>Id of the world object.</summary>
    public int WoId;

    /// <summary>Empty when no cube was hit.</summary>
    public CubeCell Cube;

    /// <summary>How far the ray or the shape's centre goes until then.</summary>
    public float Distance;

    public Collider? Collider;

    /// <summary>Of the cube model's scene object, or of the other collider.</summary>
    public Transform? Transform;

    public InteractionFlags InteractionFlags;

    /// <summary>Of the face that was hit; 0 when it is no cube's.</summary>
    public readonly byte MaterialId => IsCubeHit ? Cube[Face] : (byte)0;
}
