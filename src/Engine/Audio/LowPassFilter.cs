namespace Pavuro.Engine;

/// <summary>Muffles all that the <see cref="AudioListener"/> beside it hears.</summary>
public sealed class LowPassFilter : Component
{
    /// <summary>Tones above this many swings a second fade.</summary>
    public float Cutoff { get; set; } = 800;
}
