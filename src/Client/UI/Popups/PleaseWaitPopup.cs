namespace Pavuro.Client.UI;

/// <summary>Something is under way. What is done in a moment is never seen to take one: it appears little by little.</summary>
public sealed class PleaseWaitPopup : Component
{
    float timeSinceStart;

    // The template fills these in.

    public Rect? Spinner { get; set; }

    /// <summary>Degrees in a sixtieth of a second.</summary>
    public float SpinSpeed { get; set; } = 5;

    public Vector3 Direction { get; set; } = Vector3.UnitZ;

    public CanvasGroup? PanelGroup { get; set; }

    /// <summary>Over the seconds since it came.</summary>
    public Curve AlphaCurveOverTime { get; set; } = Curve.Linear((0.3f, 0), (0.6f, 1));

    /// <summary>Seconds after which nothing changes any more.</summary>
    public float FullyRevealedTime { get; set; } = 0.6f;

    public Image? FullScreenBackGround { get; set; }

    public float FullScreenBackGroundMaxAlpha { get; set; } = Look.Blocker.A;

    protected override void Update()
    {
        timeSinceStart = MathF.Min(timeSinceStart + Time.Delta, FullyRevealedTime);
        Show(AlphaCurveOverTime.Evaluate(timeSinceStart));
        Spinner!.Transform.Rotate(Direction, SpinSpeed * Time.Delta * 60);
    }

    protected override void OnCreate() => Show(0);

    void Show(float alpha)
    {
        FullScreenBackGround!.Color = FullScreenBackGround.Color.WithAlpha(MathF.Min(alpha, FullScreenBackGroundMaxAlpha));
        PanelGroup!.Alpha = alpha;
    }
}
