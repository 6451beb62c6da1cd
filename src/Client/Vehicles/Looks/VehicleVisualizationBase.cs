using Pavuro.Client.Avatars;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.Themes;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>
/// The visuals and sounds of a vehicle on every client. They depend only on values that all clients know: the vehicle's position and
/// health, and who is in it.
/// </summary>
public abstract class VehicleVisualizationBase : Component, IMovable
{
    /// <summary>In seconds: how long an abandoned vehicle remains, and how long it blinks before that.</summary>
    const float Stay = 30, ExpiryWarning = 3;

    const float BlinkSeconds = 0.3f;

    /// <summary>Minimum speed in meters per second at which the vehicle leaves dust or spray behind.</summary>
    const float MinDustSpeed = 5;

    float previousHealth;
    float? leftAt;
    Vector3 previousPosition;

    public VehicleBlinker Blinker { get; set; } = null!;

    /// <summary>Darkens wrecks.</summary>
    public GreyOutObjectScript Soot { get; set; } = null!;

    public ParticleSystem? Dust { get; set; }

    public ParticleSystem? Spray { get; set; }

    /// <summary>Parts that are only shown nearby.</summary>
    public List<SceneObject> LodSceneObjects { get; set; } = [];

    /// <summary>Distance from the camera in meters at which these parts are hidden.</summary>
    public float CullDistance { get; set; } = 145;

    /// <summary>Maximum distance from the camera in meters at which the vehicle is animated.</summary>
    public float DisableVisualizationDistance { get; set; } = 40;

    /// <summary>Distance of the underside below the vehicle's position.</summary>
    public float Underside { get; set; } = 1;

    public Vector3 Position => Transform.Position;

    /// <summary>Visible speed in meters per second.</summary>
    public Vector3 Velocity { get; private set; }

    public Bounds Bounds => new(Position, new(2 * Underside));

    protected QBVehicleBase Vehicle { get; private set; } = null!;

    protected bool IsOccupied => Vehicle.Seats.OccupiedSeatsCount > 0;

    protected QBAvatar? Driver => Vehicle.GetChild<QBAvatar>();

    public virtual void Init(QBVehicleBase vehicle)
    {
        Vehicle = vehicle;
        previousHealth = vehicle.Health.Value;
        if (vehicle.Group is QBWorldObjectSpawnerVehicle)
        {
            ShowStill(vehicle);
            return;
        }
        vehicle.Health.OnChange += _ => OnHealthChange(vehicle.Health.Value);
        vehicle.Seats.OnSeatOccupiedChange += () => leftAt = IsOccupied ? null : Time.Now;
        vehicle.IsVehicleDead.OnChange += _ => ShowWreck();
        if (vehicle.IsDead)
            ShowWreck();
        Blinker.MeshFilters = [.. Object.GetAllBelow<MeshFilter>(includeInactive: true)];
        Soot.Prepare();
        Blinker.Visible = true;
        Enabled = true;
        Object.Add(new WaterSplashComponent()).Initialize(this);
    }

    /// <summary>Shows a vehicle that can't be driven.</summary>
    public virtual void ShowStill(QBVehicleBase vehicle) => Enabled = false;

    /// <summary>
    /// Adjusts the level of detail to a distance in meters. Without this, the vehicle is only disabled while it is culled.
    /// </summary>
    public void ChangeLOD(float distance)
    {
        foreach (var part in LodSceneObjects)
            part.SetActive(distance < CullDistance);
        if (!Vehicle.IsInSpawner)
            Enabled = distance <= DisableVisualizationDistance;
    }

    /// <summary>The vehicle may have been moved here, which must not count as speed.</summary>
    protected override void OnEnable() => previousPosition = Position;

    protected override void Update()
    {
        if (Time.Delta <= 0)
            return;
        Velocity = (Position - previousPosition) / Time.Delta;
        previousPosition = Position;
        if (leftAt is { } since && Time.Now - since > Stay - ExpiryWarning)
            Blinker.StartBlinking(BlinkType.AboutToExpire, BlinkSeconds);
        ThrowUpGround(new Vector2(Velocity.X, Velocity.Z).Length());
    }

    /// <summary>Attaches the hull that players have built to a part of the visualization.</summary>
    protected static void ParentHullTransformToVisualizationRoot(QBVehicleBase vehicle, SceneObject visualizationRoot) =>
        vehicle.Hull?.SceneObject.SetParent(visualizationRoot, keepWorldPose: false);

    protected virtual void OnHealthChange(float health)
    {
        if (health != previousHealth)
            Blinker.StartBlinking(health < previousHealth ? BlinkType.Damage : BlinkType.Healing, BlinkSeconds);
        previousHealth = health;
    }

    /// <summary>Eased at both ends.</summary>
    protected static float SmoothStep(float a, float b, float t)
    {
        t = Math.Clamp(t, 0, 1);
        return a + (b - a) * (t * t * (3 - 2 * t));
    }

    /// <summary>Starts, stops and adjusts a looping sound.</summary>
    protected static void Sound(AudioSource source, float volume, float pitch)
    {
        (source.Volume, source.Pitch) = (volume, pitch);
        if (volume > 0 == source.IsPlaying)
            return;
        if (volume > 0)
            source.Play();
        else
            source.Stop();
    }

    void ShowWreck()
    {
        if (Vehicle.IsDead)
            Soot.GreyOut();
        else
            Soot.GreyIn();
    }

    void ThrowUpGround(float speed)
    {
        if (Dust == null || Spray == null)
            return;
        var bottom = Position - new Vector3(0, Underside, 0);
        float over = speed > MinDustSpeed
            ? (QBGameControllerBase.WaterPlaneManager.OrNull() is { IsActive: true } water
                ? water.WaterLevel
                : float.NegativeInfinity) - bottom.Y
            : 0;
        bool isWet = speed > MinDustSpeed && over > -0.4f && over < 2 * Underside;
        bool isDusty = speed > MinDustSpeed && over < -0.4f
            && CollisionDetection.QBHit(new(Position, -Vector3.UnitY), out _, Underside + 0.5f, null, (int)LayerFlags.Default);
        (Dust.Emits, Spray.Emits) = (isDusty, isWet);
        Dust.RateFactor = Spray.RateFactor = speed / 15;
        if (isWet)
            Spray.Transform.Position = bottom + new Vector3(0, over, 0);
    }
}
