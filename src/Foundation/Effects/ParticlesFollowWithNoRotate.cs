namespace Pavuro.Foundation;

/// <summary>Moves with the object above but never turns with it.</summary>
public sealed class ParticlesFollowWithNoRotate : Component
{
    Quaternion startRotation;

    protected override void Start() => startRotation = Transform.LocalRotation;

    protected override void LateUpdate() => Transform.Rotation = startRotation;
}
