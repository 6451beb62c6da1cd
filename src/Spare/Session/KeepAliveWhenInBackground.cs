using System.Diagnostics;
using Pavuro.Network;

namespace Pavuro.Spare;

/// <summary>
/// For systems that pause programs in the background, such as phones: still sends queued messages, and keeps pinging the session service.
/// </summary>
/// <param name="pingAddress">URL of the session service.</param>
public sealed class KeepAliveWhenInBackground(NetworkPeer peer, string pingAddress) : IDisposable
{
    const int MillisecondsBetweenSteps = 100;

    /// <summary>In seconds. Messages that were queued at the pause are sent long before the first one is over.</summary>
    const double SendsFor = 10, PingInterval = 60;

    CancellationTokenSource? pause;

    /// <summary>Called when the system pauses or resumes the game.</summary>
    public void OnApplicationPause(bool isPaused)
    {
        Log.Info($"applicationPause {isPaused}");
        Dispose();
        if (!isPaused)
            return;
        pause = new();
        var end = pause.Token;
        Task.Run(() => KeepAlive(end));
    }

    public void Dispose()
    {
        pause?.Cancel();
        pause?.Dispose();
        pause = null;
    }

    async Task KeepAlive(CancellationToken end)
    {
        WebRequest? ping = null;
        long start = Stopwatch.GetTimestamp();
        for (double nextPing = 0; !end.IsCancellationRequested; await Task.Delay(MillisecondsBetweenSteps, CancellationToken.None))
        {
            double seconds = Stopwatch.GetElapsedTime(start).TotalSeconds;
            if (seconds < SendsFor)
                peer.SendOutgoingCommands();
            if (seconds < nextPing)
                continue;
            nextPing += PingInterval;
            ping?.Dispose();
            ping = WebRequest.Get(pingAddress);
            ping.Send();
        }
        ping?.Dispose();
    }
}
