namespace Pavuro.Client.Cameras;

/// <summary>
/// Where an avatar's head is for its camera: stairs and bumps don't shake the view, which follows each rise and fall a moment later, but
/// keeps up on long slopes.
/// </summary>
sealed class SteadyHead
{
    /// <summary>Seconds by which the view is late, and those after which it has caught up.</summary>
    const float Memory = 0.18f, Patience = 0.5f;

    /// <summary>Metres.</summary>
    const float Most = 0.6f;

    float? before;
    float behind, usual;

    /// <summary>The avatar was put somewhere else.</summary>
    internal void Clear() => (before, behind, usual) = (null, 0, 0);

    /// <summary>Once a frame.</summary>
    /// <param name="radius">Room that the camera needs there.</param>
    internal Vector3 Follow(Vector3 head, float radius, HashSet<int> ignore)
    {
        if (before is { } last && Time.Delta > 0)
        {
            // Exact for a head that rises evenly during the frame: so it is the same at every frame rate.
            float kept = MathF.Exp(-Time.Delta / Memory);
            behind = behind * kept + (head.Y - last) / Time.Delta * Memory * (1 - kept);
            usual = Numbers.Lerp(behind, usual, MathF.Exp(-Time.Delta / Patience));
        }
        before = head.Y;
        // Nearly straight up to the limit, which falls and jumps come close to without a jolt.
        float late = behind - usual, share = late / Most;
        var steady = head - new Vector3(0, late / MathF.Sqrt(MathF.Sqrt(1 + share * share * share * share)), 0);
        // Below the head is the body, so there is room; above it may be a ceiling.
        return steady.Y <= head.Y ? steady : head with { Y = head.Y + CameraCollision.FreeWay(head, steady, radius, ignore) };
    }
}
