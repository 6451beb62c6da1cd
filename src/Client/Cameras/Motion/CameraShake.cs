namespace Pavuro.Client.Cameras;

/// <summary>Shakes the camera of a fast avatar.</summary>
public sealed class CameraShake : Component
{
    // Two tracks of the same noise, far apart.
    const float RightTrack = 0, UpTrack = 100;

    /// <summary>Amplitude in meters over the speed in meters per second.</summary>
    public Curve ShakeFactorSpeedCurve { get; set; } = Curve.Constant(0);

    public float ShakeMaxFactor { get; set; } = 1;

    public float ShakeTimeFactor { get; set; } = 6.3f;

    /// <summary>
    /// Strength of an additional shake, which fades by <see cref="ShakeStrengthFadeSpeed"/> and ends after <see cref="ShakeDuration"/>.
    /// </summary>
    public float ShakeStrength { get; set; }

    public float ShakeStrengthFadeSpeed { get; set; } = 1;

    /// <summary>In seconds.</summary>
    public float ShakeDuration { get; set; }

    public Vector3 Shake(Vector3 position, float speed) => position + Shake(speed);

    /// <summary>Computes the offset for this frame.</summary>
    public Vector3 Shake(float speed)
    {
        float strength = MathF.Max(0, ShakeFactorSpeedCurve.Evaluate(speed) * ShakeMaxFactor);
        ShakeStrength = Numbers.Lerp(ShakeStrength, 0, TunedFrame.Share(TunedFrame.Seconds + ShakeStrengthFadeSpeed));
        if (ShakeDuration > 0)
        {
            strength += ShakeStrength;
            ShakeDuration -= Time.Delta;
        }
        return strength == 0 ? Vector3.Zero : (Transform.Right * Noise(RightTrack) + Transform.Up * Noise(UpTrack)) * strength;
    }

    float Noise(float track) => 2 * MathFunctions.PerlinSimplexNoise.noise(Time.Now * ShakeTimeFactor, track) - 1;
}
