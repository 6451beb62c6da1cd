namespace Pavuro.Client.UI;

/// <summary>Something is under way. What is done in a moment is never seen to take one: it appears little by little.</summary>
public sealed class PleaseWaitPopup : Component
{
    float timeSinceStart;
    double createdAt;

    /// <summary>It took so long that the player doesn't wait any more.</summary>
    public event Action? GivenUp;

    public required Rect Spinner { get; set; }

    /// <summary>Degrees in a sixtieth of a second.</summary>
    public float SpinSpeed { get; set; } = 5;

    public Vector3 Direction { get; set; } = Vector3.UnitZ;

    public required CanvasGroup PanelGroup { get; set; }

    /// <summary>Over the seconds since it came.</summary>
    public Curve AlphaCurveOverTime { get; set; } = Curve.Linear((0.3f, 0), (0.6f, 1));

    /// <summary>Seconds after which nothing changes any more.</summary>
    public float FullyRevealedTime { get; set; } = 0.6f;

    /// <summary>Appears only when it takes too long: nobody has to wait for ever.</summary>
    public required Button LeaveButton { get; set; }

    /// <summary>Seconds until then.</summary>
    public float Patience { get; set; } = 15;

    public required Image FullScreenBackGround { get; set; }

    public float FullScreenBackGroundMaxAlpha { get; set; } = Look.Blocker.A;

    protected override void Update()
    {
        timeSinceStart = MathF.Min(timeSinceStart + Time.Delta, FullyRevealedTime);
        Show(AlphaCurveOverTime.Evaluate(timeSinceStart));
        Spinner.Transform.Rotate(Direction, SpinSpeed * Time.Delta * 60);
        LeaveButton.Object.SetActive(Time.Real - createdAt > Patience);
    }

    protected override void OnCreate()
    {
        createdAt = Time.Real;
        LeaveButton.Object.SetActive(false);
        LeaveButton.Clicked += Leave;
        Show(0);
    }

    void Leave()
    {
        FindAbove<IUIStack>()?.Close(Object);
        GivenUp?.Invoke();
    }

    void Show(float alpha)
    {
        FullScreenBackGround.Color = FullScreenBackGround.Color.WithAlpha(MathF.Min(alpha, FullScreenBackGroundMaxAlpha));
        PanelGroup.Alpha = alpha;
    }
}
