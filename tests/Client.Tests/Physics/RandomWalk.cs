/*
 * Builds terrain from a seeded Random and lets a Walker wander over it, changing direction and
 * jumping by chance. Run creates the land and eight lumps first, then checks position, overlap and
 * distance after each step. Everything draws from the same Random in a fixed order, so a seed
 * reproduces its run; an added or moved draw changes all that follow.
 */
using System.Numerics;
using Pavuro.Client.Physics;
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Physics;

/// <summary>Moves an avatar at random across random terrain and checks every step.</summary>
sealed class RandomWalk(int seed)
{
    const int Half = 24;

    readonly Random random = new(seed);
    /// <summary>
    /// The seed must not be negative, as it selects the index: seed 5 gives 5 % 4 = 1 and so a
    /// scale of 0.5.
    /// </summary>
    readonly float scale = new[] { 1, 0.5f, 2, 4 }[seed % 4];

    public void Run(int minutes)
    {
        using var place = new CubePlace();
        place.Add(Land(place));
        // For even seeds, seed % 2 is 0 and the lumps stand upright; odd seeds tilt them by -40 to
        // 39.
        for (int i = 0; i < 8; i++)
            place.Add(Lump(place)).SceneObject.Transform.SetPose(
                new Vector3(random.Next(-Half, Half), random.Next(3), random.Next(-Half, Half)) * scale,
                Rotations.FromAngles(seed % 2 * random.Next(-40, 40), random.Next(360), 0));

        using var walker = new Walker(new(0, 8 * scale, 0));
        int still = 0;
        for (int i = 0; i < minutes * 60 / Time.FixedDelta; i++)
        {
            // True at step 0, so the walker has a direction before it first moves. A new direction
            // also restarts the count of still steps.
            if (i % 500 == 0 || random.Next(60) == 0)
            {
                var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
                (walker.Direction, still) = (new(sin, 0, cos), 0);
            }
            // A jump starts with a chance of 1 in 50 and is then held with 9 in 10 per step, which
            // mixes short and long presses.
            walker.Jump = random.Next(50) == 0 || walker.Jump && random.Next(10) != 0;
            var before = walker.Feet;
            walker.Step();
            var feet = walker.Feet;
            // Near the edge, at 22.5 cubes from the centre, the walker is put back above the
            // middle. The checks are skipped for that step.
            if (MathF.Max(MathF.Abs(feet.X), MathF.Abs(feet.Z)) > (Half - 1.5f) * scale)
            {
                walker.Feet = new(0, 8 * scale, 0);
                continue;
            }
            Check(feet.Y > -1.6f * scale, "falls through the ground");
            Check(!walker.Motor.Controller.CheckOverLap(), "is within something");
            Check(Vector3.Distance(before, feet) < 1.2f, "leaps");
            // Counts successive steps on the ground with almost no movement; one step in the air
            // or of 0.01 sets it back to 0.
            still = Vector3.Distance(before, feet) < 0.01f && walker.Motor.Grounded ? still + 1 : 0;
            if (still == 25)
                Check(!HasRoomAhead(walker), "is stuck");

            void Check(bool isFine, string fault) =>
                Assert.True(isFine, $"{fault}: land {seed}, step {i}, at {feet}, before at {before}, towards {walker.Direction}");
        }
    }

    /// <summary>Whether the body could continue if it were lifted a little.</summary>
    static bool HasRoomAhead(Walker walker)
    {
        var controller = walker.Motor.Controller;
        // Without the lift, the ground under the feet or a tiny edge could count as an obstacle.
        var from = controller.Transform.Position + controller.Center + new Vector3(0, 0.03f, 0);
        return !CollisionDetection.QBElipsoidCast(
            new(from, walker.Direction), controller.ElipsoidRadius, 0.4f, out _, null, QbCharacterController.LayerMask);
    }

    RuntimePrototypeCubeModel Land(CubePlace place)
    {
        var land = place.Prototype(scale);
        for (int x = -Half; x < Half; x++)
        {
            for (int z = -Half; z < Half; z++)
            {
                land.AddCube(new(x, -1, z), new(new CubeCell(21)));
                // Six of ten columns stay flat, the others are 1 to 3 high with a cut cube on top.
                // Height 3 gives whole cubes at 0 and 1 and a cut one at 2.
                int height = random.Next(10) < 6 ? 0 : random.Next(1, 4);
                for (int y = 0; y < height; y++)
                    land.AddCube(new(x, y, z), new(y == height - 1 ? CubePlace.Cut(random) : new CubeCell(21)));
                if (random.Next(12) == 0)
                    land.AddCube(new(x, random.Next(2, 5), z), new(CubePlace.Cut(random)));
            }
        }
        return land;
    }

    RuntimePrototypeCubeModel Lump(CubePlace place)
    {
        var lump = place.Prototype(random.NextSingle() + 0.4f);
        for (int x = -2; x < 3; x++)
            for (int y = 0; y < 2; y++)
                for (int z = -2; z < 3; z++)
                    if (random.Next(4) > 0)
                        lump.AddCube(new(x, y, z), new(CubePlace.Cut(random)));
        return lump;
    }
}
