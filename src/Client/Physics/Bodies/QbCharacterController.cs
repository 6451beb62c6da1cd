namespace Pavuro.Client.Physics;

/// <summary>
/// An upright ellipsoid that moves through the world, stops at solid objects and slides along them. The owner calls
/// <see cref="Move(Vector3)"/> in a fixed step and then reads how far it moved.
/// </summary>
public abstract class QbCharacterController : Component
{
    /// <summary>Layers that block a body: everything except other players, logic and trigger volumes.</summary>
    public const int LayerMask = ~(int)(LayerFlags.Player | LayerFlags.Logic | LayerFlags.IgnoreRaycast);

    const float NormalOffset = 0.1f, SlimWidth = 0.4f;

    [OutlivesSessions("Always empty.")]
    static readonly List<QBOverlapResult> nothing = [];

    bool sendCollisionData = true;

    /// <summary>Raised for every contact, while moving.</summary>
    public event Action<QBControllerColliderHit>? OnControllerColliderHit;

    /// <summary>Offset from the scene object to the center of the ellipsoid.</summary>
    public Vector3 Center { get; private set; }

    public Vector3 ElipsoidRadius { get; private set; }

    public float Radius => ElipsoidRadius.X;

    public float Height => ElipsoidRadius.Y * 2;

    /// <summary><see cref="Center"/> and <see cref="ElipsoidRadius"/> at scale 1.</summary>
    public Vector3 CenterBase { get; private set; }

    /// <inheritdoc cref="CenterBase"/>
    public Vector3 RadiusBase { get; private set; }

    /// <summary>Distance covered in the last move, in meters.</summary>
    public Vector3 Velocity { get; set; }

    /// <summary>
    /// The normal of the ground along which the next move goes; zero in the air. Walls don't deflect such a movement upward.
    /// </summary>
    public Vector3 Footing { get; set; }

    /// <summary>Whether an edge lifted the body in the last move. This must not count as upward speed.</summary>
    public bool SteppedUp { get; protected set; }

    /// <summary>Ids of world objects that the body passes through: its owner and the owner's parts.</summary>
    public HashSet<int>? IgnoreWoIds { get; set; }

    /// <summary>The check for ground starts this far inside the ellipsoid, so that it never misses the ground below.</summary>
    protected float OffsetFactor { get; private set; } = NormalOffset;

    public void Init(float radius, float height, Vector3 center)
    {
        Center = CenterBase = center;
        ElipsoidRadius = RadiusBase = new(radius, height * 0.5f, radius);
    }

    public void SetScale(float scale)
    {
        Center = CenterBase * scale;
        ElipsoidRadius = RadiusBase * scale;
        OffsetFactor = NormalOffset * scale;
    }

    /// <summary>Moves by a vector in world space, as far as there is room.</summary>
    public abstract void Move(Vector3 motion);

    /// <inheritdoc cref="Move(Vector3)"/>
    /// <param name="sendCollisionData">False if no contacts should be reported.</param>
    public void Move(Vector3 motion, bool sendCollisionData)
    {
        this.sendCollisionData = sendCollisionData;
        Move(motion);
        this.sendCollisionData = true;
    }

    /// <summary>Moves the shortest way out of objects that have moved into the body. False if there is no room.</summary>
    public abstract bool PushOut();

    /// <summary>Whether there is room at a position, or so close to it that <see cref="PushOut"/> finds it.</summary>
    /// <param name="position">Center of the ellipsoid.</param>
    public abstract bool HasRoomAt(Vector3 position);

    /// <summary>Whether the body couldn't move at a position, because its center would be inside a cube.</summary>
    /// <param name="position">Center of the ellipsoid.</param>
    public bool IsBuriedAt(Vector3 position)
    {
        QBElipsoidOverlapCheck.PushOut(ElipsoidRadius, position, LayerMask, IgnoreWoIds, out bool isBuried);
        return isBuried;
    }

    /// <summary>Returns the next position above the given one where nothing is in the way, or the same one if there is none.</summary>
    /// <param name="position">Of the scene object.</param>
    public Vector3 FindRoomAbove(Vector3 position)
    {
        int up = 0;
        while (up < Lives.MaxLift && OverlapCheckCollision(position + Center + Vector3.UnitY * up))
            up++;
        return up < Lives.MaxLift ? position + Vector3.UnitY * up : position;
    }

    public bool CheckOverLap() => OverlapCheckCollision(Transform.Position + Center);

    /// <param name="position">Center of the ellipsoid.</param>
    public bool OverlapCheckCollision(Vector3 position) =>
        QBElipsoidOverlapCheck.ElipsoidOverlapCheckBool(ElipsoidRadius, position, Quaternion.Identity, LayerMask, IgnoreWoIds);

    /// <summary>Read-only.</summary>
    public List<QBOverlapResult> GetOverlappingObjects() => !CheckOverLap() ? nothing
        : QBElipsoidOverlapCheck.ElipsoidOverlapCheckSector(ElipsoidRadius, Transform.Position + Center, Quaternion.Identity,
            LayerMask, IgnoreWoIds);

    /// <summary>Checks for something solid in a direction without moving.</summary>
    /// <param name="motion">The movement that will follow, for the reported contact.</param>
    public bool TestWithOutSliding(float distance, Vector3 direction, Vector3 motion, out QBControllerColliderHit colliderHit)
    {
        direction = Vectors.Normalize(direction);
        if (!Cast(1, distance, direction, motion, out colliderHit))
            return false;
        // Next to a steep slope or an edge at hip height, a slimmer body finds what the feet stand on.
        if (IsSteep(colliderHit) && Cast(SlimWidth, distance, direction, motion, out var below))
        {
            if (below.IsEdge)
                below = new(below.Hit, Transform.Position + Center, direction, ElipsoidRadius, motion, testWithOutMoving: true);
            if (!IsSteep(below))
                colliderHit = below;
        }
        SendCharacterCollision(colliderHit);
        return true;
    }

    /// <summary>The downhill direction of the touched slope; zero on level ground, straight down at a wall.</summary>
    public static Vector3 GetGradientDirection(Vector3 slopeNormal)
    {
        if (slopeNormal.Y == 0)
            return -Vector3.UnitY;
        var downhill = slopeNormal * slopeNormal.Y - Vector3.UnitY;
        return downhill.LengthSquared() < 1e-6f ? Vector3.Zero : Vector3.Normalize(downhill);
    }

    /// <summary>Creates the same body on another scene object, centered on a seat.</summary>
    public abstract QbCharacterController CloneToSceneObject(SceneObject targetSceneObject, Transform seat);

    protected void SendCharacterCollision(in QBControllerColliderHit hit)
    {
        if (sendCollisionData)
            OnControllerColliderHit?.Invoke(hit);
    }

    static bool IsSteep(in QBControllerColliderHit hit) => hit.SlopeNormal.Y is > QBControllerColliderHit.SteepestFooting and < 0.5f;

    bool Cast(float width, float distance, Vector3 direction, Vector3 motion, out QBControllerColliderHit colliderHit)
    {
        var radius = new Vector3(ElipsoidRadius.X * width, ElipsoidRadius.Y - OffsetFactor, ElipsoidRadius.Z * width);
        var ray = new Ray(Transform.Position + Center, direction);
        bool found = CollisionDetection.QBElipsoidCast(ray, radius, OffsetFactor + distance, out var hit, IgnoreWoIds, LayerMask);
        colliderHit = found ? new(hit, ray.Origin, direction, radius, motion, testWithOutMoving: true) : default;
        return found;
    }
}
