/*
 * Checks the hovercraft's motor without a running game, by stepping the static Time and the motor
 * by hand.
 */
using System.Numerics;
using Pavuro.Client.Physics;
using Pavuro.Client.Vehicles;
using Pavuro.Content;
using Pavuro.Engine;

namespace Pavuro.Client.Tests.Vehicles;

public sealed class VehicleMotorTest
{
    /// <summary>Drag grows with the square of the speed, which could make the vehicle oscillate until its position was invalid.</summary>
    [Fact]
    public void Hovercraft_FallsForLongTime_KeepsValidPosition()
    {
        var vehicle = SceneObject.Create("Hovercraft");
        var body = vehicle.Add(new SmoothCharacterController());
        body.Init(vehicle, null, null);
        body.Controller.Init(1.3f, 2, Vector3.Zero);
        var motor = vehicle.Add(new HoverCraftMotor { LooksForParent = false });
        motor.Init(body, vehicle.Add(new OfflineBody()));
        Time.inFixedStep = true;
        for (int step = 0; step < 5000; step++)
        {
            Time.fixedClock += Time.FixedDelta;
            motor.DirectInputMoveMap = Vector3.UnitZ;
            // This is an integer division: the heading stays for 40 steps and then jumps by one
            // radian, so step 79 gives 1 and step 80 gives 2.
            motor.Controller.Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, step / 40);
            motor.VehicleUpdateFunction();
        }
        // Time is static, so the flag must not stay set for other tests.
        Time.inFixedStep = false;
        var end = motor.Controller.Transform.Position;
        vehicle.Destroy();
        Loop.Frame(0);
        // An invalid position has the length NaN, which compares as less than 1000 and fails here.
        Assert.InRange(end.Length(), 1000, 20_000);
    }

    [Fact]
    public void DriftCorrection_TurnsVelocity_KeepsSpeed()
    {
        var corrected = HoverCraftMotor.PlatformerDriftCorrection(new(10, 3, 0), Vector3.UnitZ);
        Assert.Equal((10, 3), (MathF.Round((corrected with { Y = 0 }).Length(), 4), corrected.Y));
        // The horizontal velocity may turn by 10 degrees per second at most in one step, towards
        // the given direction, without losing speed.
        Assert.Equal(10 * Time.FixedDelta, Vectors.Angle(Vector3.UnitX, corrected with { Y = 0 }), 0.02f);
        Assert.True(corrected.Z > 0);
    }
}
