namespace Pavuro.Client.UI;

/// <summary>Shows a share of something.</summary>
public class ProgressBar : Component
{
    /// <summary>In units: no more than a pixel even on the largest screens. For less, nothing need be drawn anew.</summary>
    const float LeastStep = 0.5f;

    float progress, shown = -1;

    /// <summary>Reaches from the left edge of its parent as far as the share goes.</summary>
    public required Rect Bar { get; set; }

    /// <summary>From 0 to 1.</summary>
    public float Progress
    {
        get => progress;
        set
        {
            progress = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
            float change = MathF.Abs(progress - shown);
            // Empty and full are shown exactly. A bar that has just been made has no width yet.
            if (change == 0 || progress is > 0 and < 1 && Bar.Object.Parent?.Rect.Width is > 0 and var width && change * width < LeastStep)
                return;
            shown = progress;
            Bar.ReachTo(progress);
        }
    }
}
