namespace Pavuro.Client.ProgressionScreens;

/// <summary>One of the cards that celebrate a tier. Its title slides in from below and leaves upward.</summary>
public sealed class TierUnlockedPopupContent : Component
{
    const float TitleSlide = 300, SlideSeconds = 0.2f, FadeSeconds = 0.25f;

    Vector2 titlePlace;

    // Set by the template.

    /// <summary>The background color of the window while the card is shown. Transparent for the color of the tier.</summary>
    public Color BackgroundColor { get; set; } = Color.Clear;

    /// <summary>In seconds. By default, the card stays until the player continues.</summary>
    public float DisplayTime { get; set; } = float.PositiveInfinity;

    public required Text TitleText { get; set; }

    /// <summary>Bounces when it appears.</summary>
    public required Rect MainContent { get; set; }

    public required CanvasGroup Group { get; set; }

    /// <summary>The size by seconds.</summary>
    public Curve BounceEffect { get; set; } = Curve.Smooth((0, 0.4f), (0.2f, 1.1f), (0.35f, 0.97f), (0.5f, 1));

    protected override void OnCreate() => titlePlace = TitleText.Rect.AnchoredPosition;

    /// <param name="seconds">The time since the card appeared.</param>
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
