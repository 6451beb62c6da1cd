namespace Pavuro.Spare;

/// <summary>Lets a particle system emit for its duration, waits for its particles to disappear, and destroys its object.</summary>
public sealed class FadeAndDestroyOnParticleSystemFinish : Component
{
    float fadeCountDown;

    public required ParticleSystem System { get; set; }

    protected override void Start() => fadeCountDown = System.Duration;

    protected override void Update()
    {
        if (fadeCountDown > 0)
        {
            fadeCountDown -= Time.Delta;
            if (fadeCountDown <= 0)
                System.Stop();
        }
        if (fadeCountDown <= 0 && System.Count == 0)
            Object.Destroy();
    }
}

/// <summary>Scales the particles of other systems with those of one system.</summary>
public sealed class ScaleChildParticles : Component
{
    public ParticleSystem Source { get; set; } = null!;

    public ParticleSystem[] ToScale { get; set; } = [];

    protected override void Start()
    {
        foreach (var system in ToScale)
            system.SizeFactor *= Source.SizeFactor;
    }
}
