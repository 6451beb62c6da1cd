using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.GameModes;

/// <summary>How much the player has, or his team, of what it takes to win: 3/10.</summary>
public abstract class LimitWinningCondition<T> : WinningConditionBase where T : WinningCondition
{
    int limit = -1;

    // One function of the templates fills these in, for all kinds alike.

    public Text Progress { get; set; } = null!;

    public ProgressBar ProgressBar { get; set; } = null!;

    public override void InitializeGameUI()
    {
        UpdateValue(WinningConditionControl.GetScore(StatType));
        base.InitializeGameUI();
    }

    /// <summary>The limit may have changed, too.</summary>
    public override void UpdateValue(int newValue)
    {
        if (QBGameControllerBase.Game.WinningConditionManager.GetSingletonWinnerConditionByType<T>() is { } condition)
            limit = condition.Limit;
        else
            Log.Warning($"There is no {typeof(T).Name} any more.");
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
