/*
 * Takes in new connections, waits for their join request and hands them to a room. One thread runs
 * the loop and alone uses the visitor list; each turn it accepts connections, then serves every
 * visitor once. A valid request is posted to the rooms, and from then on the connection is no
 * longer a visitor. If the room fails to admit it, the callback puts it into the returned queue,
 * from which the loop takes it up again as a new visitor.
 */
using System.Collections.Concurrent;
using System.Net;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>Accepts clients on its own thread, checks their tokens and passes them on to their rooms.</summary>
sealed class JoinGateway
{
    // In ms. Clients join as soon as they are connected, and disconnect when they are rejected.
    const int MaxStay = 10_000;
    const int TickMilliseconds = 10, IdleMilliseconds = 100;

    /// <summary>For clients that are rejected.</summary>
    static readonly RateLimit logRate = new(0.5, 50);

    readonly GameServer server;
    readonly NetworkHost host;
    readonly List<Visitor> visitors = [];
    readonly ConcurrentQueue<HostConnection> returned = new();
    readonly Thread thread;
    TokenBucket logLines = new(logRate);
    /// <summary>
    /// Set by the caller of Stop and read by the loop's thread, hence volatile.
    /// </summary>
    volatile bool isStopping;

    /// <param name="fail">Called with the error if no more clients can be accepted.</param>
    public JoinGateway(GameServer server, NetworkHost host, Action<Exception> fail)
    {
        (this.server, this.host) = (server, host);
        // Errors of a single visitor are caught in Serve; what arrives here has ended the whole
        // loop, so nobody is accepted afterwards.
        thread = new Thread(() =>
        {
            try
            {
                Run();
            }
            catch (Exception exception)
            {
                fail(exception);
            }
        }) { Name = "Lobby", IsBackground = true };
        // Started last, because the loop uses the server and the host at once.
        thread.Start();
    }

    sealed class Visitor(HostConnection connection, int since)
    {
        public HostConnection Connection { get; } = connection;

        public int Since { get; } = since;

        /// <summary>
        /// The join request received in this turn, or null. It never outlasts a turn of Serve that
        /// keeps the visitor without an error.
        /// </summary>
        public JoinGame? Wish { get; set; }
    }

    /// <summary>
    /// Blocks until the loop has finished its current turn. Called on the loop's own thread, for
    /// instance from fail, it would wait for itself forever.
    /// </summary>
    public void Stop()
    {
        isStopping = true;
        thread.Join();
    }

    void Run()
    {
        while (!isStopping)
        {
            // A returned connection gets a new start time, and so the full MaxStay for another
            // attempt.
            while (host.TryAccept(out var connection) || returned.TryDequeue(out connection))
                visitors.Add(new(connection, server.Time));
            // The predicate does the work: it serves each visitor and drops those that are gone or
            // handed over.
            visitors.RemoveAll(visitor => !Serve(visitor));
            if (visitors.Count > 0)
                Thread.Sleep(TickMilliseconds);
            else
                host.AwaitConnection(IdleMilliseconds);
        }
    }

    /// <summary>Returns false when the visitor has disconnected or moved on to a room.</summary>
    bool Serve(Visitor visitor)
    {
        var connection = visitor.Connection;
        try
        {
            if (!connection.Receive((code, parameters) => HandleOperation(visitor, code, parameters)))
                return false;
            // After a successful handover the connection belongs to the room, so this returns
            // without flushing or otherwise touching it.
            if (visitor.Wish is { } request && TryJoin(connection, request))
                return false;
            // Lets a client whose request was turned down send another one, for instance with a
            // renewed token. Two requests within one turn get it disconnected instead.
            visitor.Wish = null;
            if (server.Time - visitor.Since > MaxStay)
                connection.Disconnect(DisconnectCause.ServerTimeout);
        }
        catch (Exception exception)
        {
            Log($"Invalid message from {connection.RemoteEndPoint}. {exception.Message}");
            connection.Disconnect(DisconnectCause.Logic);
        }
        connection.Flush();
        return true;
    }

    static void HandleOperation(Visitor visitor, byte code, MessageBody parameters)
    {
        if (code != (byte)QBOperationCodes.Join || visitor.Wish != null)
            visitor.Connection.Disconnect(DisconnectCause.Logic);
        else
            visitor.Wish = parameters.Read<JoinGame>();
    }

    /// <summary>
    /// True means that the request was posted, not that the player is in; the callback decides that
    /// later.
    /// </summary>
    bool TryJoin(HostConnection connection, JoinGame request)
    {
        var session = server.Sessions.Redeem(request.Token) ?? FindDeveloper(connection, request);
        // The token has expired, or the server was restarted since. Or it stood still, and then answered an earlier request last.
        if (session == null)
        {
            connection.Answer((byte)QBOperationCodes.Join, (short)JoinReturnCode.RenewToken);
            return false;
        }
        // The mode has to match in any case, the world only outside the character editor: a token
        // for world 7 doesn't open world 9, but in the editor the requested world is ignored.
        if (request.GameMode != session.Mode || session.Mode != QBGameMode.CharacterEditor && request.World != session.WorldId)
        {
            Reject(connection, new RejectedException("The token is for another world or mode"));
            return false;
        }
        if (!session.AdmitsOnceMore(server.Clock))
        {
            Reject(connection, new RejectedException("Rejoined too often"));
            return false;
        }
        // The client's own language counts only if the session has none and the language is a
        // known one. It is set before posting, so that the room finds it.
        if (session.Language == "" && SessionRequest.Languages.Contains(request.Language))
            session.Region = request.Language;
        server.Rooms.Post(session, (room, isUnreadable) =>
        {
            try
            {
                // Thrown inside the try, so that a world that didn't open takes the same way back
                // as a failed admission.
                if (room == null)
                    throw new RejectedException("The world can't be opened",
                        isUnreadable ? (short)JoinReturnCode.WorldUnreadable : RejectedException.Failed);
                room.Admit(connection, session, request.BuildTarget);
                connection.Welcome();
            }
            catch (Exception exception)
            {
                Reject(connection, exception);
                // Comes after the answer, because once the connection is queued the loop's thread
                // may use it at any moment.
                returned.Enqueue(connection);
            }
        });
        return true;
    }

    /// <summary>Test worlds, by the ids that developers use. They are created when they are first requested.</summary>
    static readonly Dictionary<int, (string Name, Func<World> Create)> testWorlds =
        new() { [48887] = ("WOTest", Showroom.Create), [48888] = ("Default", WorldFile.LoadNew) };

    /// <inheritdoc cref="ServerOptions.AcceptsDevelopers"/>
    Session? FindDeveloper(HostConnection connection, JoinGame request)
    {
        if (!server.Options.AcceptsDevelopers || !IPAddress.IsLoopback(connection.RemoteEndPoint.Address)
            || !int.TryParse(request.Token, out int number))
            return null;
        // The token is read as a profile number: "12" means profile 12, and "0" or a negative
        // number means a guest.
        var account = number > 0 ? server.Profiles.Find(number) : server.Profiles.Guest();
        if (testWorlds.TryGetValue(request.World, out var trial))
        {
            if (server.Worlds.Find(request.World) == null)
                server.Worlds.Create(new() { Id = request.World, Name = trial.Name, OpenToBuilders = true }, trial.Create());
            // In a test world an unknown number still gets in, as a guest; elsewhere it leaves the
            // account null and no session is made.
            account ??= server.Profiles.Guest();
        }
        return account == null ? null : new(account, request.World, request.GameMode, request.Language);
    }

    void Reject(HostConnection connection, Exception reason)
    {
        Log($"{connection.RemoteEndPoint} can't join. {(reason is RejectedException ? reason.Message : reason)}");
        short code = (reason as RejectedException)?.ReturnCode ?? RejectedException.Failed;
        // A full disk replaces only the general failure code; a more specific one, such as
        // WorldUnreadable, reaches the client unchanged.
        connection.Answer((byte)QBOperationCodes.Join,
            code == RejectedException.Failed && server.IsDiskFull ? (short)JoinReturnCode.DiskFull : code);
    }

    /// <summary>Can be called on any thread.</summary>
    void Log(string message)
    {
        // The queue merely serves as the lock object for logLines. Messages beyond the rate are
        // dropped, and the writing itself happens outside the lock.
        lock (returned)
            if (!logLines.Take(server.Clock))
                return;
        server.Log(message);
    }
}
