namespace Pavuro.Foundation;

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
