using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>The parts of a fire.</summary>
public sealed class FireObject : ObjectTemplate
{
    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;

    public AudioSource AudioSource { get; set; } = null!;

    public ParticleSystem FireParticleSystem { get; set; } = null!;

    public SceneObject VisualObject { get; set; } = null!;

    public Collider FireCollider { get; set; } = null!;

    /// <summary>From intensity to volume.</summary>
    public Curve SoundIntensityScale { get; set; } = null!;
}
