using System.Diagnostics;
using Pavuro.Network;

namespace Pavuro.Spare;

/// <summary>
/// For systems that stop a program's frames while something else is in front, as telephones do: what was to be sent still leaves, and
/// the session service goes on hearing of the player.
/// </summary>
/// <param name="pingAddress">Of the session service.</param>
public sealed class KeepAliveWhenInBackground(NetworkPeer peer, string pingAddress) : IDisposable
{
    const int MillisecondsBetweenSteps = 100;

    /// <summary>In seconds. What was queued when the frames stopped has left long before.</summary>
    const double SendsFor = 10, PingInterval = 60;

    CancellationTokenSource? pause;

    /// <summary>The system tells that frames stop, or go on.</summary>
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
