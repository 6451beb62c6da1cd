namespace Pavuro.Client.GameModes;

/// <summary>Lets the particles of a thing burst when it is taken.</summary>
public sealed class ObjectParticleEmitterScript : Component
{
    public SceneObject ParticleSystemTemplate { get; set; } = null!;
}
