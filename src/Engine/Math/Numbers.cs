namespace Pavuro.Engine;

/// <summary>Functions for single values and for angles in degrees.</summary>
public static class Numbers
{
    /// <summary>Interpolates from <paramref name="a"/> at 0 to <paramref name="b"/> at 1. Values outside this range are clamped.</summary>
    public static float Lerp(float a, float b, float t) => a + (b - a) * Math.Clamp(t, 0, 1);

    /// <summary>The relative position of a value between two others, from 0 to 1. Returns 0 if the two are equal.</summary>
    public static float InverseLerp(float a, float b, float value) => a == b ? 0 : Math.Clamp((value - a) / (b - a), 0, 1);

    public static float MoveTowards(float current, float target, float step) =>
        MathF.Abs(target - current) <= step ? target : current + MathF.CopySign(step, target - current);

    /// <summary>The same angle, from 0 to below 360.</summary>
    public static float WrapAngle(float degrees)
    {
        degrees %= 360;
        if (degrees < 0)
            degrees += 360;
        // A tiny negative angle rounds up to 360.
        return degrees < 360 ? degrees : 0;
    }

    /// <summary>The shortest rotation from one angle to another, from -180 to 180.</summary>
    public static float AngleBetween(float from, float to)
    {
        float difference = (to - from) % 360;
        return difference > 180 ? difference - 360 : difference < -180 ? difference + 360 : difference;
    }

    /// <summary>Interpolates in the direction of the shortest rotation.</summary>
    public static float LerpAngle(float a, float b, float t) => a + AngleBetween(a, b) * Math.Clamp(t, 0, 1);

    /// <summary>
    /// Follows a target like a critically damped spring, without overshooting and about <paramref name="smoothTime"/> seconds behind. The
    /// caller stores the velocity between calls.
    /// </summary>
    public static float Spring(float current, float target, ref float velocity, float smoothTime, float seconds,
        float mostSpeed = float.PositiveInfinity)
    {
        if (seconds <= 0)
            return current;
        smoothTime = MathF.Max(1e-4f, smoothTime);
        float most = mostSpeed * smoothTime, change = Math.Clamp(current - target, -most, most);
        float goal = current - change;
        float rate = 2 / smoothTime, decay = SpringDecay(rate * seconds);
        float push = (velocity + rate * change) * seconds;
        velocity = (velocity - rate * push) * decay;
        float next = goal + (change + push) * decay;
        if (target > current == next > target)
        {
            next = target;
            velocity = 0;
        }
        return next;
    }

    /// <summary>Whether two numbers are equal except for rounding errors.</summary>
    public static bool AreClose(float a, float b) =>
        MathF.Abs(b - a) < MathF.Max(1e-6f * MathF.Max(MathF.Abs(a), MathF.Abs(b)), 8 * float.Epsilon);

    /// <summary>Approximates exp(-x). Never much larger than that, and stable for any step.</summary>
    internal static float SpringDecay(float x) => 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
}
