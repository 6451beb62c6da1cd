namespace Pavuro.Spare;

/// <summary>Makes an element larger by a share that follows the clock.</summary>
public sealed class ImageScaleAnimator : Component
{
    Vector2 startSize;

    // The template fills these in.

    public Rect? ScaleTarget { get; set; }

    public Curve ScaleCurve { get; set; } = Curve.Constant(0);

    public float ScaleSpeed { get; set; } = 1;

    protected override void Start() => startSize = ScaleTarget!.Size;

    protected override void Update() => ScaleTarget!.Size = startSize * (1 + ScaleCurve.Evaluate(Time.SinceSceneLoaded * ScaleSpeed));
}
