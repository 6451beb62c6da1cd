namespace Pavuro.Client.Accessories;

/// <summary>Leaves a trail of particles behind moving wearers. Walking on the spot counts as moving.</summary>
public sealed class ParticleTrail : Component, IFollowsWearer
{
    /// <summary>In meters, since the last time that particles were emitted.</summary>
    const float MinMovement = 0.1f;

    Vector3 lastPosition;
    bool walks;

    public required ParticleSystem Particles { get; set; }

    public void OnMovement(string name) => walks = name == ParticleRate.Walk;

    protected override void Update()
    {
        Particles.Emits = walks || Vector3.Distance(Transform.Position, lastPosition) > MinMovement;
        if (!Particles.Emits)
            return;
        Particles.SpeedFactor = 0;
        lastPosition = Transform.Position;
    }
}
