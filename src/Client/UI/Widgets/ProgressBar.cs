namespace Pavuro.Client.UI;

/// <summary>Shows a share of something.</summary>
public class ProgressBar : Component
{
    float progress;

    /// <summary>Reaches from the left edge of its parent as far as the share goes. The template names it.</summary>
    public Rect? Bar { get; set; }

    /// <summary>From 0 to 1.</summary>
    public float Progress
    {
        get => progress;
        set
        {
            progress = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
            Bar!.ReachTo(progress);
        }
    }
}

/// <summary>The same under the name by which some screens know it.</summary>
public sealed class ProgressBarAndroid : ProgressBar;
