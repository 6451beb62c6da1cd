namespace Pavuro.Client.Ranks;

/// <summary>One of the cards that celebrate a tier. Its title rises in and leaves upwards.</summary>
public sealed class TierUnlockedPopupContent : Component
{
    const float TitleSlide = 300, SlideSeconds = 0.2f, FadeSeconds = 0.25f;

    Vector2 titlePlace;

    // The template names these.

    /// <summary>The window takes it on; clear for the colour of the tier.</summary>
    public Color BackgroundColor { get; set; } = Color.Clear;

    /// <summary>In seconds; as long as the player likes unless told otherwise.</summary>
    public float DisplayTime { get; set; } = float.PositiveInfinity;

    public required Text TitleText { get; set; }

    /// <summary>Bounces in.</summary>
    public required Rect MainContent { get; set; }

    public required CanvasGroup Group { get; set; }

    /// <summary>Size over seconds.</summary>
    public Curve BounceEffect { get; set; } = Curve.Smooth((0, 0.4f), (0.2f, 1.1f), (0.35f, 0.97f), (0.5f, 1));

    protected override void OnCreate() => titlePlace = TitleText.Rect.AnchoredPosition;

    /// <param name="seconds">Since it came.</param>
    public void Show(float seconds)
    {
        float coming = MathF.Min(1, seconds / SlideSeconds),
            leaving = Numbers.InverseLerp(DisplayTime - SlideSeconds, DisplayTime, seconds);
        if (float.IsInfinity(DisplayTime))
            leaving = 0;
        TitleText.Rect.AnchoredPosition = titlePlace + new Vector2(0, (coming - 1 + leaving) * TitleSlide);
        TitleText.Color = TitleText.Color.WithAlpha(coming);
        float size = BounceEffect.Evaluate(seconds);
        MainContent.Transform.LocalScale = new(size, size, 1);
        Group.Alpha = float.IsInfinity(DisplayTime) ? 1 : Math.Clamp((DisplayTime - seconds) / FadeSeconds, 0, 1);
    }
}
