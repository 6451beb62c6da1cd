namespace Pavuro.Client.UI;

/// <summary>Shows a share of something.</summary>
public class ProgressBar : Component
{
    /// <summary>Less than a part in so many is seen nowhere, and all that stands on the screen would be drawn anew for it.</summary>
    const int Steps = 2000;

    float progress;
    int shown = -1;

    /// <summary>Reaches from the left edge of its parent as far as the share goes. The template names it.</summary>
    public Rect? Bar { get; set; }

    /// <summary>From 0 to 1.</summary>
    public float Progress
    {
        get => progress;
        set
        {
            progress = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
            int step = (int)(progress * Steps);
            if (shown == step)
                return;
            shown = step;
            Bar!.ReachTo(progress);
        }
    }
}

/// <summary>The same under the name by which some screens know it.</summary>
public sealed class ProgressBarAndroid : ProgressBar;
