namespace Pavuro.Client.UI;

/// <summary>
/// Fades a group in and out along a curve, and can pause in between. It starts automatically and continues while a window hides it.
/// </summary>
public sealed class NotificationFade : Component
{
    bool playing = true;
    float currentTime;
    float? pauseAt;
    double? countedUntil;

    public event Action? OnFinished;

    public required CanvasGroup Group { get; set; }

    /// <summary>The opacity by progress, both from 0 to 1.</summary>
    public Curve TextVisibilityCurve { get; set; } = Curve.Linear((0, 0), (0.1f, 1), (0.85f, 1), (1, 0));

    /// <summary>In seconds.</summary>
    public float Duration { get; set; } = 1;

    public bool ShouldHideWhenDone { get; set; } = true;

    /// <summary>Whether it is paused or will pause before its end.</summary>
    public bool IsPaused => pauseAt is { } pause && pause != Duration;

    /// <summary>Restarts from the beginning, without a pause.</summary>
    public void Activate()
    {
        (playing, pauseAt, currentTime, countedUntil) = (true, null, 0, Time.FrameStart);
        Group.Alpha = 0;
    }

    public void Deactivate()
    {
        if (!playing)
            return;
        playing = false;
        if (ShouldHideWhenDone)
            Group.Alpha = 0;
        (currentTime, countedUntil) = (0, null);
        OnFinished?.Invoke();
    }

    /// <summary>Pauses at the given number of seconds until <see cref="Unpause"/>.</summary>
    public void PauseAt(float seconds) => pauseAt = seconds;

    /// <summary>Continues from the time of the pause.</summary>
    public void Unpause()
    {
        if (!IsPaused)
            return;
        currentTime = pauseAt!.Value;
        pauseAt = null;
    }

    protected override void Update()
    {
        if (!playing)
            return;
        float passed = countedUntil is { } since ? (float)(Time.FrameStart - since) : Time.Delta;
        countedUntil = Time.FrameStart;
        currentTime = MathF.Min(pauseAt ?? Duration, currentTime + passed);
        Group.Alpha = TextVisibilityCurve.Evaluate(currentTime / Duration);
        if (currentTime >= Duration)
            Deactivate();
    }

    protected override void OnDisable()
    {
        if (!Enabled || !Object.ActiveSelf)
            Deactivate();
    }
}
