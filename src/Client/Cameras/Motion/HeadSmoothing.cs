namespace Pavuro.Client.Cameras;

/// <summary>
/// Smooths the head position that the camera follows. Stairs and bumps don't shake the view, which follows each rise and fall with a short
/// delay but keeps up on long slopes.
/// </summary>
sealed class HeadSmoothing
{
    /// <summary>In seconds: the delay of the view, and the time constant for catching up on slopes.</summary>
    const float Delay = 0.18f, CatchUpTime = 0.5f;

    /// <summary>Maximum distance between the smoothed and the actual head, in meters.</summary>
    const float MaxOffset = 0.6f;

    float? before;
    float behind, usual;

    /// <summary>Resets the state after the avatar was moved somewhere else.</summary>
    internal void Clear() => (before, behind, usual) = (null, 0, 0);

    /// <summary>Computes the position to follow. Call it once a frame.</summary>
    /// <param name="radius">Free space that the camera needs there.</param>
    internal Vector3 Follow(Vector3 head, float radius, HashSet<int> ignore)
    {
        if (before is { } last && Time.Delta > 0)
        {
            // Exact for a head that rises evenly during the frame, so the result is the same at every frame rate.
            float kept = MathF.Exp(-Time.Delta / Delay);
            behind = behind * kept + (head.Y - last) / Time.Delta * Delay * (1 - kept);
            usual = Numbers.Lerp(behind, usual, MathF.Exp(-Time.Delta / CatchUpTime));
        }
        before = head.Y;
        // Nearly linear up to the limit, so that falls and jumps approach it smoothly.
        float late = behind - usual, share = late / MaxOffset;
        var steady = head - new Vector3(0, late / MathF.Sqrt(MathF.Sqrt(1 + share * share * share * share)), 0);
        // The body below the head leaves enough room, but there may be a ceiling above it.
        return steady.Y <= head.Y ? steady : head with { Y = head.Y + CameraCollision.FreeWay(head, steady, radius, ignore) };
    }
}
