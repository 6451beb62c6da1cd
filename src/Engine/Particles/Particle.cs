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

/// <summary>A value drawn anew each time from a range; a single number is always that number.</summary>
public readonly record struct Between(float Least, float Most)
{
    public static implicit operator Between(float value) => new(value, value);

    public float Pick(Random random) => Least == Most ? Least : Least + (Most - Least) * random.NextSingle();
}

/// <summary>Particles that appear at once, so many seconds after the start.</summary>
public readonly record struct Burst(float Time, int Least, int Most)
{
    public Burst(float time, int count) : this(time, count, count) { }
}

/// <summary>Where particles appear and which way they leave.</summary>
public enum EmitterShape
{
    /// <summary>On a disc across the emitter's direction, leaving within its angle.</summary>
    Cone,

    /// <summary>In a ball, away from its centre.</summary>
    Ball,

    /// <summary>On the rim of a disc across the direction, outwards.</summary>
    Ring,

    /// <summary>In a box, all along the direction.</summary>
    Box,
}

public enum ParticleFacing
{
    Camera,

    /// <summary>Long in the direction of flight: sparks, rain, beams.</summary>
    Flight,

    /// <summary>Flat on the ground: rings on water, auras.</summary>
    Ground,

    /// <summary>No picture but a tumbling cube: debris.</summary>
    Cube,
}
