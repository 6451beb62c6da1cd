using Pavuro.Engine;
using Pavuro.Server;

namespace Pavuro.Game;

/// <summary>The game server on this computer: our own, or that of another running game. Thread-safe.</summary>
sealed class LocalServer(ServerOptions options) : IDisposable
{
    readonly Lock turn = new();
    GameServer? own;

    /// <summary>
    /// Starts our own server in the background, unless it is already running. Callers that request a session meanwhile wait for it, and
    /// receive its error.
    /// </summary>
    public void Begin() => Task.Run(() =>
    {
        lock (turn)
        {
            if (own is { Ended.IsCompleted: false })
                return;
            try
            {
                own = GameServer.Start(options);
                // Ignores the response. The first request is slow, so this one makes the player's first request fast.
                WebRequest.Get(own.WebAddress + "api/xp_level/xp_limits_data/?level=1").Send();
            }
            catch (FolderInUseException)
            {
                // Another server is often already running.
            }
            catch (ServerStartException failure)
            {
                options.Log(failure.Message);
            }
        }
    });

    /// <summary>Number of players on our own server. They are disconnected when it stops. Returns 0 if another server is in use.</summary>
    public int CountPlayers() => own is { Ended.IsCompleted: false } running ? running.Players.Count : 0;

    /// <summary>Creates the argument that the client is started with.</summary>
    public string CreateSessionPackage(SessionRequest request)
    {
        request = request with { IsHere = true };
        lock (turn)
        {
            return own is { Ended.IsCompleted: false } || GameServer.TryStart(options, request, out own, out string? package)
                ? own.CreateSessionPackage(request)
                : package;
        }
    }

    /// <summary>
    /// Starts the server again if it has created this session package, so that players with their own account don't need the host.
    /// </summary>
    /// <returns>The package.</returns>
    public string Resume(string package)
    {
        lock (turn)
        {
            if (own is not { Ended.IsCompleted: false })
                own = GameServer.Resume(options, package);
        }
        return package;
    }

    public void Dispose()
    {
        lock (turn)
            own?.Dispose();
    }
}
