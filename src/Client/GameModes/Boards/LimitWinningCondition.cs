/*
 * Draws a counter against a limit as text and as a bar, with subclasses supplying the condition
 * type and the counter. Starting the display reads the current score, and each update looks the
 * condition up again before drawing. The end of a round draws zero against the limit already held.
 */
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.GameModes;

/// <summary>Shows the progress of the player or team toward winning, for example 3/10.</summary>
public abstract class LimitWinningCondition<T> : WinningConditionBase where T : WinningCondition
{
    int limit = -1;

    // Set for all subclasses by the same function of the templates.

    public Text Progress { get; set; } = null!;

    public ProgressBar ProgressBar { get; set; } = null!;

    public override void InitializeGameUI()
    {
        UpdateValue(WinningConditionControl.GetScore(StatType));
        base.InitializeGameUI();
    }

    /// <summary>Also updates the limit, which may have changed.</summary>
    public override void UpdateValue(int newValue)
    {
        // If the condition is gone, the last known limit stays in use. Before one was found that
        // is -1.
        if (QBGameControllerBase.Game.WinningConditionManager.GetSingletonWinnerConditionByType<T>() is { } condition)
            limit = condition.Limit;
        else
            Log.Warning($"{typeof(T).Name} was removed");
        Show(newValue);
    }

    public override void RoundEndReset()
    {
        Show(0);
        base.RoundEndReset();
    }

    void Show(int value)
    {
        Progress.Value = $"{value}/{limit}";
        // The cast keeps the fraction: 3 of 10 gives 0.3, where integer division would give 0.
        ProgressBar.Progress = limit > 0 ? (float)value / limit : 0;
    }
}

public sealed class KillLimitWinningCondition : LimitWinningCondition<KillLimit>
{
    public override GameStatCounterType StatType => GameStatCounterType.Kill;
}

public sealed class OculusKillLimitWinningCondition : LimitWinningCondition<OculusKillLimit>
{
    public override GameStatCounterType StatType => GameStatCounterType.OculusKill;
}

public sealed class CollectiblesWinningCondition : LimitWinningCondition<AllCollectiblesCollected>
{
    public override GameStatCounterType StatType => GameStatCounterType.Collectible;
}
