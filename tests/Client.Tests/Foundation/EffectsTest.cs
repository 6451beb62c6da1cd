/*
 * Runs the engine loop in small steps to check effects that depend on time or on a parent:
 * particles that remove their object, a blinking overlay and a follower that ignores rotation.
 * Each test builds a template and works on its copy, because the copy is what lives in the scene.
 * Blinking is measured by counting draw calls.
 */
using System.Numerics;
using Pavuro.Engine;
using Pavuro.Foundation;

namespace Pavuro.Client.Tests.Foundation;

public sealed class EffectsTest : IDisposable
{
    public void Dispose() => Scenes.Clear();

    [Fact]
    public void ParticleEffect_LastParticleGone_IsDestroyed()
    {
        var smoke = new ParticleSystem { Duration = 0.2f, Lifetime = 0.3f, Rate = 100 };
        var effect = new SceneObject("Smoke") { Components = { smoke, new DestroyOnParticleSystemFinish { System = smoke } } }.Copy();
        // Particles are emitted for 0.2 s and live for 0.3 s, so the last one goes at about 0.5 s.
        // Nine frames reach 0.45 s, and four more reach 0.65 s.
        for (int i = 0; i < 9; i++)
            Loop.Frame(0.05f);
        Assert.False(effect.IsDestroyed);
        for (int i = 0; i < 4; i++)
            Loop.Frame(0.05f);
        Assert.True(effect.IsDestroyed);
    }

    [Fact]
    public void Blinker_Visible_FlashesInSyncWithTime()
    {
        var (first, second) = (new MeshFilter { Mesh = Shapes.Cube }, new MeshFilter { Mesh = Shapes.Cube });
        var blinker = new Blinking { BlinkMaterial = new("UnlitFade"), MeshFilters = [first, second] };
        var lamp = new SceneObject("Lamp") { Components = { blinker, first },
            Children = { new SceneObject("Glass") { Components = { second } } } }.Copy();
        // The copy has its own component, so the template's must not be used from here on.
        blinker = lamp.Get<Blinking>()!;
        Assert.Equal(0, Flashes());
        blinker.Visible = true;
        Assert.Equal(0, Flashes());

        blinker.StartBlinking(BlinkType.Damage, 1);
        float start = Time.Now;
        int on = 0;
        for (int i = 0; i < 60; i++)
        {
            // Two flashes per second, each lit for the first 0.25 s of its half second. The phase
            // comes from the global time and not from the start of the blinking, which keeps
            // several objects in step.
            bool isOn = Time.Now * 2 % 1 < 0.5f && Time.Now < start + 1;
            Assert.Equal(isOn ? 2 : 0, Flashes());
            on += isOn ? 1 : 0;
            Loop.Frame(0.02f);
        }
        // One second is 50 frames, of which about half are lit. The range leaves room for the
        // phase at the start.
        Assert.InRange(on, 20, 30);

        blinker.StartBlinking(BlinkType.Damage, float.PositiveInfinity);
        // Waits for a lit phase, as otherwise the count would be 0 whatever is hidden.
        while (Time.Now * 2 % 1 >= 0.5f)
            Loop.Frame(0.02f);
        lamp.Children.Single().SetActive(false);
        Assert.Equal(1, Flashes());
        blinker.Visible = false;
        Assert.Equal(0, Flashes());
        blinker.Visible = true;
        blinker.StopBlinking(BlinkType.Damage);
        Assert.Equal(0, Flashes());

        int Flashes()
        {
            // The list keeps growing until it is cleared, so this counts the draws of one call:
            // one for each visible mesh.
            Graphics.Draws.Clear();
            blinker.DoBlinking();
            return Graphics.Draws.Count;
        }
    }

    sealed class Blinking : BlinkerBase
    {
        protected override void OnCreate()
        {
            base.OnCreate();
            // BlinkMaterial is assigned after the constructor has run, so it can't be used earlier
            // than here.
            Blinkers[BlinkType.Damage] = new(2, BlinkMaterial, new(1, 0, 0));
        }
    }

    [Fact]
    public void Particles_ParentMovesAndRotates_FollowOnlyItsPosition()
    {
        var follower = new SceneObject("Flames") { Components = { new ParticlesFollowWithNoRotate() } };
        var body = new SceneObject("Body") { Children = { follower } }.Copy();
        Loop.Frame(0.02f);
        body.Transform.Position = new(1, 2, 3);
        // A normal child would turn by 90 degrees together with its parent.
        body.Transform.Angles = new(0, 90, 0);
        Loop.Frame(0.02f);
        var flames = body.Children.Single().Transform;
        Assert.Equal(new(1, 2, 3), flames.Position);
        Assert.True(Rotations.Angle(Quaternion.Identity, flames.Rotation) < 0.1f);
    }
}
