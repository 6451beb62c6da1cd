using System.Numerics;

namespace Pavuro.Model;

/// <summary>The territory of an Oculus, as set by the builder: its patrol, and how far it follows players.</summary>
public readonly record struct OculusTerritory(float Speed, float Radius)
{
    const float MinPerception = 15, PerceptionPerSpeed = 0.3f, PatrolShareOfSpeed = 0.2f;

    /// <summary>Maximum distance at which it notices players.</summary>
    public float Perception => MinPerception + Speed * PerceptionPerSpeed;

    /// <summary>Maximum distance from its home.</summary>
    public float Roam => Radius + Perception;

    public static OculusTerritory Of(QBWorldObject oculus) => new(oculus.GetSetting<float>("Speed"), oculus.GetSetting<float>("Radius"));

    /// <summary>Its position on patrol, relative to its home.</summary>
    /// <param name="time">Server time.</param>
    public Vector3 PatrolAt(int time) => EaseInEaseOutBackAndForward(time);

    /// <summary>Fastest in the middle, and slow at both ends.</summary>
    /// <inheritdoc cref="PatrolAt"/>
    public Vector3 EaseInEaseOutBackAndForward(int time) => new(Radius * MathF.Cos(MathF.Tau * Phase(time, MathF.Tau)), 0, 0);

    /// <summary>Circles around its home.</summary>
    /// <inheritdoc cref="PatrolAt"/>
    public Vector3 Circle(int time)
    {
        var (sin, cos) = MathF.SinCos(MathF.Tau * Phase(time, MathF.Tau));
        return new(Radius * cos, 0, Radius * sin);
    }

    /// <summary>At constant speed, turning around immediately.</summary>
    /// <inheritdoc cref="PatrolAt"/>
    public Vector3 BackAndForward(int time) => new(0, 0, Radius * (1 - MathF.Abs(4 * Phase(time, 4) - 2)));

    /// <summary>The progress (0 to 1) on a repeated path whose length is a multiple of the radius.</summary>
    float Phase(int time, float length)
    {
        uint period = Math.Max(1, (uint)(1000 * length * Radius / (PatrolShareOfSpeed * Speed)));
        return unchecked((uint)time) % period / (float)period;
    }
}
