namespace Pavuro.Client.Goals;

/// <summary>Lets the particles of a thing burst when it is taken.</summary>
public sealed class ObjectParticleEmitterScript : Component
{
    public PoolEnums Kind { get; set; }

    public void Play() => OneShotPooledParticleSystem.Instantiate(Kind, Transform.Position, Transform.Rotation);
}
