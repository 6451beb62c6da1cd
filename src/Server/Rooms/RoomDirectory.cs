using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The worlds that are running. Players and builders of one world are in rooms of their own. Any thread may ask.</summary>
public sealed class RoomDirectory(GameServer server)
{
    readonly Dictionary<(int World, QBGameMode Mode, int Profile), RunningWorld> worlds = [];

    /// <summary>Rooms of players whose world has been published anew: they play on as long as they like.</summary>
    readonly HashSet<RunningWorld> formers = [];

    bool isClosed;

    /// <summary>
    /// Asks something in the room that a session leads to, where nobody else comes between, and answers when what it has changed is on
    /// disk.
    /// </summary>
    public Task<T> Ask<T>(Session session, Func<Room, T> question)
    {
        lock (worlds)
            return Open(session).Ask(question);
    }

    /// <param name="work">Gets null when the room can't open.</param>
    internal void Post(Session session, Action<Room?> work)
    {
        lock (worlds)
            Open(session).Post(work);
    }

    /// <summary>
    /// Whoever comes to play from now on gets the world as it has just been published, also while others still play in the former one.
    /// </summary>
    internal void Renew(int world)
    {
        lock (worlds)
            if (worlds.Remove((world, QBGameMode.Play, 0), out var former))
            {
                formers.Add(former);
                former.Retire();
                former.Post(static room => room?.ToAll(new WorldRenewed()));
            }
    }

    /// <summary>Forgets a world that has ended. Nothing more is posted to it afterwards.</summary>
    internal void Remove(RunningWorld world)
    {
        lock (worlds)
        {
            formers.Remove(world);
            foreach (var (key, other) in worlds)
                if (other == world)
                    worlds.Remove(key);
        }
    }

    /// <summary>Forgets a world unless somebody has just asked for it.</summary>
    internal bool TryRemove(RunningWorld world)
    {
        lock (worlds)
        {
            if (world.IsWanted)
                return false;
            Remove(world);
            return true;
        }
    }

    /// <summary>Ends all, each after a last turn.</summary>
    internal void Close()
    {
        RunningWorld[] last;
        lock (worlds)
        {
            isClosed = true;
            last = [.. worlds.Values, .. formers];
        }
        Array.ForEach(last, world => world.Stop());
        Array.ForEach(last, world => world.AwaitEnd());
    }

    RunningWorld Open(Session session)
    {
        // Everybody shapes his avatars alone, wherever he came from.
        var key = session.Mode == QBGameMode.CharacterEditor
            ? (0, session.Mode, session.Account.Value.Id)
            : (session.WorldId, session.Mode, 0);
        if (worlds.TryGetValue(key, out var world))
            return world;
        ObjectDisposedException.ThrowIf(isClosed, server);
        worlds.Add(key, world = new(server, session));
        world.Start();
        return world;
    }
}
