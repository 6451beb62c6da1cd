namespace Pavuro.Foundation;

/// <summary>Takes its object away when the last particle has died.</summary>
public sealed class DestroyOnParticleSystemFinish : Component
{
    public ParticleSystem System { get; set; } = null!;

    protected override void Start() => Object.Destroy(System.Duration + System.Lifetime.Most);
}
