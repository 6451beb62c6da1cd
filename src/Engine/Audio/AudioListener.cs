using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// The position from which the world is heard. If there are several listeners, the one enabled last is used. If there is none, the world's
/// origin is.
/// </summary>
public sealed class AudioListener : Component
{
    static readonly List<AudioListener> all = [];

    internal static AudioListener? Current => all.Count > 0 ? all[^1] : null;

    protected internal override void OnEnable() => all.Add(this);

    protected internal override void OnDisable() => all.Remove(this);
}

/// <summary>The listener's position and movement in the current frame.</summary>
readonly record struct ListenerPose(Vector3 Position, Quaternion Rotation, Vector3 Velocity);

/// <summary>Muffles everything that the <see cref="AudioListener"/> on the same object hears.</summary>
public sealed class LowPassFilter : Component
{
    /// <summary>Frequencies above this value, in hertz, are attenuated.</summary>
    public float Cutoff { get; set; } = 800;
}

/// <summary>Adds reverb to everything that the <see cref="AudioListener"/> on the same object hears.</summary>
public sealed class ReverbFilter : Component
{
    /// <summary>Seconds until the reverb has faded out.</summary>
    public float DecayTime { get; set; } = 1.5f;

    public float Volume { get; set; } = 0.5f;
}
