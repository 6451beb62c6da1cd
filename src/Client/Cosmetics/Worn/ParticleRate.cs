namespace Pavuro.Client.Cosmetics;

/// <summary>Lets more or less fly about somebody who moves, be it on the spot, than about somebody who stands.</summary>
public sealed class ParticleRate : Component, IFollowsWearer
{
    internal const string Walk = "Walk";

    Vector3 lastPosition;
    bool walks;

    public required ParticleSystem Particles { get; set; }

    /// <summary>A second.</summary>
    public float Standing { get; set; }

    public float Moving { get; set; }

    public void OnMovement(string name) => walks = name == Walk;

    protected override void Update()
    {
        Particles.Rate = !walks && Transform.Position == lastPosition ? Standing : Moving;
        lastPosition = Transform.Position;
    }
}
