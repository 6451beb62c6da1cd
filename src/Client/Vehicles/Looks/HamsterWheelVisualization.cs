using Pavuro.Client.Avatar;

namespace Pavuro.Client.Vehicles;

/// <summary>The ball turns as it rolls, and whoever is in it runs where it goes.</summary>
public sealed class HamsterWheelVisualization : VehicleVisualizationBase
{
    /// <summary>Metres a second from which on somebody runs, and at which the sounds are as they were made.</summary>
    const float Running = 0.45f, RollingSpeed = 35, WindSpeed = 14;

    const float WindVolume = 0.08f, Still = 0.05f, TurningRate = 8;

    /// <summary>The ball around its middle.</summary>
    public required Transform Wheel { get; set; }

    public float Radius { get; set; } = 1.5f;

    public required AudioSource Rolling { get; set; }

    public required AudioSource Wind { get; set; }

    public required SceneObject BlobShadow { get; set; }

    public override void Init(QBVehicleBase vehicle)
    {
        base.Init(vehicle);
        // The shadow would flash as the square that it is painted on.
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
        Sound(Rolling, rolls && isGrounded ? 1 : 0, Math.Clamp(speed / RollingSpeed, 0.2f, 3));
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
        // The others hear from his own client what he does.
        (runner as QBAvatarLocal)?.SetAnimation(speed > Running ? "Walk" : "Idle");
        if (speed > Running && runner.Body is { } body)
            body.WorldRotation = Rotations.Slerp(body.WorldRotation, Rotations.Look(velocity / speed), Time.Delta * TurningRate);
    }
}
