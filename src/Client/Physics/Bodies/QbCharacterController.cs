namespace Pavuro.Client.Physics;

/// <summary>
/// An upright ellipsoid that moves through the world, stops at what is solid and slides along it. Whoever owns it calls
/// <see cref="Move(Vector3)"/> in a fixed step and reads afterwards how far it came.
/// </summary>
public abstract class QbCharacterController : Component
{
    /// <summary>What stands in a body's way: everything but other players, logic and trigger volumes.</summary>
    public const int LayerMask = ~(int)(LayerFlags.Player | LayerFlags.Logic | LayerFlags.IgnoreRaycast);

    const float NormalOffset = 0.1f, Slimmer = 0.4f;

    [OutlivesSessions("Stays empty.")]
    static readonly List<QBOverlapResult> nothing = [];

    bool sendCollisionData = true;

    /// <summary>Everything that it touches, as it happens.</summary>
    public event Action<QBControllerColliderHit>? OnControllerColliderHit;

    /// <summary>From the scene object to the middle of the ellipsoid.</summary>
    public Vector3 Center { get; private set; }

    public Vector3 ElipsoidRadius { get; private set; }

    public float Radius => ElipsoidRadius.X;

    public float Height => ElipsoidRadius.Y * 2;

    /// <summary><see cref="Center"/> and <see cref="ElipsoidRadius"/> at scale 1.</summary>
    public Vector3 CenterBase { get; private set; }

    /// <inheritdoc cref="CenterBase"/>
    public Vector3 RadiusBase { get; private set; }

    /// <summary>How far it came in the last move, in metres.</summary>
    public Vector3 Velocity { get; set; }

    /// <summary>
    /// The normal of the ground along which the next move goes; zero in the air. Walls don't turn such a way upwards.
    /// </summary>
    public Vector3 Footing { get; set; }

    /// <summary>In the last move an edge has lifted it. That is no speed with which to go on upwards.</summary>
    public bool SteppedUp { get; protected set; }

    /// <summary>Ids of world objects that it passes through: its owner's.</summary>
    public HashSet<int>? IgnoreWoIds { get; set; }

    /// <summary>From inside the ellipsoid on, feeling for the ground begins: what it stands on is never missed.</summary>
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

    /// <summary>Moves by a way in the world, as far as there is room.</summary>
    public abstract void Move(Vector3 motion);

    /// <inheritdoc cref="Move(Vector3)"/>
    /// <param name="sendCollisionData">False when nobody shall hear of what it touches.</param>
    public void Move(Vector3 motion, bool sendCollisionData)
    {
        this.sendCollisionData = sendCollisionData;
        Move(motion);
        this.sendCollisionData = true;
    }

    /// <summary>Leaves what has moved into it by the shortest way. False when there is no room.</summary>
    public abstract bool PushOut();

    public bool CheckOverLap() => OverlapCheckCollision(Transform.Position + Center);

    /// <param name="position">Of the ellipsoid's centre.</param>
    public bool OverlapCheckCollision(Vector3 position) =>
        QBElipsoidOverlapCheck.ElipsoidOverlapCheckBool(ElipsoidRadius, position, Quaternion.Identity, LayerMask, IgnoreWoIds);

    /// <summary>To be looked at only.</summary>
    public List<QBOverlapResult> GetOverlappingObjects() => !CheckOverLap() ? nothing
        : QBElipsoidOverlapCheck.ElipsoidOverlapCheckSector(ElipsoidRadius, Transform.Position + Center, Quaternion.Identity,
            LayerMask, IgnoreWoIds);

    /// <summary>Feels for something in a direction without moving.</summary>
    /// <param name="motion">The way that it is about to go, for whoever hears of the touch.</param>
    public bool TestWithOutSliding(float distance, Vector3 direction, Vector3 motion, out QBControllerColliderHit colliderHit)
    {
        direction = Vectors.Normalize(direction);
        if (!Feel(1, distance, direction, motion, out colliderHit))
            return false;
        // Beside a steep slope or an edge at the hip a slimmer body finds what the feet stand on.
        if (IsSteep(colliderHit) && Feel(Slimmer, distance, direction, motion, out var below))
        {
            if (below.IsEdge)
                below = new(below.Hit, Transform.Position + Center, direction, ElipsoidRadius, motion, testWithOutMoving: true);
            if (!IsSteep(below))
                colliderHit = below;
        }
        SendCharacterCollision(colliderHit);
        return true;
    }

    /// <summary>Down the slope that was touched; zero on level ground, straight down at a wall.</summary>
    public static Vector3 GetGradientDirection(Vector3 slopeNormal)
    {
        if (slopeNormal.Y == 0)
            return -Vector3.UnitY;
        var downhill = slopeNormal * slopeNormal.Y - Vector3.UnitY;
        return downhill.LengthSquared() < 1e-6f ? Vector3.Zero : Vector3.Normalize(downhill);
    }

    /// <summary>The same body on another scene object, with its middle at a seat.</summary>
    public abstract QbCharacterController CloneToSceneObject(SceneObject targetSceneObject, Transform seat);

    protected void SendCharacterCollision(in QBControllerColliderHit hit)
    {
        if (sendCollisionData)
            OnControllerColliderHit?.Invoke(hit);
    }

    static bool IsSteep(in QBControllerColliderHit hit) => hit.SlopeNormal.Y is > QBControllerColliderHit.SteepestFooting and < 0.5f;

    bool Feel(float width, float distance, Vector3 direction, Vector3 motion, out QBControllerColliderHit colliderHit)
    {
        var radius = new Vector3(ElipsoidRadius.X * width, ElipsoidRadius.Y - OffsetFactor, ElipsoidRadius.Z * width);
        var ray = new Ray(Transform.Position + Center, direction);
        bool found = CollisionDetection.QBElipsoidCast(ray, radius, OffsetFactor + distance, out var hit, IgnoreWoIds, LayerMask);
        colliderHit = found ? new(hit, ray.Origin, direction, radius, motion, testWithOutMoving: true) : default;
        return found;
    }
}
