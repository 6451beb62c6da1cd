using System.Collections;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>
/// Shows the levels that the player has reached, one after another: the old badge turns into the new one, and that into gold.
/// </summary>
public sealed class LevelRewardAnimation : Component
{
    const int Confetti = 140, Glitter = 60;

    /// <summary>Sorted from the highest level to the lowest, which is shown first.</summary>
    readonly List<(int Level, int Gold)> waiting = [];

    /// <summary>The gold for the current level. Null if none is shown.</summary>
    int? offered;

    /// <summary>Null if none is open.</summary>
    public static LevelRewardAnimation? Shown => SessionState.Find<LevelRewardAnimation>().OrNull();

    public required LevelRequirementPanel PreviousBadge { get; set; }

    public required LevelRequirementPanel NextBadge { get; set; }

    public required Image GoldImage { get; set; }

    public required Text Header { get; set; }

    public required Text GoldText { get; set; }

    public required CanvasGroup ClaimButton { get; set; }

    /// <summary>Behind the new badge.</summary>
    public required Image Rays { get; set; }

    public required InterfaceParticles Sparks { get; set; }

    /// <summary>The width and height of a badge.</summary>
    public float TargetSize { get; set; } = 400;

    // In seconds.

    public float PreviousLevelDisplayTime { get; set; } = 0.8f;

    public float NextLevelDisplayTime { get; set; } = 1.2f;

    public float GoldImageDisplayTime { get; set; } = 0.8f;

    public float RotateUIYAxisTime { get; set; } = 0.25f;

    // Sizes and fractions of a quarter turn, by the elapsed fraction of the time.

    public Curve PreviousBadgeBounceEffect { get; set; } = Curve.Smooth((0, 0), (0.35f, 1.08f), (0.55f, 1), (0.85f, 1), (1, 0.9f));

    public Curve NextBadgeBounceEffect { get; set; } =
        Curve.Smooth((0, 0.9f), (0.14f, 1.3f), (0.3f, 0.94f), (0.42f, 1.03f), (0.52f, 1), (1, 1));

    public Curve GoldBounceEffect { get; set; } = Curve.Smooth((0, 0.9f), (0.22f, 1.25f), (0.45f, 0.95f), (0.65f, 1), (1, 1));

    public Curve GoldFadeInCurve { get; set; } = Curve.Smooth((0, 0), (0.45f, 0), (1, 1));

    public Curve RotateUIYAxisIn { get; set; } = new(new CurveKey(0, 0, 2, 2), new CurveKey(1, 1, 0, 0));

    public Curve RotateUIYAxisOut { get; set; } = new(new CurveKey(0, 0, 0, 0), new CurveKey(1, 1, 2, 2));

    public Curve BackgroundRaySizeCurve { get; set; } = Curve.Smooth((0, 0.2f), (0.25f, 1.1f), (0.5f, 1), (1, 1));

    /// <param name="levelRewards">The gold for each level.</param>
    public void Initialize(IReadOnlyDictionary<int, int> levelRewards)
    {
        waiting.AddRange(levelRewards.Select(static reward => (reward.Key, reward.Value)).OrderByDescending(static reward => reward.Key));
        OnShow();
    }

    /// <summary>Collects the gold of the current level. Then shows the next one or closes the window.</summary>
    public void OnShow()
    {
        StopAllRoutines();
        QBGameControllerBase.Game.LevelRewardsManager.Take(offered ?? 0);
        offered = null;
        if (waiting.Count == 0)
        {
            FindAbove<IUIStack>()?.Close(Object);
            return;
        }
        var (level, gold) = waiting[^1];
        waiting.RemoveAt(waiting.Count - 1);
        offered = gold;
        PreviousBadge.SetLevel(level - 1);
        NextBadge.SetLevel(level);
        GoldText.Value = TM.GetTextWithValues("{0} GOLD!", Digits.AmountOf(gold));
        StartRoutine(Run());
    }

    protected override void OnCreate() => SessionState.Set(this);

    // While another window hides this one, the animation stops. Its end shows the button that closes the window.
    protected override void OnEnable()
    {
        if (offered is not null)
            StartRoutine(Run());
    }

    IEnumerator Run()
    {
        Show(PreviousBadge);
        yield return Over(PreviousLevelDisplayTime, part => Resize(PreviousBadge, PreviousBadgeBounceEffect.Evaluate(part)));
        yield return TurnOut(PreviousBadge);

        Show(NextBadge);
        Resize(NextBadge, NextBadgeBounceEffect.Evaluate(0));
        yield return TurnIn(NextBadge);
        Announce(TM._("LEVEL UP!"), Confetti);
        Styles.PlayFanfare(SoundStyle.LevelReached);
        Rays.Object.SetActive(true);
        yield return Over(NextLevelDisplayTime, part =>
        {
            Resize(NextBadge, NextBadgeBounceEffect.Evaluate(part));
            float size = BackgroundRaySizeCurve.Evaluate(part);
            Rays.Transform.LocalScale = new(size, size, 1);
        });
        Header.Object.SetActive(false);
        yield return TurnOut(NextBadge);

        Show(GoldImage);
        Rays.Object.SetActive(true);
        Resize(GoldImage, GoldBounceEffect.Evaluate(0));
        yield return TurnIn(GoldImage);
        Announce(TM._("REWARD!"), Glitter);
        Styles.PlayUISound(SoundStyle.GoldReceived);
        GoldText.Object.SetActive(true);
        ClaimButton.Object.SetActive(true);
        yield return Over(GoldImageDisplayTime, part =>
        {
            Resize(GoldImage, GoldBounceEffect.Evaluate(part));
            ClaimButton.Alpha = GoldFadeInCurve.Evaluate(part);
        });
    }

    /// <summary>Hides all other elements.</summary>
    void Show(Component picture)
    {
        foreach (var other in (ReadOnlySpan<Component>)[PreviousBadge, NextBadge, GoldImage, Rays, Header, GoldText, ClaimButton])
            other.Object.SetActive(ReferenceEquals(other, picture));
        picture.Transform.LocalRotation = Quaternion.Identity;
    }

    void Announce(string text, int sparks)
    {
        Header.Value = text;
        Header.Object.SetActive(true);
        Sparks.Burst(sparks);
    }

    void Resize(Component picture, float size) => picture.Rect.Size = new(size * TargetSize);

    IEnumerator TurnOut(Component picture) => Over(RotateUIYAxisTime, part => Turn(picture, RotateUIYAxisOut.Evaluate(part) * 90));

    IEnumerator TurnIn(Component picture) => Over(RotateUIYAxisTime, part => Turn(picture, RotateUIYAxisIn.Evaluate(part) * 90 - 90));

    static void Turn(Component picture, float degrees) => picture.Transform.LocalRotation = Rotations.FromAngles(0, degrees, 0);

    static IEnumerator Over(float seconds, Action<float> show) => pTween.To(seconds, show);
}
