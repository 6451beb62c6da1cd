using System.Collections.Concurrent;
using System.Diagnostics;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// Keeps one room going on a thread of its own, from the reading of its world to the end, so that no world waits for another. Some
/// hundred times a second the room has its turn. Whoever wants something of it from outside posts that, and it is done on the next turn.
/// </summary>
sealed class RunningWorld(GameServer server, Session opener)
{
    const int TurnMilliseconds = 10;

    // Long enough to read that the connection was lost, and to come back.
    const int KeepEmptyRoomFor = 60_000;

    readonly ConcurrentQueue<Action<Room?>> posted = new();
    readonly List<Action<Exception?>> answers = [];
    Thread? thread;
    volatile bool isStopping, isFormer;

    public bool IsWanted => !posted.IsEmpty;

    public void Start()
    {
        thread = new Thread(Run) { Name = $"World {opener.WorldId}", IsBackground = true };
        thread.Start();
    }

    /// <param name="work">Gets null when the room can't open, or has just ended.</param>
    public void Post(Action<Room?> work) => posted.Enqueue(work);

    /// <summary>Answers when what the question has changed is on disk.</summary>
    public Task<T> Ask<T>(Func<Room, T> question)
    {
        var answer = new TaskCompletionSource<T>(TaskCreationOptions.RunContinuationsAsynchronously);
        Post(room =>
        {
            try
            {
                var result = question(room ?? throw new InvalidOperationException("The world isn't running"));
                answers.Add(failure => _ = failure == null ? answer.TrySetResult(result) : answer.TrySetException(failure));
            }
            catch (Exception exception)
            {
                answer.SetException(exception);
            }
        });
        return answer.Task;
    }

    /// <summary>Whoever comes from now on finds a newer one: it ends as soon as nobody is left.</summary>
    public void Retire() => isFormer = true;

    /// <summary>Ends it after one more turn: what has arrived is still done and written down.</summary>
    public void Stop() => isStopping = true;

    public void AwaitEnd() => thread!.Join();

    void Run()
    {
        Room? room = null;
        Exception? failure = null;
        bool isDiskFull = false;
        try
        {
            using var stored = opener.Mode == QBGameMode.CharacterEditor ? null : server.Worlds.Open(opener.WorldId);
            room = Open(stored);
            KeepGoing(room);
        }
        catch (Exception exception)
        {
            // It takes its players out, and no other world with it. They may come back: then it is read anew, as it was written down last.
            failure = exception;
            isDiskFull = server.IsDiskFull || Database.IsDiskFull(exception);
            server.Log(isDiskFull
                ? $"World {opener.WorldId} has closed because the disk is full. Everything saved before is kept."
                : $"The world {opener.WorldId} has to close. {exception}");
        }
        server.Rooms.Remove(this);
        if (failure != null)
            room?.Close(isDiskFull ? DisconnectCause.DiskFull : DisconnectCause.Logic);
        Answer(failure ?? new OperationCanceledException());
        while (posted.TryDequeue(out var work))
            work(null);
    }

    Room Open(StoredWorld? stored)
    {
        if (stored == null)
            return Create(server.Worlds.Describe(new() { Name = "Avatars", Owner = opener.Account.Value.Id }),
                AvatarWorkshop.Create(), null);
        var record = server.Worlds.Find(opener.WorldId) ?? throw new InvalidOperationException("The world is gone");
        // The server may have ended before that was noted.
        if (!record.Value.IsPublished && stored.IsPublished)
            record.Change(world => world.IsPublished = true);
        return opener.Mode == QBGameMode.Edit ? Create(record, stored.Open(), stored) : Create(record, stored.ReadForPlayers(), null);

        Room Create(SharedRecord<WorldRecord> record, World world, StoredWorld? kept) =>
            new(server, record, opener.Mode, world, kept, work => Post(room =>
        {
            if (room != null)
                work();
        }));
    }

    void KeepGoing(Room room)
    {
        var watch = Stopwatch.StartNew();
        long next = 0;
        bool isLast;
        do
        {
            isLast = isStopping;
            for (int left = posted.Count; left > 0 && posted.TryDequeue(out var work); left--)
                work(room);
            room.Turn();
            Answer(null);
            next = Math.Max(next + TurnMilliseconds, watch.ElapsedMilliseconds);
            Thread.Sleep((int)Math.Max(1, next - watch.ElapsedMilliseconds));
        }
        while (!isLast && !(room.Players.Count == 0 && (isFormer || room.Time - room.EmptySince > KeepEmptyRoomFor)
            && server.Rooms.TryRemove(this)));
    }

    void Answer(Exception? failure)
    {
        foreach (var answer in answers)
            answer(failure);
        answers.Clear();
    }
}
