namespace Pavuro.Client.Cameras;

/// <summary>
/// An avatar's head without his jumps: the camera stays behind on the ground, so that the spot on which he will land doesn't leave the
/// picture.
/// </summary>
sealed class LeapLift
{
    /// <summary>Metres. Who is thrown higher takes the camera along.</summary>
    const float Most = 2;

    /// <summary>Seconds after which the camera has followed onto a higher place.</summary>
    const float Settling = 0.2f;

    float ground, lift;

    /// <summary>The avatar was put somewhere else.</summary>
    internal void Clear() => lift = 0;

    /// <summary>Once a frame.</summary>
    /// <param name="radius">Room that the camera needs there.</param>
    internal Vector3 Follow(Vector3 head, bool isInAir, float radius, HashSet<int> ignore)
    {
        if (isInAir)
        {
            // Nearly all of a common jump, and ever less beyond.
            float share = MathF.Max(0, head.Y - ground) / Most;
            lift = Most * share / MathF.Sqrt(MathF.Sqrt(1 + share * share * share * share));
        }
        else
        {
            lift *= MathF.Exp(-Time.Delta / Settling);
            ground = head.Y - lift;
        }
        // Below him may be a higher place already.
        return lift < 0.01f ? head
            : head with { Y = head.Y - CameraCollision.FreeWay(head, head with { Y = head.Y - lift }, radius, ignore) };
    }
}
