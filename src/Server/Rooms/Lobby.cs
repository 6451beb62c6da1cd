/*
 * Receives connections, reads from each the wish to join and passes it to a room. A single thread
 * owns the visitor list and goes through it turn by turn, while rooms give back those they
 * couldn't admit through the returned queue. A visitor leaves the list when it disconnects or when
 * its wish is posted, so the lobby and a room don't serve the same connection at once. Stop ends
 * the loop and waits for it.
 */
using System.Collections.Concurrent;
using System.Net;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>Receives clients on a thread of its own, checks who they are, and hands them on to the room where they want to be.</summary>
sealed class Lobby
{
    // A client joins as soon as it is connected, and goes when it was refused.
    const int LongestStay = 10_000;
    const int TurnMilliseconds = 10, IdleMilliseconds = 100;

    // Of those who aren't let in.
    static readonly Rate logRate = new(0.5, 50);

    readonly GameServer server;
    readonly NetworkHost host;
    readonly List<Visitor> visitors = [];
    /// <summary>
    /// Filled by the callbacks given to the rooms and emptied by the loop, so it has to stand use
    /// from several threads.
    /// </summary>
    readonly ConcurrentQueue<HostConnection> returned = new();
    readonly Thread thread;
    /// <summary>
    /// Used only under the lock in Log, since refusals can come from the loop and from the rooms'
    /// callbacks.
    /// </summary>
    Allowance logLines = new(logRate);
    volatile bool isStopping;

    /// <param name="fail">Hears why nobody can be received any more.</param>
    public Lobby(GameServer server, NetworkHost host, Action<Exception> fail)
    {
        (this.server, this.host) = (server, host);
        // A background thread doesn't keep the process alive. An exception that escaped from it
        // would end the process, so it goes to fail instead.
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
        thread.Start();
    }

    sealed class Visitor(HostConnection connection, int since)
    {
        public HostConnection Connection { get; } = connection;

        /// <summary>
        /// The server time at which the connection was taken in, compared with LongestStay in
        /// Serve.
        /// </summary>
        public int Since { get; } = since;

        public JoinGame? Wish { get; set; }
    }

    public void Stop()
    {
        isStopping = true;
        thread.Join();
    }

    void Run()
    {
        while (!isStopping)
        {
            // New connections are taken first; the returned ones follow once the host has no more.
            while (host.TryAccept(out var connection) || returned.TryDequeue(out connection))
                visitors.Add(new(connection, server.Time));
            visitors.RemoveAll(visitor => !Serve(visitor));
            // With visitors present the loop looks after them every few milliseconds; without any
            // it waits at the host. Both waits are short because isStopping is only looked at
            // between turns.
            if (visitors.Count > 0)
                Thread.Sleep(TurnMilliseconds);
            else
                host.AwaitConnection(IdleMilliseconds);
        }
    }

    /// <summary>False when the visitor has gone, or on into a room.</summary>
    bool Serve(Visitor visitor)
    {
        var connection = visitor.Connection;
        try
        {
            if (!connection.Receive((code, parameters) => Hear(visitor, code, parameters)))
                return false;
            if (visitor.Wish is { } wish && TryJoin(connection, wish))
                return false;
            // Reached only if there was no wish or it was turned down. Clearing it matters, since
            // Hear disconnects a visitor that still has one when the next arrives.
            visitor.Wish = null;
            // The visitor stays in the list after this, until Receive reports that the connection
            // is gone.
            if (server.Time - visitor.Since > LongestStay)
                connection.Disconnect(DisconnectCause.ServerTimeout);
        }
        catch (Exception exception)
        {
            // A message that can't be read costs only this visitor its connection; the others are
            // served as usual.
            Log($"{connection.RemoteEndPoint} isn't understood. {exception.Message}");
            connection.Disconnect(DisconnectCause.Logic);
        }
        // Sends what was answered in this turn to a visitor that stays, including a refusal or the
        // reason for a disconnect.
        connection.Flush();
        return true;
    }

    static void Hear(Visitor visitor, byte code, MessageBody parameters)
    {
        if (code != (byte)QBOperationCodes.Join || visitor.Wish != null)
            visitor.Connection.Disconnect(DisconnectCause.Logic);
        else
            visitor.Wish = parameters.Read<JoinGame>();
    }

    bool TryJoin(HostConnection connection, JoinGame wish)
    {
        var session = server.Sessions.Redeem(wish.Token, out bool isExpired) ?? FindDeveloper(connection, wish);
        // Checked before the session, so an expired token is answered with RenewToken whatever
        // FindDeveloper returned. The visitor stays and can try again with a new token.
        if (isExpired)
        {
            connection.Answer((byte)QBOperationCodes.Join, (short)JoinReturnCode.RenewToken);
            return false;
        }
        // The null check has to come first, as the rest reads the session. The world is compared
        // only outside the character editor, because && binds more tightly than ||.
        if (session == null || wish.GameMode != session.Mode || session.Mode != QBGameMode.CharacterEditor && wish.World != session.WorldId)
        {
            Refuse(connection, new Refusal("Not the session that was handed out"));
            return false;
        }
        if (!session.AdmitsOnceMore(server.Clock))
        {
            Refuse(connection, new Refusal("Comes and goes"));
            return false;
        }
        // The outcome is still open when this method returns. A missing room, a failed Admit and a
        // failed Welcome all end in the same catch, which answers first and then gives the
        // connection back to the loop.
        server.Rooms.Post(session, room =>
        {
            try
            {
                (room ?? throw new Refusal("The world can't be opened")).Admit(connection, session, wish.BuildTarget);
                connection.Welcome();
            }
            catch (Exception exception)
            {
                Refuse(connection, exception);
                returned.Enqueue(connection);
            }
        });
        return true;
    }

    /// <summary>Worlds for trying things out, by the numbers under which developers know them. They are made when somebody wants in.</summary>
    static readonly Dictionary<int, (string Name, Func<World> Create)> trials =
        new() { [48887] = ("WOTest", Showroom.Create), [48888] = ("Default", WorldFile.LoadNew) };

    /// <inheritdoc cref="ServerOptions.AcceptsDevelopers"/>
    Session? FindDeveloper(HostConnection connection, JoinGame wish)
    {
        // All three must hold: the option is on, the client runs on this machine, and the token is
        // a plain number.
        if (!server.Options.AcceptsDevelopers || !IPAddress.IsLoopback(connection.RemoteEndPoint.Address)
            || !int.TryParse(wish.Token, out int number))
            return null;
        var account = number > 0 ? server.Profiles.Find(number) : server.Profiles.Guest();
        if (trials.TryGetValue(wish.World, out var trial))
        {
            // Created by the first wish for it and found by the later ones, so changes to a trial
            // world aren't replaced by a new copy while it exists.
            if (server.Worlds.Find(wish.World) == null)
                server.Worlds.Create(new() { Id = wish.World, Name = trial.Name, OpenToBuilders = true }, trial.Create());
            account ??= server.Profiles.Guest();
        }
        // The session takes world and mode from the wish itself, so the comparison in TryJoin
        // holds for developers.
        return account == null ? null : new(account, wish.World, wish.GameMode, wish.Language);
    }

    void Refuse(HostConnection connection, Exception reason)
    {
        Log($"{connection.RemoteEndPoint} can't join. {(reason is Refusal ? reason.Message : reason)}");
        // A full disk goes before the refusal's own code. Otherwise a Refusal gives its code, and
        // any other exception counts as Failed.
        connection.Answer((byte)QBOperationCodes.Join,
            server.IsDiskFull ? (short)JoinReturnCode.DiskFull : (reason as Refusal)?.ReturnCode ?? Refusal.Failed);
    }

    /// <summary>Any thread may call it.</summary>
    void Log(string message)
    {
        // Only the allowance is taken under the lock; a message that finds none left is dropped
        // without a trace.
        lock (returned)
            if (!logLines.Take(server.Clock))
                return;
        server.Log(message);
    }
}
