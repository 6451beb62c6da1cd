/*
 * Loads the sample island into an offline world for each test and sends a Walker along routes
 * given as points on the ground. Go steers from point to point and fails when one takes too long;
 * Climb turns a staircase into such points. Since Go moves without jumping, arriving shows that
 * the route can be walked, and the heights asserted afterwards show that the walker is on the
 * right floor. Tests that register materials end the session state in a finally block, so that a
 * failed assertion doesn't skip it.
 */
using Pavuro.Foundation;
using System.Numerics;
using Pavuro.Content;
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Physics;

/// <summary>Checks that players on the sample island can walk to all sights without jumping.</summary>
public sealed class SampleWorldTest : IDisposable
{
    const int Ice = 25;
    /// <summary>
    /// Limit for each place in Go, not for the whole route.
    /// </summary>
    const float SecondsPerWay = 25;

    readonly OfflineCubeWorld world = new();
    readonly List<OfflineCubeModel> models;

    public SampleWorldTest() => models = SampleWorld.Show(SampleWorld.Read(), world);

    public void Dispose()
    {
        models.ForEach(world.Remove);
        Loop.Frame(0);
    }

    [Fact]
    public void SpawnPoint_PlayerRunsForward_HasFreePath()
    {
        var starts = SampleWorld.Read().WorldObjects.Values.Where(
            wo => wo.WorldObjectType is WorldObjectType.SpawnPointBlue or WorldObjectType.SpawnPointRed).ToArray();
        Assert.Equal(2, starts.Length);
        foreach (var start in starts)
        {
            using var walker = new Walker(start.Position);
            // Running forward must keep X unchanged, so nothing may push the player sideways. At
            // the 7.87 per second of level ground, 4 seconds give about 31, which leaves little
            // room for obstacles below the required 28.
            walker.Walk(Vector3.Transform(Vector3.UnitZ, start.Rotation), 4);
            Assert.Equal(start.Position.X, walker.Feet.X, 0.001f);
            Assert.True(Vector3.Distance(start.Position, walker.Feet) > 28, $"From {start.Position} only to {walker.Feet}.");
        }
    }

    [Fact]
    public void Path_FromVillage_LeadsUpLighthouse()
    {
        using var walker = new Walker(new(0, 2.2f, -135));
        Go(walker, (0, 14), (20, 30), (44, 42), (70, 46), (90, 36), (88, 26), (88, 20));
        Climb(walker, new(88, 16), flights: 8, -1);
        Assert.InRange(walker.Feet.Y, 53.9f, 54.5f);
    }

    [Fact]
    public void Path_FromMeadow_LeadsToCaveLift()
    {
        using var walker = new Walker(new(0, 6.2f, 16));
        Go(walker, (-8, 30), (-20, 42), (-32, 54), (-42, 66), (-50, 68), (-50, 80));
        Assert.InRange(walker.Feet.Y, 9.9f, 10.5f);
    }

    [Fact]
    public void Stairs_FromGround_LeadToTreeHouse()
    {
        using var walker = new Walker(new(-26, 6.2f, -44));
        Go(walker, (-60, -36), (-86, -54));
        // The climb is measured from the foot of the stairs, so the assertion doesn't depend on
        // the height of the ground there.
        float ground = walker.Feet.Y;
        Climb(walker, new(-94, -46), flights: 5, 1);
        Assert.InRange(walker.Feet.Y - ground, 12, 18);
    }

    /// <summary>The player walks, jumps, or has bounced there for a while.</summary>
    [Fact]
    public void LastTrampoline_PlayerKeepsMoving_LeadsToTreeHouse()
    {
        var deck = new Vector3(-87, 25, -46);
        new QBMaterialRepository().AddMaterials(Server.Materials.Describe());
        try
        {
            // Different times of bouncing on the spot make the player leave the trampoline at
            // different phases of a bounce. With 0, no step is taken before moving on.
            foreach (float bounced in new[] { 0, 0.7f, 1.5f, 2.2f, 3.7f })
                foreach (bool jumps in new[] { false, true })
                {
                    using var walker = new Walker(new(-67, 15.1f, -46));
                    walker.Walk(default, bounced, jump: true);
                    // Ends when the player stands on something at X -85 or less. Passing over the
                    // deck in the air isn't enough, and the height is checked afterwards.
                    for (float time = 0; !walker.Motor.GroundState.Grounded || walker.Feet.X > deck.X + 2; time += 0.1f)
                    {
                        Assert.True(time < SecondsPerWay, $"After {bounced} s, jumping {jumps}, only to {walker.Feet}.");
                        walker.Walk(-Vector3.UnitX, 0.1f, jumps);
                    }
                    Assert.InRange(walker.Feet.Y, deck.Y - 0.5f, deck.Y + 0.5f);
                }
        }
        finally
        {
            SessionState.End();
        }
    }

    [Fact]
    public void Slide_FromPeak_LeadsToPoolWithFlatShore()
    {
        var materials = new QBMaterialRepository();
        // Registers materials 0 to 59 with equal values except for ice, which starts with 0.1
        // instead of 0.43 and has 0 instead of 20.
        for (int i = 0; i < 60; i++)
            materials.AddMaterial("", "", AvatarModifierPackageType.None, 0, true, i == Ice ? [0.1f, 0, 1, 0, 0] : [0.43f, 0, 1, 20, 0]);
        try
        {
            using var walker = new Walker(new(-58, 58.1f, 79));
            Go(walker, (-63, 83));
            // Without a direction, what moves the player to the pool is the slide itself.
            walker.Walk(default, 12);
            Assert.InRange(walker.Feet.Y, -6, 0);
            // Leaving the pool on foot, without a jump, shows that the shore is flat enough.
            Go(walker, (-70, 0), (-62, -30));
            Assert.InRange(walker.Feet.Y, 4, 12);
        }
        finally
        {
            SessionState.End();
        }
    }

    /// <summary>Climbs the stairs that wind around a pillar.</summary>
    static void Climb(Walker walker, Vector2 pillar, int flights, int side)
    {
        // The corners lie 2.5 from the pillar on both axes and repeat after four flights. For
        // pillar (88, 16) and side -1 they begin (85.5, 18.5), (85.5, 13.5), (90.5, 13.5). Side 1
        // turns the same way but starts at the opposite corner. There is one corner more than
        // flights, as both ends count.
        for (int corner = 0; corner <= flights; corner++)
            Go(walker, (pillar.X + side * (corner % 4 is 0 or 1 ? 2.5f : -2.5f), pillar.Y + side * (corner % 4 is 1 or 2 ? 2.5f : -2.5f)));
    }

    static void Go(Walker walker, params (float X, float Z)[] places)
    {
        foreach (var (x, z) in places)
        {
            // The direction is renewed every 0.1 seconds, so the walker corrects its course after
            // sliding along a wall. Height doesn't count for the distance. As the loop runs while
            // the place is more than 0.7 away, Normalize doesn't get a zero vector.
            for (float time = 0; Away() > 0.7f; time += 0.1f)
            {
                Assert.True(time < SecondsPerWay, $"Stuck at {walker.Feet} on the way to {x}, {z}.");
                walker.Walk(Vector3.Normalize(new(x - walker.Feet.X, 0, z - walker.Feet.Z)), 0.1f);
            }

            float Away() => new Vector2(x - walker.Feet.X, z - walker.Feet.Z).Length();
        }
    }
}
