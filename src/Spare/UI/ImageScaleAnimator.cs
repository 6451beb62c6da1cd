namespace Pavuro.Spare;

/// <summary>Scales an element by a curve over time.</summary>
public sealed class ImageScaleAnimator : Component
{
    Vector2 startSize;

    // Set by the template.

    public Rect? ScaleTarget { get; set; }

    public Curve ScaleCurve { get; set; } = Curve.Constant(0);

    public float ScaleSpeed { get; set; } = 1;

    protected override void Start() => startSize = ScaleTarget!.Size;

    protected override void Update() => ScaleTarget!.Size = startSize * (1 + ScaleCurve.Evaluate(Time.SinceSceneLoaded * ScaleSpeed));
}
