namespace Pavuro.Client.UI;

/// <summary>Shows that an operation is in progress. It fades in slowly, so that it isn't visible for short operations.</summary>
public sealed class PleaseWaitPopup : Component
{
    float timeSinceStart;
    double createdAt;

    /// <summary>The player has stopped waiting.</summary>
    public event Action? Canceled;

    public required Rect Spinner { get; set; }

    /// <summary>In degrees per 1/60 second.</summary>
    public float SpinSpeed { get; set; } = 5;

    public Vector3 Direction { get; set; } = Vector3.UnitZ;

    public required CanvasGroup PanelGroup { get; set; }

    /// <summary>The opacity by the seconds since it was created.</summary>
    public Curve AlphaCurveOverTime { get; set; } = Curve.Linear((0.3f, 0), (0.6f, 1));

    /// <summary>The number of seconds after which the opacity doesn't change anymore.</summary>
    public float FullyRevealedTime { get; set; } = 0.6f;

    /// <summary>Appears when the operation takes too long, so that the player can stop waiting.</summary>
    public required Button LeaveButton { get; set; }

    /// <summary>The number of seconds until then.</summary>
    public float CancelDelay { get; set; } = 15;

    public required Image FullScreenBackGround { get; set; }

    public float FullScreenBackGroundMaxAlpha { get; set; } = Look.Blocker.A;

    protected override void Update()
    {
        timeSinceStart = MathF.Min(timeSinceStart + Time.Delta, FullyRevealedTime);
        Show(AlphaCurveOverTime.Evaluate(timeSinceStart));
        Spinner.Transform.Rotate(Direction, SpinSpeed * Time.Delta * 60);
        LeaveButton.Object.SetActive(Time.Real - createdAt > CancelDelay);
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
        Canceled?.Invoke();
    }

    void Show(float alpha)
    {
        FullScreenBackGround.Color = FullScreenBackGround.Color.WithAlpha(MathF.Min(alpha, FullScreenBackGroundMaxAlpha));
        PanelGroup.Alpha = alpha;
    }
}
