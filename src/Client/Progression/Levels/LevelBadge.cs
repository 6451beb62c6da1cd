using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Progression;

/// <summary>
/// Shows the local player's level and the progress toward the next one. Gains are animated, including those since it was last visible. When
/// the bar is full, the badge changes to that of the next level.
/// </summary>
public sealed class LevelBadge : Component
{
    /// <summary>The durations of the bar's and the badge's animation.</summary>
    const float FillSeconds = 1.6f, SettleSeconds = 0.5f;

    static readonly Curve settling = Curve.Smooth((0, 1), (0.3f, 1.45f), (0.65f, 0.93f), (1, 1));

    readonly BadgeOfLevel badge;

    // The level plus the fraction of the progress toward the next one.
    float shown = -1, start, goal;
    float filled = 1, settled = 1;
    (int Level, int Width) previous;

    public LevelBadge() => badge = new(Show);

    /// <summary>Hidden until the badge is loaded.</summary>
    public required Image BadgeImage { get; set; }

    public required ProgressBar XPBar { get; set; }

    /// <summary>The same bar in the color of members, if there is one.</summary>
    public ProgressBar? SubscriberXPBar { get; set; }

    /// <summary>The player's experience and the amount that the level requires, if there is room for it.</summary>
    public Text? Amount { get; set; }

    static XPProgressData? Progress => LevelingManager.IsInitialized ? QBGameControllerBase.LocalPlayerOrNull?.XPProgressData : null;

    protected override void OnCreate() => BadgeImage.Object.SetActive(false);

    protected override void OnDestroy() => badge.Dispose();

    protected override void Update()
    {
        if (Progress is not { } progress)
            return;
        Follow(progress);
        if (filled < 1)
        {
            filled = MathF.Min(1, filled + Time.Delta / FillSeconds);
            Show(Numbers.Lerp(start, goal, filled * filled * (3 - 2 * filled)), progress);
        }
        if (settled >= 1)
            return;
        settled = MathF.Min(1, settled + Time.Delta / SettleSeconds);
        float size = settling.Evaluate(settled);
        BadgeImage.Transform.LocalScale = new(size, size, 1);
    }

    void Show(Texture texture)
    {
        BadgeImage.Sprite = texture;
        BadgeImage.Object.SetActive(true);
    }

    void Follow(XPProgressData progress)
    {
        // The new level is known slightly earlier than its requirements.
        int level = QBGameControllerBase.LocalPlayer.Level;
        float standing = level > progress.Level ? level : progress.Level + progress.Share;
        if (standing == goal && shown >= 0)
            return;
        (start, goal, filled) = (shown, standing, 0);
        if (shown < 0 || standing < shown)
        {
            filled = 1;
            Show(standing, progress);
        }
    }

    void Show(float standing, XPProgressData progress)
    {
        int level = (int)standing;
        if (shown >= 0 && level > (int)shown)
            settled = 0;
        shown = standing;
        badge.Set(level);
        XPBar.Progress = standing - level;
        SubscriberXPBar.OrNull()?.Progress = standing - level;
        if (Amount.OrNull() is { } amount)
            Write(amount, level, standing - level, progress);
    }

    void Write(Text amount, int level, float share, XPProgressData progress)
    {
        if (level == progress.Level)
            previous = (level, progress.XpNextRel);
        int width = level == previous.Level ? previous.Width : progress.XpNextRel;
        Span<char> letters = stackalloc char[32];
        // The highest level has no upper limit.
        if (progress.NextXP == int.MaxValue)
        {
            amount.Write(letters[..Digits.WriteAmount(letters, 0, progress.XP)]);
            return;
        }
        int length = Digits.WriteAmount(letters, 0, (int)MathF.Round(share * width));
        " / ".CopyTo(letters[length..]);
        amount.Write(letters[..Digits.WriteAmount(letters, length + 3, width)]);
    }
}
