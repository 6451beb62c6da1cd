namespace Pavuro.Client.UI;

/// <summary>Animates an image between two colors along a curve.</summary>
public sealed class ImageAnimator : Component
{
    float time;

    public required Image Image { get; set; }

    public Color StartColor { get; set; } = Color.White;

    public Color EndColor { get; set; } = Color.White;

    public Curve Curve { get; set; } = Curve.Smooth((0, 0), (1, 1));

    public float Speed { get; set; } = 1;

    public void SetColor(Color start, Color end) => (StartColor, EndColor) = (start, end);

    /// <summary>The current position between the first color (0) and the second (1).</summary>
    public float GetCurrentAlpha() => Curve.Evaluate(time * Speed);

    protected override void Update()
    {
        time += Time.Delta;
        Image.Color = Color.Lerp(StartColor, EndColor, GetCurrentAlpha());
    }

    protected override void OnDisable() => time = 0;
}

/// <summary>Scrolls a repeating pattern.</summary>
public sealed class BackgroundScroll : Component
{
    public required RawImage Image { get; set; }

    /// <summary>Image sizes per second, along <see cref="Direction"/>.</summary>
    public float Speed { get; set; } = 1;

    public Vector2 Direction { get; set; } = new(1, 0.2f);

    /// <summary>The visible part of the image.</summary>
    public Vector2 Scale { get; set; } = new(1, 0.4f);

    protected override void OnCreate() => Image.Window = (Image.Window.Min, Scale);

    protected override void Update() => Image.Window = (Image.Window.Min + Direction * Speed * Time.Delta, Scale);
}
