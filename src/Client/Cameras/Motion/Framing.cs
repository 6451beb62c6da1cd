namespace Pavuro.Client.Cameras;

/// <summary>Keeps avatars on screen that are thrown high or fall far. The view follows the head with a delay, up to a limit.</summary>
static class Framing
{
    /// <summary>
    /// Limits for how far the head may rise or fall on screen, as fractions of the camera's distance. There is less room below.
    /// </summary>
    const float Up = 0.34f, Down = 0.04f;

    /// <param name="head">Actual position of the head.</param>
    /// <param name="followed">Position of the head that the view has followed so far.</param>
    /// <param name="distance">Distance of the camera.</param>
    internal static Vector3 Keep(Vector3 head, Vector3 followed, float distance)
    {
        float late = head.Y - followed.Y, most = distance * (late > 0 ? Up : Down), share = late / most;
        // Nearly linear up to the limit, so that normal jumps and stairs look unchanged.
        return followed with { Y = head.Y - late / MathF.Sqrt(MathF.Sqrt(1 + share * share * share * share)) };
    }
}
