namespace Pavuro.Foundation;

/// <summary>Takes its object away when the last particle has died.</summary>
public sealed class DestroyOnParticleSystemFinish : Component
{
    public required ParticleSystem System { get; set; }

    protected override void Start() => Object.Destroy(System.Duration + System.Lifetime.Most);
}

/// <summary>Moves with the object above but never turns with it.</summary>
public sealed class ParticlesFollowWithNoRotate : Component
{
    Quaternion startRotation;

    protected override void Start() => startRotation = Transform.LocalRotation;

    protected override void LateUpdate() => Transform.Rotation = startRotation;
}
