namespace Pavuro.Client.Foundation;

/// <summary>A span of milliseconds on the server's clock.</summary>
public readonly struct WaitForTicks(int milliseconds)
{
    readonly int startTicks = QBNetworkGame.ServerTimeInMilliSeconds;
    readonly uint maxTicks = unchecked((uint)milliseconds);

    public bool TimeIsUp => unchecked((uint)Diff(startTicks)) >= maxTicks;

    /// <summary>The clock's reading after so many milliseconds.</summary>
    public static int GetEnvironmentTick(int deltaMilliseconds) => unchecked(QBNetworkGame.ServerTimeInMilliSeconds + deltaMilliseconds);

    public static int Diff(int startTicks) => unchecked(QBNetworkGame.ServerTimeInMilliSeconds - startTicks);
}
