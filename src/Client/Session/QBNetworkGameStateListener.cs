namespace Pavuro.Client.Session;

/// <summary>Whether a round runs, and how much of it is left, as the server announces it.</summary>
public sealed class QBNetworkGameStateListener
{
    int duration;

    /// <summary>A round began or ended. Not raised for the state that a newcomer finds.</summary>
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

    /// <summary>Once a frame. What has run out stays so until the server announces the next state.</summary>
    public void Update()
    {
        if (CurrentGameState != QBGameStateType.None)
            TimeLeftMS = TimeLeftMS < 1 ? 0 : Math.Max(0, ReadTimeLeft());
    }

    // The clock may wrap around within a round.
    int ReadTimeLeft() => unchecked(StartTime + duration - QBNetworkGame.ServerTimeInMilliSeconds);
}
