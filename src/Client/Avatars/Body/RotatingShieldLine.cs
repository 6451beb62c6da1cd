namespace Pavuro.Client.Avatars;

/// <summary>A ring with three orbs that rotates around an avatar.</summary>
public sealed class RotatingShieldLine : Component
{
    const int Orbs = 3;
    const float OrbSize = 0.32f;

    public required Transform LineTransform { get; set; }

    /// <summary>Degrees per second around each axis.</summary>
    public Vector3 LineRotationSpeed { get; set; }

    public required ParticleSystem OrbSpawner { get; set; }

    public int Segments { get; set; } = 24;

    public float Radius { get; set; } = 1;

    public required LineRenderer Line { get; set; }

    protected override void OnCreate()
    {
        var points = new Vector3[Segments + 1];
        for (int i = 0; i <= Segments; i++)
            points[i] = PointAt((float)i / Segments) * Radius;
        Line.Points = points;
    }

    protected override void Update()
    {
        LineTransform.LocalRotation =
            Quaternion.Normalize(LineTransform.LocalRotation * Rotations.FromAngles(LineRotationSpeed * Time.Delta));
        // The orbs disappear whenever the avatar is hidden.
        for (int i = OrbSpawner.Count; i < Orbs; i++)
            OrbSpawner.Emit(new Particle { Position = PointAt((float)i / Orbs) * Radius, Size = OrbSize, Color = Color.White,
                Lifetime = float.MaxValue });
    }

    /// <param name="part">Fraction of the full circle.</param>
    static Vector3 PointAt(float part)
    {
        var (sin, cos) = MathF.SinCos(part * MathF.Tau);
        return new(sin, 0, cos);
    }
}
