using System.Numerics;

namespace Pavuro.Engine;

/// <summary>One particle: what <see cref="ParticleSystem.Emit(in Particle)"/> takes, in the system's own space.</summary>
public struct Particle
{
    public Vector3 Position, Velocity;

    /// <summary>Seconds.</summary>
    public float Age, Lifetime;

    public float Size;

    /// <summary>Degrees, and degrees a second.</summary>
    public float Turn, TurnSpeed;

    public Color Color;
}
