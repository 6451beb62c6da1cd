namespace Pavuro.Foundation;

/// <summary>Destroys its object after the last particle has disappeared.</summary>
public sealed class DestroyOnParticleSystemFinish : Component
{
    public required ParticleSystem System { get; set; }

    protected override void Start() => Object.Destroy(System.Duration + System.Lifetime.Max);
}

/// <summary>Moves with its parent, but doesn't rotate with it.</summary>
public sealed class ParticlesFollowWithNoRotate : Component
{
    Quaternion startRotation;

    protected override void Start() => startRotation = Transform.LocalRotation;

    protected override void LateUpdate() => Transform.Rotation = startRotation;
}
