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

    /// <summary>Where it is on its patrol, seen from its home: fastest in the middle, with a rest at both ends.</summary>
    /// <param name="time">The server's clock.</param>
    public Vector3 PatrolAt(int time)
    {
        uint period = Math.Max(1, (uint)(1000 * MathF.Tau * Radius / (PatrolShareOfSpeed * Speed)));
        return new(Radius * MathF.Cos(MathF.Tau * (unchecked((uint)time) % period) / period), 0, 0);
    }
}
