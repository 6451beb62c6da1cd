using System.Numerics;
using Pavuro.Engine;
using Pavuro.Foundation;

namespace Pavuro.Client.Tests.Foundation;

public sealed class EffectsTest : IDisposable
{
    public void Dispose() => Scenes.Clear();

    [Fact]
    public void EffectsLeaveWithTheirLastParticle()
    {
        ParticleSystem Smoke() => new() { Duration = 0.2f, Lifetime = 0.3f, Rate = 100 };
        var (first, second) = (Smoke(), Smoke());
        var timed = new SceneObject("Timed") { Components = { first, new DestroyOnParticleSystemFinish { System = first } } }.Copy();
        var fading = new SceneObject("Fading") { Components = { second, new FadeAndDestroyOnParticleSystemFinish { System = second } } }.Copy();
        for (int i = 0; i < 9; i++)
            Loop.Frame(0.05f);
        Assert.False(timed.IsGone || fading.IsGone);
        for (int i = 0; i < 4; i++)
            Loop.Frame(0.05f);
        Assert.True(timed.IsGone && fading.IsGone);
    }

    [Fact]
    public void ParticlesFollowWithoutTurning()
    {
        var follower = new SceneObject("Flames") { Components = { new ParticlesFollowWithNoRotate() } };
        var body = new SceneObject("Body") { Children = { follower } }.Copy();
        Loop.Frame(0.02f);
        body.Transform.Position = new(1, 2, 3);
        body.Transform.Angles = new(0, 90, 0);
        Loop.Frame(0.02f);
        var flames = body.Children.Single().Transform;
        Assert.Equal(new(1, 2, 3), flames.Position);
        Assert.True(Rotations.Angle(Quaternion.Identity, flames.Rotation) < 0.1f);
    }
}
