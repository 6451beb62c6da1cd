namespace Pavuro.Client.Avatar;

/// <summary>Sees when the view is swung to and fro on purpose: often enough, and soon enough.</summary>
/// <param name="startsPositive">Whether the first swing goes to the right or down.</param>
public sealed class AvatarEmoteRecogniser(bool startsPositive)
{
    /// <summary>Degrees that a swing has at least, and how many of them it takes.</summary>
    const float AngleSensitivity = 10;
    const int RecognitionsBeforeEvent = 4;

    /// <summary>Seconds from the first swing to the last.</summary>
    const float ResetInterval = 2;

    int count;
    float turningPoint, secondsLeft;

    /// <summary>In every frame; true when the gesture is complete.</summary>
    /// <param name="angle">Of the view, in degrees.</param>
    /// <param name="isActive">Otherwise it watches without counting.</param>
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
