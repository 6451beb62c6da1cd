using System.Diagnostics;
using Pavuro.Engine;
using Pavuro.Server;

namespace Pavuro.Game;

/// <summary>The game server on this machine: one of our own, or that of a game which runs already. Any thread may ask.</summary>
sealed class LocalServer(ServerOptions options) : IDisposable
{
    /// <summary>Seconds that a server may take to start or to stop beside us.</summary>
    const double Patience = 30;

    readonly Lock turn = new();
    GameServer? own;

    /// <summary>
    /// Starts ours while the program does other things. Who asks for a session meanwhile waits, and hears what went wrong.
    /// </summary>
    public void Begin() => Task.Run(() =>
    {
        lock (turn)
        {
            try
            {
                own = GameServer.Start(options);
                // Nobody needs the answer, but the first takes long, and then the player's own question isn't the first.
                WebRequest.Get(own.WebAddress + "api/xp_level/xp_limits_data/?level=1").Send();
            }
            catch (ServerFailure)
            {
                // Often another one is there already.
            }
        }
    });

    /// <summary>Who plays on ours, and has to stop when it does. On another one nobody does.</summary>
    public int CountPlayers() => own is { Ended.IsCompleted: false } running ? running.Players.Count : 0;

    /// <summary>What the client is started with.</summary>
    /// <exception cref="ServerFailure">There is no server, and none can be started.</exception>
    public string CreateSessionPackage(SessionRequest request)
    {
        request = request with { IsHere = true };
        lock (turn)
        {
            for (long start = Stopwatch.GetTimestamp(); ; Thread.Sleep(100))
            {
                if (own is { Ended.IsCompleted: false })
                    return CreateOwnPackage(own, request);
                if (RunningServer.CreateSessionPackage(options.DataFolder, request) is { } package)
                    return package;
                try
                {
                    own = GameServer.Start(options);
                }
                catch (FolderInUseException) when (Stopwatch.GetElapsedTime(start).TotalSeconds < Patience)
                {
                    // Another one has the accounts and worlds, but can't be asked yet, or any more.
                }
            }
        }
    }

    static string CreateOwnPackage(GameServer server, SessionRequest request)
    {
        try
        {
            return server.CreateSessionPackage(request);
        }
        catch (IOException exception)
        {
            throw new ServerFailure(ServerFailure.DiskFull, exception);
        }
    }

    public void Dispose()
    {
        lock (turn)
            own?.Dispose();
    }
}
