namespace Pavuro.Client.Cosmetics;

/// <summary>Lets more or less fly about somebody who moves than about somebody who stands.</summary>
public sealed class ParticleRate : Component
{
    Vector3 lastPosition;

    // The template names these.

    public ParticleSystem Particles { get; set; } = null!;

    /// <summary>A second.</summary>
    public float Standing { get; set; }

    public float Moving { get; set; }

    protected override void Update()
    {
        Particles.Rate = Transform.Position == lastPosition ? Standing : Moving;
        lastPosition = Transform.Position;
    }
}
