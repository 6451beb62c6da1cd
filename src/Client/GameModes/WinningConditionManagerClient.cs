namespace Pavuro.Client.GameModes;

/// <summary>Finds out who has won. Being built here.</summary>
public sealed class WinningConditionManagerClient
{
    public void Initialize(GameStatCounterManager statistics)
    {
    }

    /// <summary>A new round begins.</summary>
    public void Reset()
    {
    }
}
