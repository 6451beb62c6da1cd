using Pavuro.Cubes;

namespace Pavuro.Client.Physics;

/// <summary>A body's touch with something, be it on its way or by feeling for the ground.</summary>
public readonly struct QBControllerColliderHit
{
    /// <summary>Faces whose normal points up by more are ground, however steep: feet find hold there.</summary>
    public const float SteepestFooting = 0.01f;

    /// <param name="position">The ellipsoid's centre where the way began.</param>
    /// <param name="way">In the world, for the length of a step.</param>
    /// <param name="testWithOutMoving">The body only felt for it.</param>
    public QBControllerColliderHit(in VoxelHit hit, Vector3 position, Vector3 direction, Vector3 elipsoidRadius, Vector3 way,
        bool testWithOutMoving)
    {
        Hit = hit;
        PositionTouchingHit = position + direction * hit.Distance;
        MoveDirection = Vectors.Normalize(way);
        // Balls stand in for the ellipsoid where no cube is hit: there the surface's own normal is the better one.
        SlopeNormal = hit.IsCubeHit ? Vectors.Normalize((PositionTouchingHit - hit.Point) / (elipsoidRadius * elipsoidRadius)) : hit.Normal;
        ElipsoidNormal = Vectors.Normalize(PositionTouchingHit - hit.Point);
        ImpactVelocity = way / Time.Delta;
        Material = QBMaterialRepository.Current.GetMaterial(hit.MaterialId);
        TestWithOutMoving = testWithOutMoving;
    }

    public VoxelHit Hit { get; }

    /// <summary>The ellipsoid's centre at the touch.</summary>
    public Vector3 PositionTouchingHit { get; }

    public Vector3 MoveDirection { get; }

    /// <summary>From the touched point to the ellipsoid's centre.</summary>
    public Vector3 ElipsoidNormal { get; }

    /// <summary>Of the surface on which the ellipsoid rests there: on an edge, somewhere between those of the two faces.</summary>
    public Vector3 SlopeNormal { get; }

    /// <summary>Metres a second.</summary>
    public Vector3 ImpactVelocity { get; }

    public QBMaterial Material { get; }

    /// <summary>The body didn't move: it felt for the ground.</summary>
    public bool TestWithOutMoving { get; }

    /// <summary>Not the inside of a face was touched: a step, unless it is high.</summary>
    public bool IsEdge => Vector3.Dot(SlopeNormal, Hit.Normal) <= 0.99f;

    /// <summary>A face on which nobody can walk up.</summary>
    public bool IsWall => SlopeNormal.Y <= SteepestFooting && !IsEdge;
}
