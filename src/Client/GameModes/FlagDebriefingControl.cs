using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>The state between two time attack runs: first the result at the flag, then the countdown to the next run.</summary>
public sealed class FlagDebriefingControl
{
    /// <summary>Raised with the time of the run, in ms.</summary>
    public event Action<int>? OnFlagDebriefing;

    public event Action? OnFlagCountDown, OnFlagDebriefingEnd, OnFlagCountDownEnd;

    /// <summary>In ms of the server's clock, so slow frames don't affect it.</summary>
    public int RunStartTime { get; private set; }

    /// <summary>The time since the start of the run, in ms.</summary>
    public int RunTime => unchecked(QBNetworkGame.ServerTimeInMilliSeconds - RunStartTime);

    /// <summary>True from reaching a flag until the next run begins.</summary>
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

    /// <param name="runStart">In the past if the player was looking at another screen.</param>
    public void EndFlagCountDown(int runStart)
    {
        RunStartTime = runStart;
        IsInFlagDebriefing = false;
        OnFlagCountDownEnd?.Invoke();
    }

    /// <summary>Makes the next run begin at the start, even if the player has reached a checkpoint.</summary>
    public static void ResetToSpawnPoint() => QBGameControllerBase.LocalPlayer.ResetCheckpoint();
}
