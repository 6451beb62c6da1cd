using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>Where the player is between two runs against time: first his flag is celebrated, then the next run is counted down.</summary>
public sealed class FlagDebriefingControl
{
    /// <summary>With the time of the run, in ms.</summary>
    public event Action<int>? OnFlagDebriefing;

    public event Action? OnFlagCountDown, OnFlagDebriefingEnd, OnFlagCountDownEnd;

    /// <summary>In ms of the server's clock, which no slow frame holds up.</summary>
    public int RunStartTime { get; private set; }

    /// <summary>For how many ms the player has been running.</summary>
    public int RunTime => unchecked(QBNetworkGame.ServerTimeInMilliSeconds - RunStartTime);

    /// <summary>From the moment in which a flag is reached until the next run begins.</summary>
    public bool IsInFlagDebriefing { get; private set; }

    public void StartFlagDebriefing(int captureTime)
    {
        IsInFlagDebriefing = true;
        OnFlagDebriefing?.Invoke(captureTime);
    }

    public void StartFlagCountDown()
    {
        OnFlagCountDown?.Invoke();
        IsInFlagDebriefing = true;
    }

    public void EndFlagDebriefing() => OnFlagDebriefingEnd?.Invoke();

    /// <param name="runStart">Somewhat ago if the player was looking at something else.</param>
    public void EndFlagCountDown(int runStart)
    {
        RunStartTime = runStart;
        IsInFlagDebriefing = false;
        OnFlagCountDownEnd?.Invoke();
    }

    /// <summary>The next run begins at the start, whatever checkpoint the player has reached.</summary>
    public static void ResetToSpawnPoint() => QBGameControllerBase.LocalPlayer.ResetCheckpoint();
}
