using System.Collections.Concurrent;
using System.Diagnostics;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// Runs one room on its own thread, from reading the world to the end, so that no world waits for another. The room has about 100 ticks a
/// second. Other threads post work, which runs before the next tick.
/// </summary>
sealed class RoomThread(GameServer server, Session opener)
{
    const int TickMilliseconds = 10;

    /// <summary>In ms. All players may have lost the connection, and the room knows their teams and scores.</summary>
    const int KeepEmptyRoomFor = TeamModule.MaxAbsence;

    /// <summary>In ms. Players who have sent nothing for longer aren't just having a break.</summary>
    const int MaxBreak = 30 * 60_000;

    readonly ConcurrentQueue<Action<Room?>> posted = new();
    readonly List<Action<Exception?>> answers = [];
    Thread? thread;
    StoredWorld? contents;
    volatile bool isStopping, isFormer;

    public int WorldId => opener.WorldId;

    public bool IsWanted => !posted.IsEmpty;

    /// <summary>Whether the room couldn't open because of the world's file. Only for posted work.</summary>
    public bool IsUnreadable { get; private set; }

    public void Start()
    {
        thread = new Thread(Run) { Name = $"World {opener.WorldId}", IsBackground = true };
        thread.Start();
    }

    /// <param name="work">Receives null if the room can't open or has just ended.</param>
    public void Post(Action<Room?> work) => posted.Enqueue(work);

    /// <summary>Runs a query in the room. The task completes when the changes are saved.</summary>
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

    /// <summary>
    /// Whether all players are idle, and builders have changed the world since it was opened for them. Only for work that runs in the room.
    /// </summary>
    public bool IsForgotten(Room room) => room.Players.Count > 0
        && room.Players.All(player => room.Time - player.LastOperationTime > MaxBreak) && contents?.IsOutdated == true;

    /// <summary>Ends the room as soon as it is empty. New players join a newer one.</summary>
    public void Retire() => isFormer = true;

    /// <summary>Ends the room after one more tick, which handles and saves everything that has arrived.</summary>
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
            contents = stored;
            do
                room = Open(stored);
            while (KeepGoing(room, stored));
        }
        catch (Exception exception)
        {
            // An error closes only this world. Players can rejoin; then the last saved state is read.
            failure = exception;
            isDiskFull = server.IsCausedByFullDisk(exception);
            // While a room is empty, it only reads the file.
            IsUnreadable = !isDiskFull && room is not { Players.Count: > 0 };
            server.Log(isDiskFull
                ? $"World {opener.WorldId} has closed because the disk is full. Everything saved before is kept."
                : $"World {opener.WorldId} failed. {exception}");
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
                AvatarEditorWorld.Create(), null);
        var record = server.Worlds.Find(opener.WorldId) ?? throw new InvalidOperationException($"World {opener.WorldId} doesn't exist");
        if (stored.IsPublished)
            WorldStore.MarkPublished(record);
        return opener.Mode == QBGameMode.Edit ? Create(record, stored.Open(), stored) : Create(record, stored.ReadForPlayers(), null);

        Room Create(SharedRecord<WorldRecord> record, World world, StoredWorld? kept) =>
            new(server, record, opener.Mode, world, kept, work => Post(room =>
        {
            if (room != null)
                work();
        }));
    }

    /// <summary>
    /// Returns true if the room has to open again: players want to join it while it is empty, and builders have changed the world.
    /// </summary>
    bool KeepGoing(Room room, StoredWorld? stored)
    {
        var watch = Stopwatch.StartNew();
        long next = 0;
        bool isLast;
        do
        {
            isLast = isStopping;
            for (int left = posted.Count; left > 0 && posted.TryDequeue(out var work); left--)
                work(room);
            room.Tick(isLast);
            Answer(null);
            next = Math.Max(next + TickMilliseconds, watch.ElapsedMilliseconds);
            Thread.Sleep((int)Math.Max(1, next - watch.ElapsedMilliseconds));
            if (!isLast && room.Players.Count == 0 && IsWanted && stored?.IsOutdated == true)
                return true;
        }
        while (!isLast && !(room.Players.Count == 0 && (isFormer || room.Time - room.EmptySince > KeepEmptyRoomFor)
            && server.Rooms.TryRemove(this)));
        return false;
    }

    void Answer(Exception? failure)
    {
        foreach (var answer in answers)
            answer(failure);
        answers.Clear();
    }
}
