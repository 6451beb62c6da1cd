using System.Numerics;

namespace Pavuro.Engine;

/// <summary>A particle in the system's own space, for <see cref="ParticleSystem.Emit(in Particle)"/>.</summary>
public struct Particle
{
    public Vector3 Position, Velocity;

    /// <summary>In seconds.</summary>
    public float Age, Lifetime;

    public float Size;

    /// <summary>In degrees, and in degrees per second.</summary>
    public float Turn, TurnSpeed;

    public Color Color;
}

/// <summary>A range from which a random value is picked each time. A single number always returns that number.</summary>
public readonly record struct RandomRange(float Min, float Max)
{
    public static implicit operator RandomRange(float value) => new(value, value);

    public float Pick(Random random) => Min == Max ? Min : Min + (Max - Min) * random.NextSingle();
}

/// <summary>Particles that appear together, the given number of seconds after the start.</summary>
public readonly record struct Burst(float Time, int Min, int Max)
{
    public Burst(float time, int count) : this(time, count, count) { }
}

/// <summary>The positions where particles appear, and the directions in which they leave.</summary>
public enum EmitterShape
{
    /// <summary>On a disk perpendicular to the emitter's direction, leaving within its angle.</summary>
    Cone,

    /// <summary>In a sphere, away from its center.</summary>
    Ball,

    /// <summary>On the edge of a disk perpendicular to the direction, outwards.</summary>
    Ring,

    /// <summary>In a box, all in the emitter's direction.</summary>
    Box,
}

public enum ParticleFacing
{
    Camera,

    /// <summary>Stretched in the direction of flight: sparks, rain, beams.</summary>
    Flight,

    /// <summary>Flat on the ground: rings on water, auras.</summary>
    Ground,

    /// <summary>A tumbling cube instead of a texture: debris.</summary>
    Cube,
}
