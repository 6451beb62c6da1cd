namespace Pavuro.Foundation;

/// <summary>Adapts motion that was tuned for 30 frames per second to the current frame rate.</summary>
public static class TunedFrame
{
    public const float Seconds = 1f / 30;

    /// <summary>
    /// The fraction of the remaining distance to cover in this frame. The result after a second is the same as that of 30 frames with rate
    /// / 30 each.
    /// </summary>
    public static float Share(float rate) => 1 - MathF.Pow(1 - Math.Clamp(rate * Seconds, 0, 1), Time.Delta / Seconds);
}
