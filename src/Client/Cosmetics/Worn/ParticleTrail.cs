namespace Pavuro.Client.Cosmetics;

/// <summary>Leaves particles hanging in the air, but only behind somebody who moves, be it on the spot.</summary>
public sealed class ParticleTrail : Component, IFollowsWearer
{
    /// <summary>In metres, since it was looked at last.</summary>
    const float LeastMovement = 0.1f;

    Vector3 lastPosition;
    bool walks;

    public required ParticleSystem Particles { get; set; }

    public void OnMovement(string name) => walks = name == ParticleRate.Walk;

    protected override void Update()
    {
        Particles.Emits = walks || Vector3.Distance(Transform.Position, lastPosition) > LeastMovement;
        if (!Particles.Emits)
            return;
        Particles.SpeedFactor = 0;
        lastPosition = Transform.Position;
    }
}
