using Pavuro.Client.Flow;
using Pavuro.Client.Progression;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>
/// Shows new crystals being added to the progress toward the next tier, while the player reads how they died. The lock shakes, and opens if
/// there are enough crystals.
/// </summary>
public sealed class TierOnDeathProgress : Component, IDeathNews
{
    /// <summary>In seconds: the delay before the animation, its duration, and the pause after a tier has been unlocked.</summary>
    const float Delay = 0.5f, FlowSeconds = 1.2f, OpeningSeconds = 0.6f;

    const float ShakeDegrees = 20, ShakesPerSecond = 4;

    float from, goal, shown, flowed, resting;
    int gained;

    // Set by the template.

    /// <summary>Only one is visible at a time.</summary>
    public List<TierProgressSegment> Stretches { get; set; } = [];

    /// <summary>Counts down.</summary>
    public required Text Gained { get; set; }

    public required SceneObject GainedPart { get; set; }

    public bool IsTelling { get; private set; }

    public void Begin()
    {
        (from, goal) = (GameTierProgressBar.ShownProgress, TierProgressSegments.Present);
        GameTierProgressBar.ShownProgress = goal;
        gained = Math.Max(0, TierProgressSegments.PointsAt(goal) - TierProgressSegments.PointsAt(from));
        Log.Info($"from-to: {(int)from} - {(int)goal}");
        Log.Info($"From/To {TierProgressSegments.PointsAt(from)}/{TierProgressSegments.PointsAt(goal)}");
        Object.SetActive(GamePassesManager.GamePassesActive && GameTierProgressBar.IsLeading && from < Stretches.Count);
        // If the player hasn't gained any crystals, only shows the current progress and doesn't cause a delay.
        IsTelling = Object.ActiveSelf && gained > 0;
        shown = IsTelling ? from : goal;
        (flowed, resting) = (0, Delay);
        GainedPart.SetActive(IsTelling);
        Show(Math.Min((int)shown, Stretches.Count - 1));
    }

    protected override void Update()
    {
        if (!IsTelling || (resting -= Time.Delta) > 0)
            return;
        flowed += Time.Delta;
        int filling = (int)shown;
        shown = MathF.Min(Numbers.Lerp(from, goal, flowed / FlowSeconds), filling + 1);
        Show(filling);
        if (shown == filling + 1)
        {
            Stretches[filling].Unlock();
            resting = OpeningSeconds;
        }
        IsTelling = shown < goal;
    }

    protected override void OnDisable() => IsTelling = false;

    void Show(int filling)
    {
        for (int i = 0; i < Stretches.Count; i++)
            Stretches[i].Object.SetActive(i == filling);
        Stretches[filling].Show(Math.Clamp(shown - filling, 0, 1), Math.Clamp(goal - filling, 0, 1), leads: true);
        Gained.Value = $"+{(int)MathF.Ceiling(gained * (1 - MathF.Min(1, flowed / FlowSeconds)))}";
        float shake = IsTelling ? MathF.Sin(flowed * ShakesPerSecond * MathF.Tau) * ShakeDegrees * (1 - MathF.Min(1, flowed / FlowSeconds))
            : 0;
        Stretches[filling].Lock.Transform.LocalRotation = Rotations.FromAngles(0, 0, shake);
    }
}
