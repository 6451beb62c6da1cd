namespace Pavuro.Client.Cosmetics;

/// <summary>Leaves particles hanging in the air, but only behind somebody who moves.</summary>
public sealed class ParticleTrail : Component
{
    /// <summary>In metres, since it was looked at last.</summary>
    const float LeastMovement = 0.1f;

    Vector3 lastPosition;

    /// <summary>The template names it.</summary>
    public ParticleSystem Particles { get; set; } = null!;

    protected override void Update()
    {
        Particles.Emits = Vector3.Distance(Transform.Position, lastPosition) > LeastMovement;
        if (!Particles.Emits)
            return;
        Particles.SpeedFactor = 0;
        lastPosition = Transform.Position;
    }
}
