using Pavuro.Client.Avatar;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.Themes;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>
/// What is seen and heard of a vehicle on every client. It goes by what all of them know: where the vehicle is, how it fares, and who sits
/// in it.
/// </summary>
public abstract class VehicleVisualizationBase : Component, IMovable
{
    /// <summary>Seconds after which a vehicle goes that was left, and for which it tells so.</summary>
    const float Stay = 30, Farewell = 3;

    const float BlinkSeconds = 0.3f;

    /// <summary>Metres a second from which on the ground or the water flies up behind it.</summary>
    const float Dusty = 5;

    float previousHealth;
    float? leftAt;
    Vector3 previousPosition;

    public VehicleBlinker Blinker { get; set; } = null!;

    /// <summary>Blackens what has burnt out.</summary>
    public GreyOutObjectScript Soot { get; set; } = null!;

    public ParticleSystem? Dust { get; set; }

    public ParticleSystem? Spray { get; set; }

    /// <summary>What is only worth seeing from near by.</summary>
    public List<SceneObject> LodSceneObjects { get; set; } = [];

    /// <summary>Metres from the eye from which on those are gone.</summary>
    public float CullDistance { get; set; } = 145;

    /// <summary>Metres from the eye up to which it moves.</summary>
    public float DisableVisualizationDistance { get; set; } = 40;

    /// <summary>How far its bottom is below its position.</summary>
    public float Underside { get; set; } = 1;

    public Vector3 Position => Transform.Position;

    /// <summary>Metres a second, as it is seen.</summary>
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

    /// <summary>One that nobody will drive.</summary>
    public virtual void ShowStill(QBVehicleBase vehicle) => Enabled = false;

    /// <summary>For whoever knows how far away it is, in metres. Otherwise it sleeps when it is out of sight.</summary>
    public void ChangeLOD(float distance)
    {
        foreach (var part in LodSceneObjects)
            part.SetActive(distance < CullDistance);
        if (!Vehicle.IsInSpawner)
            Enabled = distance <= DisableVisualizationDistance;
    }

    /// <summary>The vehicle was put there: that is no way on which it was fast.</summary>
    protected override void OnEnable() => previousPosition = Position;

    protected override void Update()
    {
        if (Time.Delta <= 0)
            return;
        Velocity = (Position - previousPosition) / Time.Delta;
        previousPosition = Position;
        if (leftAt is { } since && Time.Now - since > Stay - Farewell)
            Blinker.StartBlinking(BlinkType.AboutToExpire, BlinkSeconds);
        ThrowUpGround(new Vector2(Velocity.X, Velocity.Z).Length());
    }

    /// <summary>What players have built of the vehicle moves with a part of this.</summary>
    protected static void ParentHullTransformToVisualizationRoot(QBVehicleBase vehicle, SceneObject visualizationRoot) =>
        vehicle.Hull?.SceneObject.SetParent(visualizationRoot, keepWorldPose: false);

    protected virtual void OnHealthChange(float health)
    {
        if (health != previousHealth)
            Blinker.StartBlinking(health < previousHealth ? BlinkType.Damage : BlinkType.Healing, BlinkSeconds);
        previousHealth = health;
    }

    /// <summary>Slow at both ends.</summary>
    protected static float SmoothStep(float a, float b, float t)
    {
        t = Math.Clamp(t, 0, 1);
        return a + (b - a) * (t * t * (3 - 2 * t));
    }

    /// <summary>Starts, stops and tunes a sound that goes on while something does.</summary>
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
    }

    void ThrowUpGround(float speed)
    {
        if (Dust == null || Spray == null)
            return;
        var bottom = Position - new Vector3(0, Underside, 0);
        float over = speed > Dusty
            ? (QBGameControllerBase.WaterPlaneManager.OrNone() is { IsActive: true } water
                ? water.WaterLevel
                : float.NegativeInfinity) - bottom.Y
            : 0;
        bool isWet = speed > Dusty && over > -0.4f && over < 2 * Underside;
        bool isDusty = speed > Dusty && over < -0.4f
            && CollisionDetection.QBHit(new(Position, -Vector3.UnitY), out _, Underside + 0.5f, null, (int)LayerFlags.Default);
        (Dust.Emits, Spray.Emits) = (isDusty, isWet);
        Dust.RateFactor = Spray.RateFactor = speed / 15;
        if (isWet)
            Spray.Transform.Position = bottom + new Vector3(0, over, 0);
    }
}
