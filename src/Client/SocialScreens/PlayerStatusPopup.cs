/*
 * Fills the text and bar once in Initialize, then adds up frame time in Update until Duration is
 * reached and asks the UI stack above it to close the object.
 */
using System.Globalization;
using Pavuro.Client.Progression;
using Pavuro.Client.UI;

namespace Pavuro.Client.SocialScreens;

/// <summary>Shows the player's progress to the next level for a moment.</summary>
public sealed class PlayerStatusPopup : Component
{
    /// <summary>
    /// Initialize doesn't reset this, so new progress on the same popup doesn't extend its time.
    /// </summary>
    float currentTime;

    public required Text XPProgress { get; set; }

    public required ProgressBar ProgressBar { get; set; }

    /// <summary>In seconds.</summary>
    public float Duration { get; set; } = 2.5f;

    /// <summary>A short form, such as 999, 2K or 1M.</summary>
    public static string FormatXP(int amount) => amount switch
    {
        < 1000 => amount.ToString(CultureInfo.InvariantCulture),
        < 1_000_000 => (amount / 1e3).ToString("F0", CultureInfo.InvariantCulture) + "K",
        _ => (amount / 1e6).ToString("F0", CultureInfo.InvariantCulture) + "M",
    };

    public void Initialize(XPProgressData progress)
    {
        // FormatXP rounds each amount by itself: 1600 and 2400 both read 2K.
        XPProgress.Value = $"XP: {FormatXP(progress.XpRel)} / {FormatXP(progress.XpNextRel)}";
        ProgressBar.Progress = progress.Share;
    }

    protected override void Update()
    {
        currentTime += Time.Delta;
        if (currentTime >= Duration)
            FindAbove<IUIStack>()?.Close(Object);
    }
}
