/*
 * Checks the water of a running game: its level and effect on the camera, the particles of objects
 * that fall in, and the choice between a full and a simple reflection. The constructor joins a
 * game and keeps its WaterPlaneManager, whose state follows the planes that AddPlane creates. The
 * tests for splashes and reflections advance Time.Frame themselves, because they call the water's
 * methods directly instead of running the game's frames.
 */
using System.Numerics;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.Themes;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Themes;

public sealed class WaterTest : IDisposable
{
    const int First = RunningGame.FreeIds;

    readonly RunningGame run = new();
    readonly QBWorldObjectClientManagerNetwork registry;
    readonly WaterPlaneManager water;

    public WaterTest()
    {
        run.Join();
        registry = QBGameControllerBase.WOCM;
        water = QBGameControllerBase.WaterPlaneManager!;
    }

    public void Dispose() => run.Dispose();

    [Fact]
    public void Water_PlanesAddedAndRemoved_FollowsCurrentPlane()
    {
        // Without a plane nothing is under water, however low it is.
        Assert.Equal(0, water.ComputeAvatarWaterProximity(new(0, -50, 0)));
        AddPlane(1, 10);
        // The level is 10. A point 1.05 below it is halfway into the transition, 3 below is fully
        // under water and anything above gives 0.
        foreach (var (height, proximity) in new[] { (8.95f, 0.5f), (7, 1), (11, 0) })
            Assert.Equal(proximity, water.ComputeAvatarWaterProximity(new(3, height, 3)), 1e-3f);

        // The second plane replaces the first one, and stays active when the first is removed.
        AddPlane(2, 20);
        Assert.Contains("twice", Assert.Single(run.TakeErrors()));
        registry.DestroyWO(First + 1);
        Assert.Equal((true, 20), (water.IsActive, water.WaterLevel));

        // The camera is below that level: sounds are muffled and the view is tinted until the water is removed.
        run.Frames(2);
        // Both are fetched while the water exists, so that the same objects can be checked after
        // its removal.
        var (muffled, tint) = (Camera.Main!.Get<LowPassFilter>()!, water.UnderwaterCameraPlane!);
        Assert.Equal((true, true), (muffled.Enabled, tint.Enabled));
        registry.DestroyWO(First + 2);
        Assert.Equal((false, false, false, null), (muffled.Enabled, tint.Enabled, water.IsActive, Atmosphere.WaterLevel));
    }

    [Fact]
    public void WaterSplash_ObjectFallsIn_SplashesOnceThenMakesRings()
    {
        AddPlane(1, 500);
        var splash = water.Splash;
        int id = splash.NewObjectID();
        Assert.Equal((5, 12, 1), Fall(new(0, 500, 0)));
        // The object keeps its id, so it counts as already in the water and only moves along the
        // surface. One meter isn't enough for a ring, but the next call, two meters from the
        // splash, makes one.
        Assert.Equal((0, 0, 0), Fall(new(1, 500, 0)));
        Assert.Equal((0, 0, 1), Fall(new(2, 500, 0)));
        // Diving and surfacing doesn't count as leaving the water.
        Assert.Equal((0, 0, 0), Fall(new(9, 490, 0)));
        Assert.Equal((0, 0, 1), Fall(new(9, 500, 0)));
        // Two frames above the water, each beginning with a clean-up, make the water forget the
        // id. The next contact is then a full splash again.
        Fall(new(9, 510, 0));
        Fall(new(9, 510, 0));
        Assert.Equal((5, 12, 1), Fall(new(0, 500, 0)));

        (int, int, int) Fall(Vector3 middle)
        {
            splash.CleanUpInactiveObjectIDs();
            // Particles of earlier calls are removed, so the counts belong to this call alone.
            foreach (var particles in Systems())
                particles.Clear();
            splash.WaterSplash(water, new(middle, Vector3.One), new(0, -12, 0), id);
            var counts = Systems().Select(particles => particles.Count).ToArray();
            // The next call has to happen in a later frame, since the clean-up depends on which
            // objects were active recently.
            Time.Frame++;
            return (counts[0], counts[1], counts[2]);
        }

        // This order decides the meaning of the expected numbers: pillar, splash, ring.
        ParticleSystem[] Systems() => [splash.WaterPillarParticles, splash.WaterSplashParticles, splash.WaterRingParticles];
    }

    [Fact]
    public void WaterReflection_CameraMovesFast_ShowsOnlySky()
    {
        AddPlane(1, 10);
        run.Frames(1);
        var surface = water.Surface!;
        // The camera is disabled so that it renders just when RenderNow is called, once per step.
        var eye = SceneObject.Create("Eye").Add(new Camera { Enabled = false });
        eye.Transform.Position = surface.Transform.Position + new Vector3(0, 3, 0);
        eye.BeforeCull += surface.DrawMirror;
        // The first 20 frames after a change of speed aren't checked, because the water may take a
        // while to switch. Move fills its array before it returns, so the camera moves even if the
        // result is ignored.
        Move(0.5f, frames: 20);
        Assert.All(Move(0.5f, frames: 40), Assert.True);
        Move(3, frames: 20);
        Assert.All(Move(3, frames: 40), Assert.False);
        Move(0.5f, frames: 20);
        Assert.All(Move(0.5f, frames: 40), Assert.True);

        // For each frame, whether the water reflects the surroundings.
        bool[] Move(float meters, int frames) => [.. Enumerable.Range(0, frames).Select(_ =>
        {
            Time.Frame++;
            eye.Transform.Position += new Vector3(0, 0, meters);
            eye.RenderNow();
            // DrawMirror has run during RenderNow, so the shader is the one chosen for this frame.
            return surface.Material.Shader.Name == "WaterMirror";
        })];
    }

    void AddPlane(int id, float height) =>
        run.Add<QBWaterPlane>(First + id, WorldObjectType.WaterPlane, position: new(0, height, 0)).Initialize();
}
