using System.Diagnostics;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// One running world with the players in it. Its rules stand in its areas; the room itself brings players in and out and
/// carries messages. Everything here happens on the room's own thread, one thing after the other.
/// </summary>
public sealed class Room
{
    /// <summary>How many bytes of a large package travel in one event.</summary>
    const int BatchSize = 60_000;

    const int LongestLogLine = 500;

    // In ms: each client gives a sign of life every second.
    const int LongestSilence = 3000;

    // Of what a player causes.
    static readonly Rate logRate = new(0.1, 20);

    // He reads it once, however many cubes he goes on drawing.
    static readonly Rate limitRate = new(0.2, 1);

    // Once a minute.
    static readonly Rate diskFullRate = new(1 / 60.0, 1);

    // More operations that the server doesn't know end the connection: the client speaks another protocol.
    static readonly Rate unknownRate = new(0.1, 3);

    // For long, one player has no more than a fifth of the room's time, and lets each of the others hear so many bytes a second.
    const double ShareOfTime = 0.2, BytesOfPlayer = 30_000, BytesOfBuilder = 300_000;

    // A package costs the same however little is in it. For each so many players it waits for one turn more, up to a limit.
    const int PlayersForTurn = 10, MostTurns = 5;

    readonly GameServer server;
    readonly SharedRecord<WorldRecord> record;
    readonly OperationTable operations;
    readonly Area[] areas;
    readonly List<Player> players = [];
    readonly Queue<Action> onceAnswered = [];
    readonly List<Action> onceSaved = [];
    readonly StoredWorld? stored;
    readonly Action<Action> post;
    Allowance losses = new(logRate);
    int lastActor;
    int lastQuery;
    int turnsSinceFlush;
    int bytesTold;

    /// <summary>In this turn: a large one takes its time.</summary>
    bool hasGivenWorld;

    /// <summary>As it was last given to somebody, in bytes.</summary>
    int sizeOfWorld;

    /// <param name="stored">Where what changes is written down, if the world is to keep it.</param>
    /// <param name="post">Any thread may call it: what it gets is done on the room's own, before one of the next turns.</param>
    public Room(GameServer server, SharedRecord<WorldRecord> record, QBGameMode mode, World world, StoredWorld? stored, Action<Action> post)
    {
        (this.server, this.record, this.stored, this.post) = (server, record, stored, post);
        Mode = mode;
        World = world;
        EmptySince = server.Time;
        world.UsesExtensions = server.Options.UsesExtensions;
        operations = new(server.Options.UsesExtensions);
        areas = Areas.Create(this);
        operations.On<Syncronize>(Right.Join, (joiner, _) => Synchronize(joiner));
        foreach (var area in areas)
            area.Register(operations);
    }

    /// <summary>What is known of the world besides its contents.</summary>
    public WorldRecord Record => record.Value;

    public QBGameMode Mode { get; }

    public World World { get; }

    public GameServer Server => server;

    /// <summary>Everybody who has joined, those included who are still loading.</summary>
    public IReadOnlyList<Player> Players => players;

    /// <summary>The clock that all clients share, in ms.</summary>
    public int Time => server.Time;

    /// <summary>When the last player left, in ms of <see cref="Time"/>.</summary>
    public int EmptySince { get; private set; }

    /// <summary>Another area of this room.</summary>
    public T Get<T>() where T : Area => areas.OfType<T>().First();

    /// <summary>One turn: hear everybody, compute, write down, and only then tell.</summary>
    public void Turn()
    {
        hasGivenWorld = false;
        // From the end: who is gone leaves the list.
        for (int i = players.Count - 1; i >= 0; i--)
            if (!players[i].Connection.Receive(players[i].Hear))
                Leave(players[i]);
        foreach (var area in areas)
            try
            {
                area.Update();
            }
            catch (IOException exception) when (CanDoWithout(exception))
            {
            }
        RunOnceAnswered();
        Save();
        if (players.Count == 0 || turnsSinceFlush++ < Math.Min(players.Count / PlayersForTurn, MostTurns))
            return;
        turnsSinceFlush = 0;
        foreach (var player in players)
            player.Connection.Flush();
        server.Host.Hurry();
    }

    /// <summary>Lets a player in, who then asks for the world.</summary>
    public void Admit(HostConnection connection, Session session, BuildTarget buildTarget)
    {
        // Who has to stay out comes as far as the door, where he is told why.
        var refused = ModerationArea.FindReason(session.Account.Value, Record, Mode) ?? ModerationArea.FindReason(session, server.Clock);
        if (refused == null && Mode == QBGameMode.Edit && Record.OwnershipOf(session.Account.Value) == PlanetOwnershipType.None)
            throw new Refusal("May not build here", Refusal.NotAuthorised);
        if (Mode == QBGameMode.CharacterEditor && session.Account.Value.IsGuest)
            throw new Refusal("Guests have no avatars", Refusal.NotAuthorised);
        // He would be thrown out with the first thing that he does.
        if (Mode != QBGameMode.Play && server.IsDiskFull)
            throw new Refusal("The disk is full");
        // A world that belongs to nobody belongs to the first who builds in it.
        if (refused == null && Mode == QBGameMode.Edit && Record.Owner == 0)
            record.Change(world => world.Owner = session.Account.Value.Id);
        // His line broke, and he is back before anybody has noticed.
        foreach (var former in players.Where(other => other.Account == session.Account && other.Connection.Silence > LongestSilence).ToArray())
        {
            former.Connection.Abort(DisconnectCause.ServerTimeout);
            Leave(former);
        }
        connection.OccupiedUntil = session.OccupiedUntil;
        var player = new Player(connection, session, this, ++lastActor)
        {
            BuildTarget = buildTarget,
            Ownership = Record.OwnershipOf(session.Account.Value),
            Team = Get<TeamArea>().Choose(session.Account),
            Refused = refused,
        };
        var answer = Admission.Of(player, server.Options, server.AddressesFor(connection.RemoteEndPoint.Address).Web);
        foreach (var area in areas)
            area.AddToAnswer(player, answer);
        connection.Answer<JoinGame, JoinAnswer>(0, answer);
        server.Log($"{player} joined {Record.Name}");
        players.Add(player);
        server.Players.Add(player);
        // From here on whoever bans him finds him here. Before, he may have been between two worlds.
        player.Refused ??= ModerationArea.FindReason(player.Profile, Record, Mode);
    }

    /// <inheritdoc cref="PlayerDirectory.Reach"/>
    internal void Meet(Player player, Action<Player> deed) => post(() =>
    {
        if (!player.IsPresent)
        {
            player.Expected.Add(deed);
            return;
        }
        try
        {
            deed(player);
        }
        catch (Exception exception) when (exception is not OutOfMemoryException)
        {
            server.Log($"What somebody wants of {player} fails. {exception}");
        }
    });

    /// <summary>Any thread may ask.</summary>
    internal void SendAway(Player player) => post(() => player.Connection.Disconnect(DisconnectCause.Logic));

    /// <summary>
    /// Hands a player the world as it is in this moment. All of it goes out in one piece, so the player misses nothing that
    /// comes later and hears nothing twice.
    /// </summary>
    void Synchronize(Player joiner)
    {
        if (joiner.IsPresent)
            throw new Refusal("Has the world already");
        if (joiner.MustGo)
            return;
        // Others have to read theirs first, or are waiting for what they have asked.
        if (server.Host.IsFullFor(sizeOfWorld) || hasGivenWorld)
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
            Get<ModerationArea>().Remove(joiner, reason);
            return;
        }
        foreach (var area in areas)
            area.SendLists(joiner);
        foreach (var area in areas)
            area.OnJoining(joiner);

        if (Mode == QBGameMode.Edit)
            SendSetup(joiner, new BuildModeSetup());
        else if (Mode == QBGameMode.CharacterEditor)
            SendSetup(joiner, new AvatarEditSetup());
        else
            SendSetup(joiner, new PlayModeSetup());
        var snapshot = World.TakeSnapshot();
        (hasGivenWorld, sizeOfWorld) = (true, snapshot.Length);
        joiner.Connection.Expect(snapshot.Length);
        SendBatches(snapshot.ReadSpan(snapshot.Length),
            (batch, more) => joiner.Send(new GameSnapshotData(batch, QueryType.GameWorld, more)));

        joiner.IsPresent = true;
        foreach (var area in areas)
            area.OnJoined(joiner);
        joiner.Expected.ForEach(deed => Meet(joiner, deed));
        joiner.Expected.Clear();
    }

    void SendSetup<T>(Player joiner, T setup) where T : ModeSetup, IEvent
    {
        foreach (var area in areas)
            area.AddToSetup(joiner, setup);
        joiner.Send(setup);
    }

    public PlayerRecord Describe(Player other)
    {
        var record = new PlayerRecord();
        foreach (var area in areas)
            area.AddToUserRecord(other, record);
        return record;
    }

    /// <summary>Nobody can stay, and what they haven't been told yet will never be true.</summary>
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
        foreach (var area in areas)
        {
            try
            {
                area.OnLeaving(player);
            }
            catch (Exception exception) when (exception is not OutOfMemoryException)
            {
                // Whatever is left undone: gone is gone.
                server.Log($"{player} does not leave cleanly. {exception}");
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
        bytesTold = 0;
        try
        {
            Do(sender, code, parameters);
        }
        catch (Exception exception) when (exception is not (OutOfMemoryException or MalformedMessageException))
        {
            // Whatever he has done to cause that, it ends with him and not with the world.
            server.Log($"{sender} has to go: {(QBOperationCodes)code} can't even be refused. {exception}");
            sender.Connection.Disconnect(DisconnectCause.Logic);
        }
        sender.Connection.Occupy(Stopwatch.GetElapsedTime(start).TotalMilliseconds / ShareOfTime
            + 1000.0 * bytesTold / (sender.Has(Right.Build) ? BytesOfBuilder : BytesOfPlayer));
        sender.Session.OccupiedUntil = sender.Connection.OccupiedUntil;
    }

    void Do(Player sender, byte code, MessageBody parameters)
    {
        var operation = operations.Find(code);
        sender.LastHeard = Time;
        short returnCode = 0;
        try
        {
            if (operation == null)
            {
                if (!Enum.IsDefined((QBOperationCodes)code) && !sender.Spends("unknown", unknownRate))
                    sender.Connection.Disconnect(DisconnectCause.Logic);
                throw new Refusal("Not supported");
            }
            if (!sender.Has(operation.Right))
                throw new Refusal($"Needs the right to {operation.Right}", Refusal.NotAuthorised);
            if (operation.Rate is { } rate && !sender.Spends(operation.Type, rate))
                throw new Refusal("Asks too often");
            operation.Handle(sender, parameters);
        }
        catch (Refusal refusal)
        {
            returnCode = refusal.ReturnCode;
            if (refusal.Limit is { } limit && sender.Spends("limit", limitRate))
                // He reads the last word.
                OnceAnswered(() => sender.Send(new WorldFull(limit)));
            LogOf(sender, $"{(QBOperationCodes)code} refused. {refusal.Message}");
        }
        catch (Exception exception) when (
            exception is ParameterException or InvalidFloatException or InvalidCastException or EndOfStreamException or ArgumentException)
        {
            returnCode = Refusal.Failed;
            LogOf(sender, $"{(QBOperationCodes)code} makes no sense. {exception.Message}");
        }
        catch (Exception exception) when (exception is not (OutOfMemoryException or MalformedMessageException))
        {
            // One player's trouble is nobody else's. No number of refusals hides it.
            returnCode = Refusal.Failed;
            if (sender.Spends("failure", logRate))
                server.Log($"{sender}: {(QBOperationCodes)code} failed. {exception}");
        }
        if (returnCode != 0)
        {
            // Half a world is none, and nobody could tell the client so.
            if (code == (byte)QBOperationCodes.Syncronize)
                sender.Connection.Disconnect(DisconnectCause.Logic);
            else if (operation != null)
                operation.Refuse?.Invoke(sender, returnCode, parameters);
            else if (Answered.Contains(code))
                sender.Connection.Answer(code, returnCode);
        }
        RunOnceAnswered();
    }

    /// <summary>
    /// Logs something that a client causes, and in which its own words may stand: a few lines a minute, one at a time, and nothing that
    /// steers a terminal.
    /// </summary>
    public void LogOf(Player sender, string message)
    {
        if (sender.Spends("log", logRate))
            server.Log($"{sender}: {string.Concat(message.Take(LongestLogLine).Select(letter => char.IsControl(letter) ? ' ' : letter))}");
    }

    /// <summary>
    /// Does something as soon as the operation at hand has been answered, also when that was refused or broke off. What has to be on disk
    /// waits for <see cref="GameServer.Afterwards"/>.
    /// </summary>
    public void OnceAnswered(Action action) => onceAnswered.Enqueue(action);

    /// <summary>
    /// Does something as soon as all that has changed in the world is on disk. What an account has paid and a world is to get belongs to two
    /// files: the shared one promises it with the payment, and forgets that here. A world that opens keeps what was promised.
    /// </summary>
    public void OnceSaved(Action action) => onceSaved.Add(action);

    public void StartRound()
    {
        foreach (var area in areas)
            area.OnRoundStarting();
        RunOnceAnswered();
    }

    /// <summary>Writes down what has changed since the last time.</summary>
    void Save()
    {
        stored?.Commit();
        foreach (var action in onceSaved)
            action();
        onceSaved.Clear();
    }

    /// <summary>Gives players the world as it stands now.</summary>
    /// <param name="note">Writes down what is told about it.</param>
    public void Publish(Action note)
    {
        Save();
        stored!.Publish();
        server.Together(() =>
        {
            note();
            record.Change(world => world.IsPublished = true);
        });
        server.Rooms.Renew(Record.Id);
    }

    public void ToAll<T>(T message, Delivery delivery = Delivery.Reliable) where T : IEvent => ToOthers(null, message, delivery);

    /// <summary>To everybody present but one.</summary>
    public void ToOthers<T>(Player? one, T message, Delivery delivery = Delivery.Reliable) where T : IEvent
    {
        if (players.Count == 0)
            return;
        var written = server.Host.Write(message);
        bytesTold += written.Length;
        foreach (var player in players)
            if (player.IsPresent && player != one)
                player.Connection.Send(written, delivery);
    }

    /// <summary>Shows objects to players who don't have them yet. The client of <paramref name="instigator"/> selects them.</summary>
    public void SendPart(IEnumerable<Player> receivers, WorldObjectNode root, int instigator, ICollection<int>? knownPrototypes = null)
    {
        var present = receivers.Where(player => player.IsPresent).ToArray();
        if (present.Length > 0)
            SendQuery(present, QueryType.AddToGameWorld, instigator, World.WritePart(root, true, knownPrototypes));
    }

    /// <summary>Sends the result of a query, in as many events as it takes.</summary>
    public void SendQuery(IReadOnlyCollection<Player> receivers, QueryType type, int instigator, byte[] data)
    {
        // Clients never forget a number, so none may come twice.
        int query = ++lastQuery;
        bytesTold += data.Length;
        SendBatches(data, (batch, more) =>
        {
            foreach (var player in receivers)
                player.Send(new PendingByteDataBatch(batch, instigator, type, query, more));
        });
    }

    /// <summary>Removes an object with all that is in it, and the cube models that only it showed.</summary>
    public void Remove(WorldObjectNode root, Player? knows = null)
    {
        var unused = Take(root);
        ToOthers(knows, new WorldObjectUnregistered(root.Id));
        ForgetUnused(unused);
    }

    /// <summary>As <see cref="Remove"/>, but everybody knows it already.</summary>
    public void RemoveSilently(WorldObjectNode root) => ForgetUnused(Take(root));

    List<Prototype> Take(WorldObjectNode root)
    {
        foreach (var worldObject in World.Tree(root))
        {
            foreach (var area in areas)
                area.OnRemoving(worldObject);
        }
        return World.Remove(root);
    }

    /// <summary>
    /// Tells of removed cube models. Who asked for the change makes it only on the answer, and the cubes must not be gone before.
    /// </summary>
    public void ForgetUnused(List<Prototype> prototypes)
    {
        foreach (var prototype in prototypes)
            OnceAnswered(() => ToAll(new PrototypeUnregistered(prototype.Id)));
    }

    void RunOnceAnswered()
    {
        while (onceAnswered.TryDequeue(out var action))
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
        bool isDiskFull = server.IsDiskFull || Database.IsDiskFull(loss);
        if (losses.Take(server.Clock))
            server.Log(isDiskFull
                ? $"The disk is full. {Record.Name} continues, but nothing new is saved."
                : $"{Record.Name} continues, but something can't be saved. {loss}");
        if (isDiskFull)
            foreach (var player in players)
                if (player.Has(Right.Administrate) && player.Spends("disk full", diskFullRate))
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
