using System.Collections;

namespace Pavuro.Client.UI;

/// <summary>An effect that draws attention to a change of a meter's value.</summary>
public abstract class GameMeterVisualEffect : Component
{
    /// <summary>Called when the new value is visible.</summary>
    public abstract void ExecuteEffect();
}

/// <summary>A second bar behind the real one, which follows a loss with a delay to show its size.</summary>
public sealed class HealthbarLerp : GameMeterVisualEffect
{
    public required ProgressBar ProgressBar { get; set; }

    /// <summary>Shows the current value.</summary>
    public required ProgressBar TargetProgressBar { get; set; }

    public float LerpForSeconds { get; set; } = 1;

    public float LerpDelay { get; set; } = 0.4f;

    public override void ExecuteEffect()
    {
        if (!IsActiveAndEnabled)
            return;
        // Gains are shown immediately.
        if (ProgressBar.Progress < TargetProgressBar.Progress)
            ProgressBar.Progress = TargetProgressBar.Progress;
        StopAllRoutines();
        StartRoutine(Follow());
    }

    protected override void OnEnable() => ProgressBar.Progress = TargetProgressBar.Progress;

    protected override void OnDisable()
    {
        StopAllRoutines();
        ProgressBar.Progress = TargetProgressBar.Progress;
    }

    IEnumerator Follow()
    {
        yield return Wait.RealSeconds(LerpDelay);
        float start = ProgressBar.Progress;
        for (float part = 0; part < 1; part += Time.Delta / LerpForSeconds)
        {
            ProgressBar.Progress = Numbers.Lerp(start, TargetProgressBar.Progress, part);
            yield return null;
        }
        ProgressBar.Progress = TargetProgressBar.Progress;
    }
}
