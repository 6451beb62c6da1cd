namespace Pavuro.Client.Avatars;

/// <summary>Measures the speed of an avatar that other code moves.</summary>
public sealed class AvatarRemoteMovementCalculator : Component
{
    Vector3 prevPos;

    /// <summary>In units per second.</summary>
    public Vector3 VelocityEstimate { get; private set; }

    protected override void OnCreate() => prevPos = Transform.Position;

    protected override void Update()
    {
        if (Time.Delta <= 0)
            return;
        VelocityEstimate = (Transform.Position - prevPos) / Time.Delta;
        prevPos = Transform.Position;
    }
}
