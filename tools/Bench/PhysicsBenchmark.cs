/*
 * Times collision queries and the avatar's motor against a RollingTerrain. Show must come first in
 * each case, because it replaces the landscape in the shared world, and Shots even casts rays at
 * it to find the ground. Rays and starting points are computed before the timed part, with a fixed
 * seed, so that each run repeats the same queries. Count and Runner.Run reject results that show
 * the landscape wasn't really involved.
 */
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Physics;
using Pavuro.Client.Roles;
using Pavuro.Content;
using Pavuro.Engine;

namespace Pavuro.Bench;

/// <summary>Rays and bodies in a landscape of half a million cubes.</summary>
public sealed class PhysicsBenchmark : IBenchmark
{
    const float Scale = 4;

    /// <summary>
    /// Half axes of the ellipsoid, so Y is half the avatar's height.
    /// </summary>
    static readonly Vector3 body = new(AvatarMotor.Radius, AvatarMotor.Height / 2, AvatarMotor.Radius);

    readonly OfflineCubeWorld world = new();
    OfflineCubeModel? land;

    public IEnumerable<BenchmarkCase> Cases =>
    [
        BenchmarkCase.PerSecond("physics.voxel_rays_per_s", "rays/s", () =>
        {
            Show(slopes: false);
            var shots = Shots(100_000);
            return (shots.Length,
                () => Count(shots, static (in shot) => CollisionDetection.QBHit(shot, out _, 60, null, QbCharacterController.LayerMask)));
        }),
        BenchmarkCase.PerSecond("physics.ellipsoid_sweeps_per_s", "sweeps/s", () =>
        {
            var ways = Ways(Show(slopes: true), body.Y + 0.5f, 50_000);
            return (ways.Length,
                () => Count(ways,
                    static (in way) => CollisionDetection.QBElipsoidCast(way, body, 2, out _, null, QbCharacterController.LayerMask)));
        }),
        BenchmarkCase.PerSecond("physics.avatar_steps_per_s", "steps/s", () =>
        {
            var terrain = Show(slopes: true);
            var runner = new Runner(new(3, terrain.HeightAt(0, 0) * Scale + 2, 3));
            const int Steps = 10_000;
            return (Steps, () => runner.Run(Steps));
        }),
    ];

    /// <summary>Shows a new landscape, and removes that of the previous case and the objects of other benchmarks.</summary>
    RollingTerrain Show(bool slopes)
    {
        if (land is not null)
            world.Remove(land);
        Scenes.Clear();
        Loop.Frame(0);
        var terrain = new RollingTerrain(slopes: slopes);
        land = world.Show(new(world.Inventory, 1, 1, Scale, terrain.Data()), 1);
        return terrain;
    }

    /// <summary>Rays from eye level all over the landscape to points within 60 meters.</summary>
    static Ray[] Shots(int count)
    {
        var random = new Random(1);
        var shots = new Ray[count];
        for (int i = 0; i < count; i++)
        {
            // Drops a ray from a height of 200 to find the ground, then starts the shot 1.7 above
            // it.
            var above = new Vector3(random.Next(-450, 450), 200, random.Next(-450, 450));
            CollisionDetection.QBHit(new(above, -Vector3.UnitY), out var ground, 200, null, QbCharacterController.LayerMask);
            shots[i] = new(ground.Point + Vector3.UnitY * 1.7f, Towards(random, -0.3f));
        }
        return shots;
    }

    static Ray[] Ways(RollingTerrain terrain, float height, int count)
    {
        var random = new Random(1);
        var ways = new Ray[count];
        for (int i = 0; i < count; i++)
        {
            float x = random.Next(-60, 60), z = random.Next(-60, 60);
            // The terrain works in cubes and the rays in meters, hence the division and
            // multiplication by Scale. At a terrain height of 10 the ground is at (10 - 0.5) * 4 =
            // 38, and the caller's height of body.Y + 0.5 leaves the ellipsoid's lower end at
            // 38.5.
            ways[i] = new(new(x, (terrain.HeightAt(x / Scale, z / Scale) - 0.5f) * Scale + height, z), Towards(random, 0));
        }
        return ways;
    }

    /// <summary>
    /// Before normalizing, X and Z are within 0.5 of zero and Y is within 0.2 of the tilt. A tilt
    /// of -0.3 thus always points down, while 0 points slightly up or down.
    /// </summary>
    static Vector3 Towards(Random random, float tilt) =>
        Vector3.Normalize(new(random.NextSingle() - 0.5f, tilt + (random.NextSingle() - 0.5f) * 0.4f, random.NextSingle() - 0.5f));

    static void Count(Ray[] ways, Query isHit)
    {
        int hits = 0;
        foreach (ref readonly var way in ways.AsSpan())
            if (isHit(way))
                hits++;
        // Of 100,000 rays, 10,000 to 99,999 may hit. Fewer suggests a missing landscape, and all
        // of them suggests rays that start inside the ground.
        if (hits < ways.Length / 10 || hits == ways.Length)
            throw new InvalidDataException($"{hits} of {ways.Length} rays hit.");
    }

    delegate bool Query(in Ray ray);

    /// <summary>Runs in large circles over the landscape, and sometimes jumps.</summary>
    sealed class Runner : IMotorAPI
    {
        readonly SceneObject avatar = SceneObject.Create("Runner");
        readonly AvatarMotor motor;
        int steps;

        internal Runner(Vector3 feet)
        {
            avatar.Transform.Position = feet;
            motor = avatar.Add(new AvatarMotor { LooksForParent = false });
            motor.Init(avatar.Add(new OfflineBody()), new(0, body.Y, 0), null, new WorldObjectSkillDataManager());
        }

        public Vector3 Direction { get; set; }

        public Quaternion Rotation { get; set; } = Quaternion.Identity;

        /// <summary>
        /// Held for the first 10 of every 200 steps, which is 50 times in 10,000 steps. It depends
        /// on the loop counter of Run, which is why that is a field.
        /// </summary>
        public bool Jump => steps % 200 < 10;

        internal void Run(int count)
        {
            motor.Reset();
            // Run calls the motor without the engine's loop, so it sets the fixed-step flag and
            // advances the fixed clock itself, and clears the flag afterwards.
            Time.inFixedStep = true;
            float way = 0;
            for (steps = 0; steps < count; steps++)
            {
                // A full circle takes 2π / 0.002, or about 3,140 steps, so 10,000 steps make a
                // little over three.
                var (sin, cos) = MathF.SinCos(steps * 0.002f);
                Direction = new(sin, 0, cos);
                Time.fixedClock += Time.FixedDelta;
                motor.FixedUpdateFunction(this);
                way += motor.Velocity.Length() * Time.FixedDelta;
            }
            Time.inFixedStep = false;
            // Adds up speed, not distance from the start, since circles lead back. 10,000 steps
            // must cover at least 1,000 meters, so a runner that is stuck fails.
            if (way < count * 0.1f)
                throw new InvalidDataException($"The runner moved only {way} meters.");
        }
    }
}
