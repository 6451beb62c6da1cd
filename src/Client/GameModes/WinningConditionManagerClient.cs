namespace Pavuro.Client.GameModes;

/// <summary>Finds out who has won. So far it knows of no way to win; they are being built here.</summary>
public sealed class WinningConditionManagerClient
{
    GameStatCounterManager? statistics;

    /// <summary>Somebody has won this round.</summary>
    public bool WinningConditionFound { get; private set; }

    public void Initialize(GameStatCounterManager gameStatCounterManager) => statistics = gameStatCounterManager;

    /// <summary>How the round was won.</summary>
    public IReadOnlyList<IWinningCondition> GetForfilledWinningConditions() => [];

    /// <summary>A new round begins.</summary>
    public void Reset()
    {
        WinningConditionFound = false;
        statistics?.Clear();
    }
}

/// <summary>What it takes to win. Being built here.</summary>
public interface IWinningCondition
{
    bool Forfilled { get; }
}
