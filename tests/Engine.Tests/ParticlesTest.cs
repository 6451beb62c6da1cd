/*
 * Checks particle systems, lines and trails by advancing the loop in steps of 0.05 seconds and
 * comparing counts, positions and vertices. Make and Run serve the particle tests. Expected counts
 * follow from rate, bursts and lifetime, with some slack where rounding can move a particle into
 * the next step.
 */
using System.Numerics;

namespace Pavuro.Engine.Tests;

public class ParticlesTest : EngineTest
{
    static ParticleSystem Make(Action<ParticleSystem> set)
    {
        var template = new SceneObject("Effect");
        var system = template.Add(new ParticleSystem { Rate = 0, Lifetime = 1, Speed = 2, Duration = 0.5f });
        set(system);
        // The template itself isn't in the scene. Its copy is, and starts with the settings
        // already applied.
        return template.Copy().Get<ParticleSystem>()!;
    }

    static void Run(float seconds)
    {
        // Rounded because 1.45 / 0.05 needn't be exactly 29 in floats.
        for (int i = 0; i < MathF.Round(seconds / 0.05f); i++)
            Loop.Frame(0.05f);
    }

    [Fact]
    public void ParticleSystem_LoopedOrNot_RepeatsBurstsOrEnds()
    {
        var loop = Make(s => (s.Bursts, s.Lifetime) = ([new(0, 7), new(0.2f, 3)], 100));
        Run(1.45f);
        // Cycles begin at 0, 0.5 and 1 second, with 7 + 3 particles each. The long lifetime keeps
        // them all.
        Assert.Equal(30, loop.Count);
        loop.Stop();
        Run(1);
        Assert.Equal((30, false, true), (loop.Count, loop.IsPlaying, loop.IsAlive));

        var once = Make(s => (s.Bursts, s.Loops, s.Rate) = ([new(0, 7)], false, 20));
        once.Bursts = [new(0, 4)];
        Run(0.55f);
        // The burst of 4 replaces that of 7 before the first frame. Half a second at a rate of 20
        // adds about 10.
        Assert.InRange(once.Count, 13, 14);
        // Time stops at the duration, but the system counts as playing until its last particle is
        // gone.
        Assert.Equal((0.5f, true), (once.Time, once.IsPlaying));
        Run(1.1f);
        Assert.Equal((0, 0.5f, false, false), (once.Count, once.Time, once.IsPlaying, once.IsAlive));
        once.Play();
        Run(0.05f);
        Assert.InRange(once.Count, 4, 5);
    }

    [Fact]
    public void Particles_SettingsChanged_KeepInitialValues()
    {
        var system = Make(s => s.Lifetime = 3);
        system.Emit(5);
        (system.StartColor, system.SizeFactor, system.LifetimeFactor) = ("#ff0000", 2, 0.1f);
        system.Emit(2);
        Assert.Equal(5, system.Particles.ToArray().Count(p => p.Color == Color.White && p.Size == 1));
        system.Transform.Position = new(100, 0, 0);
        Run(0.5f);
        // The two later particles live 3 * 0.1 seconds and are gone by now.
        Assert.Equal(5, system.Count);
        foreach (var particle in system.Particles)
            Assert.True(Vector3.Distance(particle.Position, new(0, 0, 1)) < 1e-3f);
        Assert.True(system.Bounds.Contains(new(0, 0, 1)) && !system.Bounds.Contains(new(100, 0, 0)));
        system.Object.SetActive(false);
        system.Object.SetActive(true);
        Assert.Equal(0, system.Count);
    }

    [Fact]
    public void ParticleSystem_WithPlaneOrPrewarmed_HasExpectedCount()
    {
        var surface = SceneObject.Create("Surface");
        // The half turn makes the plane's upper side face down, toward the rising particles.
        surface.Transform.SetPose(new(0, 1, 0), Rotations.FromAngles(180, 0, 0));
        var bubbles = Make(s => (s.Direction, s.Rate, s.Lifetime, s.Planes) = (Vector3.UnitY, 100, 10, [surface]));
        bubbles.Simulate(4);
        // At 2 units per second, they reach the surface after half a second.
        Assert.InRange(bubbles.Count, 45, 52);
        Assert.All(bubbles.Particles.ToArray(), p => Assert.InRange(p.Position.Y, 0, 1));

        var foam = SceneObject.Create("Foam", bubbles.Object).Add(new ParticleSystem { Rate = 10, Lifetime = 10 });
        bubbles.Simulate(2);
        // Simulating the parent advances the child's system too: 2 seconds at a rate of 10.
        Assert.InRange(foam.Count, 19, 20);

        foam.StartsPrewarmed = true;
        foam.Object.SetActive(false);
        foam.Object.SetActive(true);
        // Prewarming takes effect on activation and fills in a whole lifetime: 10 seconds at a
        // rate of 10.
        Assert.InRange(foam.Count, 98, 100);
    }

    [Fact]
    public void LinesAndTrails_Drawn_FaceTheCamera()
    {
        var camera = SceneObject.Create("Camera").Add<Camera>();
        camera.Transform.Position = new(0, 0, -10);
        var quads = new QuadBuffer();
        var line = SceneObject.Create("Line")
            .Add(new LineRenderer { Points = [new(0, 0, 0), new(1, 0, 0), new(4, 0, 0)], StartWidth = 1, EndWidth = 3, IsLocal = true });
        line.Transform.Position = new(0, 0, 5);
        line.Fill(camera, quads);
        Assert.Equal(8, quads.Vertices.Length);
        // Vertices 0 and 2 of each quad lie at its start and end. The middle point is 1 of 4 units
        // along the line, hence 0.25.
        Assert.Equal([0f, 0.25f, 0.25f, 1], quads.Vertices.ToArray().Select(v => v.TexCoord.X).Where((_, i) => i % 4 is 0 or 2));
        Assert.Equal(3, Vector3.Distance(quads.Vertices[6].Position, quads.Vertices[7].Position), 1e-4f);
        Assert.All(quads.Vertices.ToArray(), v => Assert.Equal(5, v.Position.Z, 1e-4f));

        quads.Clear();
        var trail = SceneObject.Create("Trail").Add(new TrailRenderer { Lifetime = 0.5f, RemovesItself = true });
        for (int i = 0; i < 20; i++)
        {
            trail.Transform.Position += Vector3.UnitX;
            Run(0.05f);
        }
        trail.Fill(camera, quads);
        // Ten steps of 0.05 seconds fit into the lifetime, so only about the last 10 of the 20
        // segments remain.
        Assert.InRange(quads.Vertices.Length / 4, 10, 12);
        Assert.InRange(trail.Bounds.Size.X, 9, 11.6f);
        trail.Emits = false;
        Run(0.7f);
        // Once the remaining points have expired, the trail destroys itself, which == reports as
        // null.
        Assert.True(trail == null);
    }
}
