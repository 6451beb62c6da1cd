namespace Pavuro.Client.Accessories;

/// <summary>Uses different particle rates for moving and standing wearers. Walking on the spot counts as moving.</summary>
public sealed class ParticleRate : Component, IFollowsWearer
{
    internal const string Walk = "Walk";

    Vector3 lastPosition;
    bool walks;

    public required ParticleSystem Particles { get; set; }

    /// <summary>Particles per second.</summary>
    public float Standing { get; set; }

    public float Moving { get; set; }

    public void OnMovement(string name) => walks = name == Walk;

    protected override void Update()
    {
        Particles.Rate = !walks && Transform.Position == lastPosition ? Standing : Moving;
        lastPosition = Transform.Position;
    }
}
