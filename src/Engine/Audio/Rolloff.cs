namespace Pavuro.Engine;

/// <summary>How a sound grows quieter between its nearest and its farthest distance.</summary>
public enum Rolloff
{
    /// <summary>Evenly, to silence.</summary>
    Linear,

    /// <summary>Half as loud at each doubling, as in nature; from the farthest distance on it stays as it is.</summary>
    Natural,

    /// <summary>By <see cref="AudioSource.RolloffCurve"/>: loudness over distance, which counts from 0 to 1 (the farthest).</summary>
    Custom,
}
