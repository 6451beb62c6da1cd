namespace Pavuro.Client.Cameras;

/// <summary>Keeps whoever is thrown high or falls deep within the picture: the view follows his head late, but never too late.</summary>
static class Framing
{
    /// <summary>How far he may rise or fall in the picture, as parts of the camera's distance. Below him there is less room.</summary>
    const float Up = 0.34f, Down = 0.04f;

    /// <param name="head">Where it is.</param>
    /// <param name="followed">Where the view still has it.</param>
    /// <param name="distance">Of the camera.</param>
    internal static Vector3 Keep(Vector3 head, Vector3 followed, float distance)
    {
        float late = head.Y - followed.Y, most = distance * (late > 0 ? Up : Down), share = late / most;
        // Nearly straight up to the limit, so that common jumps and stairs are as they were.
        return followed with { Y = head.Y - late / MathF.Sqrt(MathF.Sqrt(1 + share * share * share * share)) };
    }
}
