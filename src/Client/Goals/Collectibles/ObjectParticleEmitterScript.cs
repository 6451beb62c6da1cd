namespace Pavuro.Client.Goals;

/// <summary>Emits a burst of particles when an object is taken.</summary>
public sealed class ObjectParticleEmitterScript : Component
{
    public PoolEnums Kind { get; set; }

    public void Play() => OneShotPooledParticleSystem.Instantiate(Kind, Transform.Position, Transform.Rotation);
}
