using System.Numerics;

namespace Pavuro.Engine;

/// <summary>The ears. The one enabled last hears; without any, everything is heard from the world's origin.</summary>
public sealed class AudioListener : Component
{
    static readonly List<AudioListener> all = [];

    internal static AudioListener? Current => all.Count > 0 ? all[^1] : null;

    protected internal override void OnEnable() => all.Add(this);

    protected internal override void OnDisable() => all.Remove(this);
}

/// <summary>Where the world is heard from in this frame.</summary>
readonly record struct Ears(Vector3 Position, Quaternion Rotation, Vector3 Velocity);

/// <summary>Muffles all that the <see cref="AudioListener"/> beside it hears.</summary>
public sealed class LowPassFilter : Component
{
    /// <summary>Tones above this many swings a second fade.</summary>
    public float Cutoff { get; set; } = 800;
}

/// <summary>Lets all that the <see cref="AudioListener"/> beside it hears ring as in a closed space.</summary>
public sealed class ReverbFilter : Component
{
    /// <summary>Seconds until the ringing has died away.</summary>
    public float DecayTime { get; set; } = 1.5f;

    public float Volume { get; set; } = 0.5f;
}
