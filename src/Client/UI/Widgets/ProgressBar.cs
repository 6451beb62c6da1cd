namespace Pavuro.Client.UI;

/// <summary>Shows a fraction as a bar.</summary>
public class ProgressBar : Component
{
    /// <summary>In canvas units, which is less than a pixel even on the largest screens. Smaller changes don't need a redraw.</summary>
    const float MinStep = 0.5f;

    float progress, shown = -1;

    /// <summary>Extends from the left edge of its parent, in proportion to the progress.</summary>
    public required Rect Bar { get; set; }

    /// <summary>From 0 to 1.</summary>
    public float Progress
    {
        get => progress;
        set
        {
            progress = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
            float change = MathF.Abs(progress - shown);
            // Empty and full are always exact. A new bar doesn't have a width yet.
            if (change == 0 || progress is > 0 and < 1 && Bar.Object.Parent?.Rect.Width is > 0 and var width && change * width < MinStep)
                return;
            shown = progress;
            Bar.ReachTo(progress);
        }
    }
}
