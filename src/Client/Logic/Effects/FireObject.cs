using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>The parts of a fire.</summary>
public sealed class FireObject : ObjectTemplate
{
    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;

    public AudioSource AudioSource { get; set; } = null!;

    public ParticleSystem FireParticleSystem { get; set; } = null!;

    public Light Light { get; set; } = null!;

    public SceneObject VisualObject { get; set; } = null!;

    public Collider FireCollider { get; set; } = null!;

    /// <summary>From intensity to volume.</summary>
    public Curve SoundIntensityScale { get; set; } = null!;

    internal QBFire? Owner { get; set; }

    /// <summary>What isn't active stays silent: it begins now.</summary>
    protected override void OnEnable() => Owner?.OnInputStateChanged();

    protected override void Update() => Owner?.Burn();
}
