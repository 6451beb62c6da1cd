namespace Pavuro.Spare;

/// <summary>Lets a system emit for its duration, then waits for its particles to die and takes its object away.</summary>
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

/// <summary>Makes the particles of other systems larger or smaller together with one system's.</summary>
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
