/*
 * Measures the physics of vehicles on cube terrain without a running game. The preparation shows
 * the terrain and parks hamster balls and hovercraft in turn on a grid above it. Each run calls
 * Drive, which advances the clock and updates the motors by hand for 100 steps; its time is
 * divided by the steps, so the result covers one step of all 20 vehicles. The vehicles stay where
 * they are between runs.
 */
using System.Numerics;
using Pavuro.Client.Physics;
using Pavuro.Client.Vehicles;
using Pavuro.Content;
using Pavuro.Cubes;
using Pavuro.Engine;

namespace Pavuro.Bench;

/// <summary>One step of twenty hamster balls and hovercraft that drive over hills.</summary>
public sealed class VehiclesBenchmark : IBenchmark
{
    const int Vehicles = 20, Steps = 100, Reach = 30;

    public IEnumerable<BenchmarkCase> Cases =>
    [
        new("vehicles.20_driven_ms", "ms", () =>
        {
            new QBMaterialRepository().AddMaterials(Server.Materials.Describe());
            var terrain = new RollingTerrain();
            var world = new OfflineCubeWorld();
            world.Show(new(world.Inventory, 1, 1, 1, terrain.Data()), 1);
            var motors = new SimpleVehicleMotorBase[Vehicles];
            for (int i = 0; i < Vehicles; i++)
                motors[i] = Park(i % 2 == 0 ? new HamsterWheelMotor() : new HoverCraftMotor(), Home(i));
            var drive = BenchmarkCase.Milliseconds("", () => Drive).Prepare();
            return () => drive() / Steps;

            void Drive()
            {
                float way = 0;
                // 0.02 radians per step make 2 radians in a run, about 115 degrees.
                var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, 0.02f);
                // The fixed step is entered and left by hand, because no engine loop runs here.
                Time.inFixedStep = true;
                for (int step = 0; step < Steps; step++)
                {
                    Time.fixedClock += Time.FixedDelta;
                    for (int i = 0; i < Vehicles; i++)
                    {
                        // Keeps the vehicles on the land.
                        if (Vector3.Distance(motors[i].Controller.Transform.Position, Home(i)) > Reach)
                            motors[i].Controller.Transform.Position = Home(i);
                        // Turns, so that they don't push against a wall for long.
                        motors[i].Controller.Transform.Rotation *= turn;
                        motors[i].VehicleUpdateFunction();
                        way += motors[i].Velocity.Length() * Time.FixedDelta;
                    }
                }
                Time.inFixedStep = false;
                // Guards against measuring vehicles that are stuck: 20 × 100 × 0.05 requires more
                // than 100 meters in total. The negated comparison also catches NaN, which a plain
                // "less than" would let pass.
                if (!(way > Vehicles * Steps * 0.05f))
                    throw new InvalidOperationException($"The vehicles moved only {way} meters.");
            }

            Vector3 Home(int i)
            {
                // Five columns and four rows, 8 apart and centered on the origin: vehicle 7 gets x
                // = 2 * 8 - 16 = 0 and z = 1 * 8 - 12 = -4.
                var (x, z) = (i % 5 * 8 - 16, i / 5 * 8 - 12);
                return new(x, terrain.HeightAt(x, z) + 2, z);
            }
        }),
    ];

    /// <summary>
    /// Builds a vehicle that needs no player: its input is fixed to forward, so each update drives
    /// it on.
    /// </summary>
    static SimpleVehicleMotorBase Park(SimpleVehicleMotorBase motor, Vector3 place)
    {
        var vehicle = SceneObject.Create("Vehicle");
        vehicle.Transform.Position = place;
        var body = vehicle.Add(new SmoothCharacterController());
        body.Init(vehicle, null, null);
        body.Controller.Init(1.5f, 3, new(0, 0.5f, 0));
        motor.LooksForParent = false;
        vehicle.Add(motor).Init(body, vehicle.Add(new OfflineBody()));
        (motor.HandleInput, motor.DirectInputMoveMap) = (true, Vector3.UnitZ);
        return motor;
    }
}
