namespace Pavuro.Client.Avatar;

/// <summary>A ring with three orbs that turns about an avatar.</summary>
public sealed class RotatingShieldLine : Component
{
    public Transform LineTransform { get; set; } = null!;

    /// <summary>Degrees about each axis.</summary>
    public Vector3 LineRotationSpeed { get; set; }

    public ParticleSystem OrbSpawner { get; set; } = null!;

    public int Segments { get; set; } = 24;

    public float Radius { get; set; } = 1;

    public LineRenderer Line { get; set; } = null!;
}
