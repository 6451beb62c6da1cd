namespace Pavuro.Engine;

/// <summary>Lets all that the <see cref="AudioListener"/> beside it hears ring as in a closed space.</summary>
public sealed class ReverbFilter : Component
{
    /// <summary>Seconds until the ringing has died away.</summary>
    public float DecayTime { get; set; } = 1.5f;

    public float Volume { get; set; } = 0.5f;
}
