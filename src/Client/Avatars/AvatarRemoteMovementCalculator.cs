namespace Pavuro.Client.Avatars;

/// <summary>Measures the speed of an avatar that other code moves.</summary>
public sealed class AvatarRemoteMovementCalculator : Component
{
    Vector3 prevPos;

    /// <summary>In units per second.</summary>
    public Vector3 VelocityEstimate { get; private set; }

    /// <summary>Call this after the avatar was moved somewhere else, which must not count as speed.</summary>
    public void Restart() => prevPos = Transform.Position;

    protected override void OnEnable() => Restart();

    protected override void Update()
    {
        if (Time.Delta <= 0)
            return;
        VelocityEstimate = (Transform.Position - prevPos) / Time.Delta;
        prevPos = Transform.Position;
    }
}
