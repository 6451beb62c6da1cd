/*
 * Derives the hull's tilt, bobbing, sound and thruster size in each frame from how far the vehicle
 * has turned and moved since the last one. Init attaches the player-built hull and stores the rest
 * pose; Update then lets smoothed values chase their targets and writes the result to HullRoot.
 * The damage effects run apart from this: they change only in Init and OnHealthChange, so they
 * stay current while the animation is disabled.
 */
namespace Pavuro.Client.Vehicles;

/// <summary>Makes the hull bob, lean into curves and pitch up while accelerating. Smoke and fire increase with the damage.</summary>
public sealed class HoverCraftVisualization : VehicleVisualizationBase
{
    const float HoverPeriod = 0.8f, HoverAmplitude = 0.2f;
    const float RotateRollFactor = 7, RollSpeed = 9.5f, RollMax = 20;
    const float PitchFactor = 0.4f, PitchSpeedTime = 10, PitchMax = 14, SmoothMoveSpeedTime = 5;

    /// <summary>Angles below this count as 0 degrees.</summary>
    const float Level = 0.0001f;

    const float DamageParticleFactor = 10, FireShare = 0.3f, MinVolume = 0.03f, MaxVolumeSpeed = 70;

    /// <summary>
    /// Carried over from frame to frame. angleDiff and smoothPitch are in degrees and may exceed
    /// the limits, which apply only when the pose is written.
    /// </summary>
    float angleDiff, smoothMoveSpeed, smoothAcceleration, smoothPitch;
    Vector3 smoothVelocity, basePosition;
    Vector3 previousForward;

    /// <summary>Everything that moves with the hull.</summary>
    public required Transform HullRoot { get; set; }

    /// <summary>The parent of the hull that players have built.</summary>
    public required SceneObject HullMount { get; set; }

    /// <summary>Position of the floating hull, relative to the template.</summary>
    public Vector3 HoverOffset { get; set; }

    public required ParticleSystem DamageSmoke { get; set; }

    public required ParticleSystem Fire { get; set; }

    public ParticleSystem[] Thrusters { get; set; } = [];

    public required AudioSource Moving { get; set; }

    public override void Init(QBVehicleBase vehicle)
    {
        // Must precede base.Init, which collects the meshes below this object for the blinker. A
        // hull attached later would not blink.
        ParentHullTransformToVisualizationRoot(vehicle, HullMount);
        base.Init(vehicle);
        (basePosition, previousForward) = (HullRoot.LocalPosition, Transform.Forward);
        ShowDamage(vehicle.Health.Value);
    }

    public override void ShowStill(QBVehicleBase vehicle)
    {
        ParentHullTransformToVisualizationRoot(vehicle, HullMount);
        base.ShowStill(vehicle);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        smoothMoveSpeed = smoothPitch = 0;
        // Otherwise a turn made while disabled would count as a single frame's: 90 degrees in 0.02
        // seconds would aim for a roll of about 550 degrees.
        previousForward = Transform.Forward;
    }

    protected override void Update()
    {
        base.Update();
        if (Time.Delta <= 0)
            return;
        float dt = Time.Delta;
        float turned = Vectors.SignedAngle(previousForward, Transform.Forward, Vector3.UnitY) * (MathF.PI / 180);
        previousForward = Transform.Forward;
        // The turn rate in radians per second times 7 is the target in degrees, so 1 rad/s leans
        // by 7 and the limit of 20 is reached near 2.9.
        angleDiff = SmoothStep(angleDiff, turned / dt * RotateRollFactor, dt * RollSpeed);
        if (MathF.Abs(angleDiff) < Level)
            angleDiff = 0;

        var velocity = Velocity with { Y = 0 };
        float before = smoothMoveSpeed;
        smoothMoveSpeed = SmoothStep(before, velocity.Length(), dt * SmoothMoveSpeedTime);
        smoothVelocity = Vectors.Lerp(smoothVelocity, velocity, dt * SmoothMoveSpeedTime);
        // The smoothed speed has no sign, so a gain while moving backward is negated to count as
        // backward acceleration.
        float acceleration = (smoothMoveSpeed - before) / dt * (Vector3.Dot(Transform.Forward, smoothVelocity) > 0 ? 1 : -1);
        smoothAcceleration = SmoothStep(smoothAcceleration, acceleration, dt * SmoothMoveSpeedTime);
        smoothPitch = SmoothStep(smoothPitch, smoothAcceleration * PitchFactor, dt * PitchSpeedTime);

        HullRoot.LocalRotation = Rotations.AngleAxis(Math.Clamp(-angleDiff, -RollMax, RollMax), Vector3.UnitZ)
            * Rotations.AngleAxis(Math.Clamp(-smoothPitch, -PitchMax, PitchMax), Vector3.UnitX);
        // Starting from basePosition keeps offsets from adding up. One full bob takes 2π times
        // HoverPeriod, about 5 seconds.
        HullRoot.LocalPosition = basePosition + HoverOffset + new Vector3(0, MathF.Sin(Time.Now / HoverPeriod) * HoverAmplitude, 0);

        // An occupied vehicle at rest stays audible at MinVolume. An empty one at 1 m/s or less
        // gets volume 0, which stops the source.
        Sound(Moving, IsOccupied || smoothMoveSpeed > 1 ? Math.Clamp(smoothMoveSpeed / MaxVolumeSpeed, MinVolume, 1) : 0,
            1 + smoothMoveSpeed / MaxVolumeSpeed);
        foreach (var thruster in Thrusters)
            (thruster.Emits, thruster.SizeFactor) = (IsOccupied, 0.6f + smoothMoveSpeed / MaxVolumeSpeed);
    }

    protected override void OnHealthChange(float health)
    {
        base.OnHealthChange(health);
        ShowDamage(health);
    }

    void ShowDamage(float health)
    {
        // With half the health lost, smoke gets a size factor of 5 and fire 1.5.
        float lost = 1 - health / Vehicle.DefaultHealth;
        DamageSmoke.Emits = Fire.Emits = lost > 0;
        DamageSmoke.SizeFactor = DamageParticleFactor * lost;
        Fire.SizeFactor = DamageParticleFactor * lost * FireShare;
    }
}
