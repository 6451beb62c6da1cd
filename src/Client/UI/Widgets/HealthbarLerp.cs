using System.Collections;

namespace Pavuro.Client.UI;

/// <summary>What a meter does to draw attention to a change of its value.</summary>
public abstract class GameMeterVisualEffect : Component
{
    /// <summary>The value has changed and is shown.</summary>
    public abstract void ExecuteEffect();
}

/// <summary>A second bar behind the real one, which follows a loss after a moment: so one sees how much it was.</summary>
public sealed class HealthbarLerp : GameMeterVisualEffect
{
    public required ProgressBar ProgressBar { get; set; }

    /// <summary>Shows the real value.</summary>
    public required ProgressBar TargetProgressBar { get; set; }

    public float LerpForSeconds { get; set; } = 1;

    public float LerpDelay { get; set; } = 0.4f;

    public override void ExecuteEffect()
    {
        if (!IsActiveAndEnabled)
            return;
        // What is gained is shown at once.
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
