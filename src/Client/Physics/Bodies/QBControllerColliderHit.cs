using Pavuro.Cubes;

namespace Pavuro.Client.Physics;

/// <summary>Contact of a body with something solid, found while moving or while checking for ground.</summary>
public readonly struct QBControllerColliderHit
{
    /// <summary>Faces whose normal points further up than this count as ground, however steep, because feet can hold on to them.</summary>
    public const float SteepestFooting = 0.01f;

    /// <param name="position">Center of the ellipsoid where the movement started.</param>
    /// <param name="way">Movement in world space during one step.</param>
    /// <param name="testWithOutMoving">Whether the body only checked for a contact.</param>
    public QBControllerColliderHit(in VoxelHit hit, Vector3 position, Vector3 direction, Vector3 elipsoidRadius, Vector3 way,
        bool testWithOutMoving)
    {
        Hit = hit;
        PositionTouchingHit = position + direction * hit.Distance;
        MoveDirection = Vectors.Normalize(way);
        // Without cubes, the ellipsoid is approximated by spheres, and the surface's own normal is more accurate.
        SlopeNormal = hit.IsCubeHit ? Vectors.Normalize((PositionTouchingHit - hit.Point) / (elipsoidRadius * elipsoidRadius)) : hit.Normal;
        ElipsoidNormal = Vectors.Normalize(PositionTouchingHit - hit.Point);
        ImpactVelocity = way / Time.Delta;
        Material = QBMaterialRepository.Current.GetMaterial(hit.MaterialId);
        TestWithOutMoving = testWithOutMoving;
    }

    public VoxelHit Hit { get; }

    /// <summary>Center of the ellipsoid at the contact.</summary>
    public Vector3 PositionTouchingHit { get; }

    public Vector3 MoveDirection { get; }

    /// <summary>Direction from the contact point to the center of the ellipsoid.</summary>
    public Vector3 ElipsoidNormal { get; }

    /// <summary>Normal of the surface on which the ellipsoid rests. On an edge it lies between the normals of the two faces.</summary>
    public Vector3 SlopeNormal { get; }

    /// <summary>In meters per second.</summary>
    public Vector3 ImpactVelocity { get; }

    public QBMaterial Material { get; }

    /// <summary>Whether the body didn't move and only checked for ground.</summary>
    public bool TestWithOutMoving { get; }

    /// <summary>Whether an edge was touched rather than the inside of a face. That is a step, unless it is high.</summary>
    public bool IsEdge => Vector3.Dot(SlopeNormal, Hit.Normal) <= 0.99f;

    /// <summary>Whether it is a face that is too steep to walk up.</summary>
    public bool IsWall => SlopeNormal.Y <= SteepestFooting && !IsEdge;
}
