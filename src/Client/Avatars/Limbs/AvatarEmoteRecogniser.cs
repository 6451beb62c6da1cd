namespace Pavuro.Client.Avatars;

/// <summary>Detects when the player deliberately swings the view back and forth.</summary>
/// <param name="startsPositive">Whether the first swing goes to the right or down.</param>
public sealed class AvatarEmoteRecogniser(bool startsPositive)
{
    /// <summary>Minimum degrees of a swing, and the number of swings required.</summary>
    const float AngleSensitivity = 10;
    const int RecognitionsBeforeEvent = 4;

    /// <summary>Maximum seconds from the first swing to the last.</summary>
    const float ResetInterval = 2;

    int count;
    float turningPoint, secondsLeft;

    /// <summary>Call this every frame. Returns true when the gesture is complete.</summary>
    /// <param name="angle">Angle of the view in degrees.</param>
    /// <param name="isActive">If false, the angle is tracked, but swings don't count.</param>
    public bool HandleNewAngle(float angle, bool isActive = true)
    {
        if (!isActive || count > 0 && (secondsLeft -= Time.Delta) <= 0)
            count = 0;
        float swing = Numbers.AngleBetween(turningPoint, angle);
        bool isExpected = swing > 0 == (count % 2 == 0 == startsPositive);
        if (!isExpected)
            turningPoint = angle;
        else if (MathF.Abs(swing) > AngleSensitivity && isActive)
        {
            if (count++ == 0)
                secondsLeft = ResetInterval;
        }
        if (count < RecognitionsBeforeEvent)
            return false;
        ResetRecognition();
        return true;
    }

    public void ResetRecognition() => count = 0;
}
