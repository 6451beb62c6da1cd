namespace Pavuro.Client.Goals;

/// <summary>Lets the particles of a thing burst when it is taken.</summary>
public sealed class ObjectParticleEmitterScript : Component
{
    public SceneObject ParticleSystemTemplate { get; set; } = null!;

    public void Play() => ParticleSystemTemplate.Copy(Transform.Position, Transform.Rotation);
}
