using System.Diagnostics;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// A running world and its players. The rules are in its modules; the room itself lets players join and leave, and sends messages.
/// Everything runs on the room's own thread.
/// </summary>
public sealed class Room
{
    /// <summary>Maximum bytes of large data in one event.</summary>
    const int BatchSize = 60_000;

    const int MaxLogLine = 500;

    /// <summary>In ms. Each client sends a keep-alive every second.</summary>
    const int MaxIdleTime = 3000;

    /// <summary>For log lines that a player causes.</summary>
    static readonly RateLimit logRate = new(0.1, 20);

    /// <summary>
    /// For the message that the world is full. Players need it for each attempt, but not for each cube that they draw.
    /// </summary>
    static readonly RateLimit limitRate = new(0.2, 6);

    /// <summary>Once a minute.</summary>
    static readonly RateLimit diskFullRate = new(1 / 60.0, 1);

    /// <summary>A client that sends more unknown operations is disconnected, because it uses another protocol.</summary>
    static readonly RateLimit unknownRate = new(0.1, 3);

    /// <summary>
    /// Sustained limits for one player: the share of the room's time, and the bytes per second that each other player receives because of
    /// them.
    /// </summary>
    const double ShareOfTime = 0.2, BytesOfPlayer = 30_000, BytesOfBuilder = 300_000;

    /// <summary>In ms. If handling a message takes longer, the sender isn't to blame: something else was slow, such as the disk.</summary>
    const double MaxHandlingTime = 1000;

    /// <summary>
    /// In ms: maximum time for received messages in one tick. After a stall there can be seconds of them, but clients must receive data
    /// meanwhile.
    /// </summary>
    const int MaxReceiveTime = 50;

    // Every packet has a fixed cost. So packets wait one tick longer for each group of this many players, up to a limit.
    const int PlayersPerTick = 10, MaxExtraTicks = 5;

    readonly GameServer server;
    readonly SharedRecord<WorldRecord> record;
    readonly OperationTable operations;
    readonly RoomModule[] modules;
    readonly Action[] updates;
    readonly List<Player> players = [];
    readonly Queue<Action> onceAnswered = [];
    readonly List<Action> onceSaved = [];
    readonly StoredWorld? stored;
    readonly Action<Action> post;
    TokenBucket losses = new(logRate);
    int lastActor;
    int lastQuery;
    int ticksSinceFlush;
    int bytesSent;

    /// <summary>Receiving continues with the player before this index.</summary>
    int nextReceived;

    /// <summary>Whether a player has received the world in this tick. Large worlds take time.</summary>
    bool hasSentWorld;

    /// <summary>The size of the last snapshot, in bytes.</summary>
    int worldSize;

    /// <param name="stored">Saves the world's changes; null if they aren't saved.</param>
    /// <param name="post">Runs an action on the room's thread, before one of the next ticks. Can be called on any thread.</param>
    public Room(GameServer server, SharedRecord<WorldRecord> record, QBGameMode mode, World world, StoredWorld? stored, Action<Action> post)
    {
        (this.server, this.record, this.stored, this.post) = (server, record, stored, post);
        Mode = mode;
        World = world;
        EmptySince = server.Time;
        world.UsesExtensions = server.Options.UsesExtensions;
        operations = new(server.Options.UsesExtensions);
        modules = RoomModules.Create(this);
        updates = Array.ConvertAll(modules, module => (Action)module.Update);
        operations.On<Syncronize>(Permission.Join, (joiner, request) =>
        {
            joiner.KnowsCrystalsTaken |= request.KnowsCrystalsTaken == true;
            Synchronize(joiner);
        });
        foreach (var module in modules)
            module.Register(operations);
    }

    /// <summary>The world's properties, without its contents.</summary>
    public WorldRecord Record => record.Value;

    public QBGameMode Mode { get; }

    public World World { get; }

    public GameServer Server => server;

    /// <summary>Everybody who has joined, including players who are still loading.</summary>
    public IReadOnlyList<Player> Players => players;

    /// <summary>Finds a player by actor number, for example the owner of an object. Null if there is none, or if they have left.</summary>
    public Player? FindPlayer(int actor) => players.Find(player => player.Actor == actor);

    /// <summary>The clock that all clients share, in ms.</summary>
    public int Time => server.Time;

    /// <summary>When the last player left, in ms of <see cref="Time"/>.</summary>
    public int EmptySince { get; private set; }

    /// <summary>Another module of this room.</summary>
    public T Get<T>() where T : RoomModule => modules.OfType<T>().First();

    /// <summary>Runs one tick: receive, update, save, and only then send.</summary>
    /// <param name="isLast">Handles everything that has arrived, however long it takes.</param>
    public void Tick(bool isLast)
    {
        hasSentWorld = false;
        Receive(isLast);
        foreach (var update in updates)
            TrySave(update);
        RunOnceAnswered();
        Save();
        if (players.Count == 0 || ticksSinceFlush++ < Math.Min(players.Count / PlayersPerTick, MaxExtraTicks))
            return;
        ticksSinceFlush = 0;
        foreach (var player in players)
            player.Connection.Flush();
        server.Host.Hurry();
    }

    /// <summary>Handles messages of one player after the other. When the time is over, the next tick continues with the rest.</summary>
    void Receive(bool isLast)
    {
        long start = Stopwatch.GetTimestamp();
        for (int left = players.Count; left > 0 && (isLast || Stopwatch.GetElapsedTime(start).TotalMilliseconds < MaxReceiveTime); left--)
        {
            // Backward, because players who have left are removed from the list.
            nextReceived = (nextReceived > 0 ? Math.Min(nextReceived, players.Count) : players.Count) - 1;
            var player = players[nextReceived];
            if (!player.Connection.Receive(player.HandleOperation))
                Leave(player);
        }
    }

    /// <summary>Whether the connection of the account's player has failed, so that they may return to the others in this room.</summary>
    internal bool Awaits(SharedRecord<ProfileRecord> account) => players.Exists(other => other.Account != account)
        && (Get<TeamModule>().HasLost(account)
            || players.Exists(player => player.Account == account && player.Connection.IdleMilliseconds > MaxIdleTime));

    /// <summary>Lets a player join. The client then requests the world.</summary>
    public void Admit(HostConnection connection, Session session, BuildTarget buildTarget)
    {
        // Players who may not enter still join, so that they receive the reason.
        var refused = ModerationModule.FindReason(session.Account.Value, Record, Mode)
            ?? ModerationModule.FindReason(session, server.Clock);
        if (refused == null && Mode == QBGameMode.Edit && Record.OwnershipOf(session.Account.Value) == PlanetOwnershipType.None)
            throw new RejectedException("May not build here", RejectedException.NotAuthorised);
        if (Mode == QBGameMode.CharacterEditor && session.Account.Value.IsGuest)
            throw new RejectedException("Guests have no avatars", RejectedException.NotAuthorised);
        // Otherwise the first change would disconnect the player.
        if (Mode != QBGameMode.Play && server.IsDiskFull)
            throw new RejectedException("The disk is full");
        // The first builder in a world without an owner becomes its owner.
        if (refused == null && Mode == QBGameMode.Edit && Record.Owner == 0)
            record.Change(world => world.Owner = session.Account.Value.Id);
        // The player lost the connection, and is back before the server has noticed. Or they have opened the game again, or the avatar
        // editor, where clients expect to be alone. The former player leaves first, because the new one continues with their team and
        // score.
        foreach (var former in players.Where(other => other.Session == session || other.Account == session.Account
            && (Mode == QBGameMode.CharacterEditor || other.Connection.IdleMilliseconds > MaxIdleTime)).ToArray())
        {
            bool isSilent = former.Connection.IdleMilliseconds > MaxIdleTime;
            former.Connection.Abort(isSilent ? DisconnectCause.ServerTimeout : DisconnectCause.JoinedElsewhere);
            Leave(former);
        }
        connection.ThrottledUntil = session.ThrottledUntil;
        var player = new Player(connection, session, this, ++lastActor)
        {
            BuildTarget = buildTarget,
            Ownership = Record.OwnershipOf(session.Account.Value),
            Team = Get<TeamModule>().Choose(session.Account),
            Refused = refused,
        };
        var answer = JoinAnswerFactory.Of(player, server.Options, session.WebAddress ?? server.LocalAddresses.Web);
        foreach (var module in modules)
            module.AddToAnswer(player, answer);
        connection.Answer<JoinGame, JoinAnswer>(0, answer);
        server.Log($"{player} joined {Record.Name}");
        players.Add(player);
        server.Players.Add(player);
        // From now on, a ban finds the player here. An earlier one may have come while the player was between two worlds.
        player.Refused ??= ModerationModule.FindReason(player.Profile, Record, Mode);
    }

    /// <inheritdoc cref="PlayerDirectory.PostTo"/>
    internal void PostTo(Player player, Action<Player> action) => post(() =>
    {
        if (!player.IsPresent)
        {
            player.Expected.Add(action);
            return;
        }
        try
        {
            action(player);
        }
        catch (Exception exception) when (exception is not OutOfMemoryException)
        {
            server.Log($"Couldn't run an action for {player}. {exception}");
        }
    });

    /// <summary>Disconnects a player who has joined another room with the same session. Can be called on any thread.</summary>
    internal void Replace(Player player) => post(() => player.Connection.Disconnect(DisconnectCause.JoinedElsewhere));

    /// <summary>
    /// Sends a player the current state of the world. All of it is sent without interruption, so the player misses no later change and
    /// receives none twice.
    /// </summary>
    void Synchronize(Player joiner)
    {
        if (joiner.IsPresent)
            throw new RejectedException("The player already has the world");
        if (joiner.IsKicked)
            return;
        // Other clients have to read theirs first, or are waiting for a response.
        if (server.Host.IsFullFor(worldSize) || hasSentWorld)
        {
            post(() =>
            {
                if (players.Contains(joiner))
                    Handle(joiner, (byte)QBOperationCodes.Syncronize, new("\0"u8));
            });
            return;
        }
        if (joiner.Refused is { } reason)
        {
            Get<ModerationModule>().Remove(joiner, reason);
            return;
        }
        foreach (var module in modules)
            module.SendLists(joiner);
        foreach (var module in modules)
            module.OnJoining(joiner);

        if (Mode == QBGameMode.Edit)
            SendSetup(joiner, new BuildModeSetup());
        else if (Mode == QBGameMode.CharacterEditor)
            SendSetup(joiner, new AvatarEditSetup());
        else
            SendSetup(joiner, new PlayModeSetup());
        var snapshot = World.TakeSnapshot();
        (hasSentWorld, worldSize) = (true, snapshot.Length);
        joiner.Connection.Expect(snapshot.Length);
        SendBatches(snapshot.ReadSpan(snapshot.Length),
            (batch, more) => joiner.Send(new GameSnapshotData(batch, QueryType.GameWorld, more)));

        joiner.IsPresent = true;
        foreach (var module in modules)
            module.OnJoined(joiner);
        joiner.Expected.ForEach(action => PostTo(joiner, action));
        joiner.Expected.Clear();
    }

    void SendSetup<T>(Player joiner, T setup) where T : ModeSetup, IEvent
    {
        foreach (var module in modules)
            module.AddToSetup(joiner, setup);
        joiner.Send(setup);
    }

    public PlayerRecord Describe(Player other)
    {
        var record = new PlayerRecord();
        foreach (var module in modules)
            module.AddToUserRecord(other, record);
        return record;
    }

    /// <summary>Disconnects all players. Events that they haven't received yet describe changes that were never saved.</summary>
    internal void Close(DisconnectCause cause)
    {
        foreach (var player in players)
        {
            server.Players.Remove(player);
            player.Connection.Abort(cause);
        }
    }

    void Leave(Player player)
    {
        server.Log($"{player} left");
        server.Players.Remove(player);
        foreach (var module in modules)
        {
            try
            {
                module.OnLeaving(player);
            }
            catch (Exception exception) when (exception is not OutOfMemoryException)
            {
                // The player is removed even if a module fails.
                server.Log($"Cleaning up after {player} failed. {exception}");
            }
        }
        RunOnceAnswered();
        players.Remove(player);
        player.IsPresent = false;
        EmptySince = Time;
    }

    internal void Handle(Player sender, byte code, MessageBody parameters)
    {
        long start = Stopwatch.GetTimestamp();
        bytesSent = 0;
        try
        {
            Do(sender, code, parameters);
        }
        catch (Exception exception) when (exception is not (OutOfMemoryException or MalformedMessageException))
        {
            // Whatever caused this, it ends the player's connection and not the world.
            server.Log($"Disconnected {sender}: rejecting {(QBOperationCodes)code} failed. {exception}");
            sender.Connection.Disconnect(DisconnectCause.Logic);
        }
        sender.Connection.ChargeTime(Math.Min(Stopwatch.GetElapsedTime(start).TotalMilliseconds, MaxHandlingTime) / ShareOfTime
            + 1000.0 * bytesSent / (sender.Has(Permission.Build) ? BytesOfBuilder : BytesOfPlayer));
        sender.Session.ThrottledUntil = sender.Connection.ThrottledUntil;
    }

    void Do(Player sender, byte code, MessageBody parameters)
    {
        var operation = operations.Find(code);
        sender.LastOperationTime = Time;
        short returnCode = 0;
        bool isDiskFull = false;
        try
        {
            if (operation == null)
            {
                if (!Enum.IsDefined((QBOperationCodes)code) && !sender.TryAcquire("unknown", unknownRate))
                    sender.Connection.Disconnect(DisconnectCause.Logic);
                throw new RejectedException("Not supported");
            }
            if (!sender.Has(operation.Right))
                throw new RejectedException($"Requires the permission {operation.Right}", RejectedException.NotAuthorised);
            if (operation.Rate is { } rate && !sender.TryAcquire(operation.Type, rate))
                throw new RejectedException("Exceeds the rate limit");
            operation.Handle(sender, parameters);
        }
        catch (RejectedException rejection)
        {
            returnCode = rejection.ReturnCode;
            if (rejection.Limit is { } limit && sender.TryAcquire("limit", limitRate))
                // After the response, because players read the last message.
                AfterResponse(() => sender.Send(new WorldFull(limit)));
            LogClientError(sender, $"{(QBOperationCodes)code} rejected. {rejection.Message}");
        }
        catch (Exception exception) when (
            exception is ParameterException or InvalidFloatException or InvalidCastException or EndOfStreamException or ArgumentException)
        {
            returnCode = RejectedException.Failed;
            LogClientError(sender, $"{(QBOperationCodes)code} is invalid. {exception.Message}");
        }
        catch (Exception exception) when (exception is not (OutOfMemoryException or MalformedMessageException))
        {
            // An error with one player's message doesn't affect the others. It has its own rate limit, so that rejections can't hide it.
            (returnCode, isDiskFull) = (RejectedException.Failed, server.IsCausedByFullDisk(exception));
            if (sender.TryAcquire("failure", logRate))
                server.Log($"{sender}: {(QBOperationCodes)code} failed. {exception}");
        }
        if (returnCode != 0)
        {
            // The client can't use a partial world, and this operation has no response.
            if (code == (byte)QBOperationCodes.Syncronize)
                sender.Connection.Disconnect(isDiskFull ? DisconnectCause.DiskFull : DisconnectCause.Logic);
            else if (operation != null)
                operation.Refuse?.Invoke(sender, returnCode, parameters);
            else if (Answered.Contains(code))
                sender.Connection.Answer(code, returnCode);
        }
        RunOnceAnswered();
    }

    /// <summary>
    /// Logs a message that a client causes and that can contain text from it. Limits the rate and the length, and removes control
    /// characters, which could manipulate a terminal.
    /// </summary>
    public void LogClientError(Player sender, string message)
    {
        if (sender.TryAcquire("log", logRate))
            server.Log($"{sender}: {string.Concat(message.Take(MaxLogLine).Select(letter => char.IsControl(letter) ? ' ' : letter))}");
    }

    /// <summary>
    /// Runs an action right after the response to the current operation, even if that was rejected or failed. Actions that must wait until
    /// the changes are saved use <see cref="GameServer.AfterCommit"/>.
    /// </summary>
    public void AfterResponse(Action action) => onceAnswered.Enqueue(action);

    /// <summary>
    /// Runs an action after all changes of the world are saved. Purchases for a world change two files: the shared one records the purchase
    /// together with the payment, and this action deletes that record. When a world opens, it receives the purchases that are still
    /// recorded.
    /// </summary>
    public void AfterSave(Action action) => onceSaved.Add(action);

    public void StartRound()
    {
        foreach (var module in modules)
            module.OnRoundStarting();
        RunOnceAnswered();
    }

    /// <summary>Saves all changes since the last call.</summary>
    void Save()
    {
        stored?.Commit();
        foreach (var action in onceSaved)
            action();
        onceSaved.Clear();
    }

    /// <summary>Publishes the current state of the world.</summary>
    /// <param name="note">Saves other data about it. If this fails, nothing is published.</param>
    public void Publish(Action note)
    {
        Save();
        try
        {
            server.RunInTransaction(note);
            stored!.Publish();
        }
        catch (Exception failure) when (server.IsCausedByFullDisk(failure))
        {
            throw new RejectedException(WorldLimit.Disk);
        }
        WorldStore.MarkPublished(record);
        server.Rooms.Renew(Record.Id);
    }

    public void Broadcast<T>(T message, Delivery delivery = Delivery.Reliable) where T : IEvent => BroadcastExcept(null, message, delivery);

    /// <summary>Sends a message to everybody present except one player.</summary>
    public void BroadcastExcept<T>(Player? one, T message, Delivery delivery = Delivery.Reliable) where T : IEvent
    {
        if (players.Count == 0)
            return;
        var written = server.Host.Write(message);
        bytesSent += written.Length;
        foreach (var player in players)
            if (player.IsPresent && player != one)
                player.Connection.Send(written, delivery);
    }

    /// <summary>Sends objects to players who don't have them yet. The client of <paramref name="instigator"/> selects them.</summary>
    public void SendPart(IEnumerable<Player> receivers, WorldObjectNode root, int instigator, ICollection<int>? knownPrototypes = null)
    {
        var present = receivers.Where(player => player.IsPresent).ToArray();
        if (present.Length > 0)
            SendQuery(present, QueryType.AddToGameWorld, instigator, World.WritePart(root, true, knownPrototypes));
    }

    /// <summary>Sends the result of a query, in as many events as needed.</summary>
    public void SendQuery(IReadOnlyCollection<Player> receivers, QueryType type, int instigator, byte[] data)
    {
        // Clients remember all ids, so each must be unique.
        int query = ++lastQuery;
        bytesSent += data.Length;
        SendBatches(data, (batch, more) =>
        {
            foreach (var player in receivers)
                player.Send(new PendingByteDataBatch(batch, instigator, type, query, more));
        });
    }

    /// <summary>Removes an object with everything inside it, and the cube models that no other object uses.</summary>
    public void Remove(WorldObjectNode root, Player? knows = null)
    {
        var unused = Take(root);
        BroadcastExcept(knows, new WorldObjectUnregistered(root.Id));
        ForgetUnused(unused);
    }

    /// <summary>Like <see cref="Remove"/>, but for objects that all clients have already removed.</summary>
    public void RemoveSilently(WorldObjectNode root) => ForgetUnused(Take(root));

    List<Prototype> Take(WorldObjectNode root)
    {
        // First, because passengers stay in the world.
        foreach (var vehicle in World.Tree(root).Where(SeatModule.IsVehicle))
            Get<SeatModule>().Empty(vehicle);
        foreach (var worldObject in World.Tree(root))
        {
            foreach (var module in modules)
                module.OnRemoving(worldObject);
        }
        return World.Remove(root);
    }

    /// <summary>
    /// Notifies clients of removed cube models. The client that requested the change applies it after the response, and needs the cubes
    /// until then.
    /// </summary>
    public void ForgetUnused(List<Prototype> prototypes)
    {
        foreach (var prototype in prototypes)
            AfterResponse(() => Broadcast(new PrototypeUnregistered(prototype.Id)));
    }

    void RunOnceAnswered()
    {
        while (onceAnswered.TryDequeue(out var action))
            TrySave(action);
    }

    /// <summary>Runs an action that saves something. If that fails and nobody builds here, the game continues without it.</summary>
    public void TrySave(Action action)
    {
        try
        {
            action();
        }
        catch (IOException exception) when (CanDoWithout(exception))
        {
        }
    }

    /// <summary>
    /// Whether the room continues after a failed write. Without builders it does: players keep what they have, and nothing new is saved.
    /// </summary>
    bool CanDoWithout(IOException loss)
    {
        if (stored != null)
            return false;
        bool isDiskFull = server.IsCausedByFullDisk(loss);
        if (losses.Take(server.Clock))
            server.Log(isDiskFull
                ? $"The disk is full. {Record.Name} continues, but nothing new is saved."
                : $"{Record.Name} continues, but something can't be saved. {loss}");
        // In the avatar editor, players would lose their work.
        if (isDiskFull)
            foreach (var player in players)
                if ((player.Has(Permission.Administrate) || Mode == QBGameMode.CharacterEditor)
                    && player.TryAcquire("disk full", diskFullRate))
                    player.Send(new WorldFull(WorldLimit.Disk));
        return true;
    }

    static void SendBatches(ReadOnlySpan<byte> data, Action<byte[], bool> send)
    {
        int start = 0;
        do
        {
            int size = Math.Min(BatchSize, data.Length - start);
            send(data.Slice(start, size).ToArray(), start + size < data.Length);
            start += size;
        }
        while (start < data.Length);
    }
}
