using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>The running worlds. Players and builders of the same world have separate rooms. Can be used on any thread.</summary>
public sealed class RoomDirectory(GameServer server)
{
    /// <summary>For repeated notices: once a minute, however many players join the new version.</summary>
    static readonly RateLimit noticeRate = new(1 / 60.0, 1);

    readonly Dictionary<(int World, QBGameMode Mode, int Profile), RoomThread> worlds = [];

    /// <summary>Rooms whose world has been published again. Their players can stay as long as they like.</summary>
    readonly HashSet<RoomThread> formers = [];

    bool isClosed;

    /// <summary>Runs a query on the thread of the session's room. The task completes when the changes are saved.</summary>
    public Task<T> Ask<T>(Session session, Func<Room, T> question)
    {
        lock (worlds)
            return Open(session).Ask(question);
    }

    /// <summary>
    /// Asks all open rooms where the session's player can be. Players may still be in a version that has been published again since.
    /// </summary>
    public Task<T[]> AskOpen<T>(Session session, Func<Room, T> question)
    {
        lock (worlds)
            return Task.WhenAll([.. formers.Where(former => former.WorldId == session.WorldId)
                .Concat(worlds.TryGetValue(KeyOf(session), out var current) ? [current] : []).Select(room => room.Ask(question))]);
    }

    /// <summary>
    /// Runs work in the room that the session's player joins. Players whose connection has failed return to the others, even if the world
    /// has been published again meanwhile.
    /// </summary>
    /// <param name="work">Receives null if the room can't open, and whether the world's file is the reason.</param>
    internal void Post(Session session, Action<Room?, bool> work)
    {
        HashSet<RoomThread> asked = [];
        PostToNext();

        void PostToNext()
        {
            lock (worlds)
            {
                if (session.Mode == QBGameMode.Play
                    && formers.FirstOrDefault(former => former.WorldId == session.WorldId && asked.Add(former)) is { } former)
                {
                    former.Post(room =>
                    {
                        if (room?.Awaits(session.Account) == true)
                            work(room, false);
                        else
                            PostToNext();
                    });
                    return;
                }
                if (!isClosed)
                {
                    // Players who missed the first notice would never meet this one.
                    foreach (var older in asked)
                        AnnounceNewVersion(older, isRepeated: true);
                    var current = Open(session);
                    current.Post(room =>
                    {
                        // Otherwise nobody could see what builders have made since.
                        if (room != null && current.IsForgotten(room))
                        {
                            Retire(current);
                            PostToNext();
                        }
                        else
                        {
                            work(room, current.IsUnreadable);
                        }
                    });
                    return;
                }
            }
            work(null, false);
        }
    }

    /// <summary>Gives new players the version that has just been published. Current players stay in the old room.</summary>
    internal void Renew(int world)
    {
        lock (worlds)
            if (worlds.TryGetValue((world, QBGameMode.Play, 0), out var former))
                Retire(former);
    }

    void Retire(RoomThread former)
    {
        lock (worlds)
        {
            var key = (former.WorldId, QBGameMode.Play, 0);
            // Several players may join at the same time.
            if (worlds.GetValueOrDefault(key) != former)
                return;
            worlds.Remove(key);
            formers.Add(former);
            former.Retire();
            AnnounceNewVersion(former, isRepeated: false);
        }
    }

    static void AnnounceNewVersion(RoomThread former, bool isRepeated) => former.Post(room =>
    {
        // Some players may still be loading.
        foreach (var player in room?.Players ?? [])
            room!.PostTo(player, player =>
            {
                if (player.TryAcquire("new version", noticeRate) || !isRepeated)
                    player.Send(new WorldRepublished());
            });
    });

    /// <summary>Removes a world that has ended. Nothing is posted to it afterwards.</summary>
    internal void Remove(RoomThread world)
    {
        lock (worlds)
        {
            formers.Remove(world);
            foreach (var (key, other) in worlds)
                if (other == world)
                    worlds.Remove(key);
        }
    }

    /// <summary>Removes a world unless work has just been posted to it.</summary>
    internal bool TryRemove(RoomThread world)
    {
        lock (worlds)
        {
            if (world.IsWanted)
                return false;
            Remove(world);
            return true;
        }
    }

    /// <summary>Stops all worlds, each after a last tick.</summary>
    internal void Close()
    {
        RoomThread[] last;
        lock (worlds)
        {
            isClosed = true;
            last = [.. worlds.Values, .. formers];
        }
        Array.ForEach(last, world => world.Stop());
        Array.ForEach(last, world => world.AwaitEnd());
    }

    RoomThread Open(Session session)
    {
        var key = KeyOf(session);
        if (worlds.TryGetValue(key, out var world))
            return world;
        ObjectDisposedException.ThrowIf(isClosed, server);
        worlds.Add(key, world = new(server, session));
        world.Start();
        return world;
    }

    /// <summary>Everybody edits their avatars in a room of their own, whichever world they came from.</summary>
    static (int World, QBGameMode Mode, int Profile) KeyOf(Session session) => session.Mode == QBGameMode.CharacterEditor
        ? (0, session.Mode, session.Account.Value.Id)
        : (session.WorldId, session.Mode, 0);
}
