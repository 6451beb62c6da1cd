using Pavuro.Client.Avatars;

namespace Pavuro.Client.Vehicles;

/// <summary>Rolls the visible ball, and makes its driver run in the same direction.</summary>
public sealed class HamsterWheelVisualization : VehicleVisualizationBase
{
    /// <summary>
    /// In meters per second: the minimum speed at which the driver runs, and those at which the sounds have their original pitch.
    /// </summary>
    const float Running = 0.45f, RollingSpeed = 35, WindSpeed = 14;

    const float WindVolume = 0.08f, Still = 0.05f, TurningRate = 8;

    /// <summary>
    /// In seconds. On uneven ground, the ball often touches or leaves the ground for a single frame. Without fading, the sound would click
    /// each time.
    /// </summary>
    const float RollingFade = 0.2f;

    float rollingVolume;

    /// <summary>The ball, rotating around its center.</summary>
    public required Transform Wheel { get; set; }

    public float Radius { get; set; } = 1.5f;

    public required AudioSource Rolling { get; set; }

    public required AudioSource Wind { get; set; }

    public required SceneObject BlobShadow { get; set; }

    public override void Init(QBVehicleBase vehicle)
    {
        base.Init(vehicle);
        // The blinker would show the square quad of the shadow.
        Blinker.MeshFilters = [.. Blinker.MeshFilters.Where(filter => filter.Object != BlobShadow)];
        BlobShadow.SetActive(IsOccupied);
        vehicle.Seats.OnSeatOccupiedChange += () => BlobShadow.SetActive(IsOccupied);
    }

    protected override void Update()
    {
        base.Update();
        if (Time.Delta <= 0)
            return;
        var level = Velocity with { Y = 0 };
        float speed = level.Length();
        bool rolls = speed > Still, isGrounded = (bool)((QBHamsterWheel)Vehicle).IsGrounded.Value!;
        rollingVolume = Numbers.MoveTowards(rollingVolume, rolls && isGrounded ? 1 : 0, Time.Delta / RollingFade);
        Sound(Rolling, rollingVolume, Math.Clamp(speed / RollingSpeed, 0.2f, 3));
        Sound(Wind, rolls ? WindVolume : 0, Math.Clamp(Velocity.Length() / WindSpeed, 0.4f, 5));
        if (rolls)
            Wheel.Rotation = Rotations.AngleAxis(speed / Radius * Time.Delta * (180 / MathF.PI), Vector3.Cross(Vector3.UnitY,
                level / speed)) * Wheel.Rotation;
        if (Driver is { } runner)
            Run(runner, level, speed);
    }

    static void Run(QBAvatar runner, Vector3 velocity, float speed)
    {
        runner.VelocityInSeat = speed > Running ? velocity : Vector3.Zero;
        // The driver's own client sends the animation to the others.
        (runner as QBAvatarLocal)?.SetAnimation(speed > Running ? "Walk" : "Idle");
        if (speed > Running && runner.Body is { } body)
            body.WorldRotation = Rotations.Slerp(body.WorldRotation, Rotations.Look(velocity / speed), Time.Delta * TurningRate);
    }
}
