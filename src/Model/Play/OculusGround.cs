using System.Numerics;

namespace Pavuro.Model;

/// <summary>The ground of an oculus, as its builder has set it: where it goes by itself, and how far for a player.</summary>
public readonly record struct OculusGround(float Speed, float Radius)
{
    const float LeastPerception = 15, PerceptionPerSpeed = 0.3f, PatrolShareOfSpeed = 0.2f;

    /// <summary>So near to it somebody is noticed.</summary>
    public float Perception => LeastPerception + Speed * PerceptionPerSpeed;

    /// <summary>It goes no farther from its home.</summary>
    public float Roam => Radius + Perception;

    public static OculusGround Of(QBWorldObject oculus) => new(oculus.GetSetting<float>("Speed"), oculus.GetSetting<float>("Radius"));

    /// <summary>Where it is on its patrol, seen from its home.</summary>
    /// <param name="time">The server's clock.</param>
    public Vector3 PatrolAt(int time) => EaseInEaseOutBackAndForward(time);

    /// <summary>Fastest in the middle, with a rest at both ends.</summary>
    /// <inheritdoc cref="PatrolAt"/>
    public Vector3 EaseInEaseOutBackAndForward(int time) => new(Radius * MathF.Cos(MathF.Tau * Phase(time, MathF.Tau)), 0, 0);

    /// <summary>Around its home.</summary>
    /// <inheritdoc cref="PatrolAt"/>
    public Vector3 Circle(int time)
    {
        var (sin, cos) = MathF.SinCos(MathF.Tau * Phase(time, MathF.Tau));
        return new(Radius * cos, 0, Radius * sin);
    }

    /// <summary>Always at the same pace, and back at once.</summary>
    /// <inheritdoc cref="PatrolAt"/>
    public Vector3 BackAndForward(int time) => new(0, 0, Radius * (1 - MathF.Abs(4 * Phase(time, 4) - 2)));

    /// <summary>How much of a way it has behind it that is so many times as long as the radius; then it begins anew.</summary>
    float Phase(int time, float length)
    {
        uint period = Math.Max(1, (uint)(1000 * length * Radius / (PatrolShareOfSpeed * Speed)));
        return unchecked((uint)time) % period / (float)period;
    }
}
