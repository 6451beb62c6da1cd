namespace Pavuro.Client.Session;

/// <summary>The state of the round and its remaining time, as announced by the server.</summary>
public sealed class QBNetworkGameStateListener
{
    int duration;

    /// <summary>A round began or ended. Not raised for the state found when joining.</summary>
    public event Action? OnGameStateChanged;

    public QBGameStateType CurrentGameState { get; private set; }

    /// <summary>In ms of the server's clock.</summary>
    public int StartTime { get; private set; }

    /// <summary>Milliseconds until the state ends.</summary>
    public int TimeLeftMS { get; private set; }

    public int CountdownInSeconds => (TimeLeftMS + 999) / 1000;

    /// <summary>1 when the state begins, 0 when it ends.</summary>
    public float CountdownInPercentage => duration > 0 ? (float)TimeLeftMS / duration : 0;

    /// <param name="start">In ms of the server's clock.</param>
    /// <param name="duration">In ms.</param>
    public void ChangeState(QBGameStateType state, int start, int duration, bool fromSnapshot)
    {
        this.duration = duration;
        CurrentGameState = state;
        StartTime = start;
        TimeLeftMS = ReadTimeLeft();
        if (!fromSnapshot)
            OnGameStateChanged?.Invoke();
    }

    /// <summary>
    /// Called every frame. After the state has expired, the remaining time stays 0 until the server announces the next state.
    /// </summary>
    public void Update()
    {
        if (CurrentGameState != QBGameStateType.None)
            TimeLeftMS = TimeLeftMS < 1 ? 0 : Math.Max(0, ReadTimeLeft());
    }

    // The clock may wrap around within a round.
    int ReadTimeLeft() => unchecked(StartTime + duration - QBNetworkGame.ServerTimeInMilliSeconds);
}
