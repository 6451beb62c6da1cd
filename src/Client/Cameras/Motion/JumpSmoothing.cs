namespace Pavuro.Client.Cameras;

/// <summary>
/// Removes jumps from the head position that the camera follows. The camera stays near the ground, so that the landing spot remains on
/// screen.
/// </summary>
sealed class JumpSmoothing
{
    /// <summary>In meters. Avatars that are thrown higher take the camera along.</summary>
    const float MaxLift = 2;

    /// <summary>Time constant in seconds for following the avatar onto a higher place.</summary>
    const float Settling = 0.2f;

    float? ground;
    float lift;

    /// <summary>Resets the state after the avatar was moved somewhere else.</summary>
    internal void Clear() => (ground, lift) = (null, 0);

    /// <summary>Computes the position to follow. Call this once a frame.</summary>
    /// <param name="radius">Free space that the camera needs there.</param>
    internal Vector3 Follow(Vector3 head, bool isInAir, float radius, HashSet<int> ignore)
    {
        if (isInAir)
        {
            // Nearly the full height of a normal jump, and less and less beyond that.
            float share = MathF.Max(0, head.Y - (ground ??= head.Y)) / MaxLift;
            lift = MaxLift * share / MathF.Sqrt(MathF.Sqrt(1 + share * share * share * share));
        }
        else
        {
            lift *= MathF.Exp(-Time.Delta / Settling);
            ground = head.Y - lift;
        }
        // The avatar may already be above a higher place.
        return lift < 0.01f ? head
            : head with { Y = head.Y - CameraCollision.FreeWay(head, head with { Y = head.Y - lift }, radius, ignore) };
    }
}
