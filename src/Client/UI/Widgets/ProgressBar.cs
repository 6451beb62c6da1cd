namespace Pavuro.Client.UI;

/// <summary>Shows a share of something.</summary>
public class ProgressBar : Component
{
    /// <summary>In units: no more than a pixel even on the largest screens. For less, nothing need be drawn anew.</summary>
    const float LeastStep = 0.5f;

    float progress, shown = -1;

    /// <summary>Reaches from the left edge of its parent as far as the share goes. The template names it.</summary>
    public Rect? Bar { get; set; }

    /// <summary>From 0 to 1.</summary>
    public float Progress
    {
        get => progress;
        set
        {
            progress = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
            float change = MathF.Abs(progress - shown);
            // Empty and full are shown exactly.
            if (change == 0 || progress is > 0 and < 1 && change * (Bar!.Object.Parent?.Rect.Width ?? float.PositiveInfinity) < LeastStep)
                return;
            shown = progress;
            Bar!.ReachTo(progress);
        }
    }
}

/// <summary>The same under the name by which some screens know it.</summary>
public sealed class ProgressBarAndroid : ProgressBar;
