/*
 * Plays a timeline that leads from the earned XP to the boosted total. Initialize sets the texts
 * and rewinds the clock and the marker. Update advances the clock, slides the marker and fires the
 * sparks once, then calls Show, which works out bars, visibility and scales from the clock alone.
 */
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>First shows the XP that the player has earned. Then bars fill up, and the additional XP from members is added.</summary>
public sealed class XPNotificationBoostedBehaviour : Component
{
    /// <summary>In seconds.</summary>
    const float BackgroundFills = 1, BarFills = 1.125f, EffectsBegin = 1.2f, GlowBegins = 1.7817f, GlowIsSeen = 2.28167f, IsFull = 2.29167f,
        GradientTopDelay = 0.125f;

    const int SparkCount = 26;

    float seconds;
    /// <summary>
    /// Null until the first Initialize, then the marker's place before any sliding.
    /// </summary>
    Vector3? markerPlace;
    bool hasBurst;

    public required Text XPText { get; set; }

    public required Text UnboostedXPText { get; set; }

    public required ProgressBar XPFillBar { get; set; }

    /// <summary>Fills ahead of the other bar.</summary>
    public required ProgressBar XPFillBarBackground { get; set; }

    /// <summary>Marks that the number is increasing, and then leaves to the right.</summary>
    public required Rect BoostEffect { get; set; }

    /// <summary>The gradient of the arrows on that marker.</summary>
    public required VerticalGradient ArrowGradient { get; set; }

    public required Rect Glow { get; set; }

    public required InterfaceParticles Sparks { get; set; }

    public Curve BoostEffectCurve { get; set; } = Curve.Smooth((0, 0), (0.16f, 1.35f), (0.3f, 0.92f), (0.42f, 1));

    public Curve GradientEffectCurve { get; set; } = Curve.Smooth((0, 0), (0.2f, 1), (0.45f, 0.35f), (0.7f, 1));

    public Curve GlowEffectCurve { get; set; } = Curve.Smooth((0, 1), (0.5f, 1.8f), (1, 1), (1.6f, 0));

    /// <summary>In units per second.</summary>
    public float SlideOutSpeed { get; set; } = 900;

    public void Initialize(int boostedXP, int unboostedXP)
    {
        XPText.Value = TM.GetTextWithValues("{0} XP! ({1} from boost)", boostedXP, boostedXP - unboostedXP);
        UnboostedXPText.Value = TM.GetTextWithValues("{0} XP", unboostedXP);
        // Stored only once, because Update moves the marker. Reading it again on a later run would
        // start from where it had slid to.
        markerPlace ??= BoostEffect.Transform.LocalPosition;
        BoostEffect.Transform.LocalPosition = markerPlace.Value;
        (seconds, hasBurst) = (0, false);
        Show();
    }

    protected override void Update()
    {
        seconds += Time.Delta;
        if (seconds > IsFull)
            BoostEffect.Transform.LocalPosition += new Vector3(SlideOutSpeed * Time.Delta, 0, 0);
        if (seconds > EffectsBegin && !hasBurst)
        {
            // Keeps the burst from repeating in each later frame of the same run.
            hasBurst = true;
            Sparks.Burst(SparkCount);
        }
        Show();
    }

    void Show()
    {
        // Both bars reach 1 at IsFull, but the background starts earlier: at 1.125 s it is at
        // 0.125 / 1.29167, about 0.1, while this one is at 0.
        XPFillBar.Progress = (seconds - BarFills) / (IsFull - BarFills);
        XPFillBarBackground.Progress = (seconds - BackgroundFills) / (IsFull - BackgroundFills);
        float raised = seconds - EffectsBegin;
        // Between EffectsBegin and IsFull neither number is visible, only the marker and the
        // filling bars.
        UnboostedXPText.Object.SetActive(raised <= 0);
        XPText.Object.SetActive(seconds > IsFull);
        BoostEffect.Object.SetActive(raised > 0);
        Scale(BoostEffect, BoostEffectCurve.Evaluate(raised), BoostEffectCurve.Evaluate(raised));
        (ArrowGradient.Bottom, ArrowGradient.Top) = (Color.White.WithAlpha(GradientEffectCurve.Evaluate(raised)),
            Color.White.WithAlpha(GradientEffectCurve.Evaluate(raised - GradientTopDelay)));
        // The glow becomes visible 0.5 s into its curve, at the peak of 1.8, so the rise before it
        // isn't seen.
        float glow = GlowEffectCurve.Evaluate(seconds - GlowBegins);
        Glow.Object.SetActive(seconds > GlowIsSeen);
        // The width changes by only 2/5 as much as the height: a height of 1.8 gives a width of
        // 1.32.
        Scale(Glow, (glow - 1) / 2.5f + 1, glow);
    }

    static void Scale(Rect part, float x, float y) => part.Transform.LocalScale = new(x, y, 1);
}
