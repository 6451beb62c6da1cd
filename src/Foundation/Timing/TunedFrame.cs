namespace Pavuro.Foundation;

/// <summary>Motion that was tuned frame by frame, at 30 frames a second, and has to look the same at any other rate.</summary>
public static class TunedFrame
{
    public const float Seconds = 1f / 30;

    /// <summary>The share of the way to go in this frame, so that a second holds as much of it as 30 frames of rate / 30 each.</summary>
    public static float Share(float rate) => 1 - MathF.Pow(1 - Math.Clamp(rate * Seconds, 0, 1), Time.Delta / Seconds);
}
