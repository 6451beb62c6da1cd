using System.Diagnostics;
using System.Numerics;
using System.Text;
using System.Text.Json;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server.Tests;

/// <summary>A client without a game. It joins like the real one and stores what it receives.</summary>
sealed class SimulatedClient : IPeerListener, IDisposable
{
    static readonly HttpClient web = new();

    readonly JsonElement session;
    readonly BytePacker snapshot = new();
    GameServer? server;

    /// <param name="serverAddress">The address to use instead of the server's own.</param>
    public SimulatedClient(string package, string? serverAddress = null)
    {
        string address = Encoding.UTF8.GetString(Convert.FromBase64String(package["pavuroPackage:".Length..]));
        session = JsonDocument.Parse(web.GetStringAsync(address).GetAwaiter().GetResult()).RootElement;
        Peer = new NetworkPeer(this) { ConnectTimeout = 60_000 };
        Assert.True(Peer.Connect(serverAddress ?? Text("serverIP"), "QBGameServer"));
    }

    public NetworkPeer Peer { get; }

    public string Token { get; set; } = "";

    public int? JoinCode { get; private set; }

    /// <summary>Whether the client joins without requesting the world.</summary>
    public bool IsLoading { get; init; }

    public bool IsPlaying { get; private set; }

    public int Actor { get; private set; }

    /// <summary>The id of the player's active avatar.</summary>
    public int AvatarId { get; private set; }

    /// <summary>In ms.</summary>
    public int LogicTime { get; private set; }

    public PavuroDataPackage World { get; private set; } = new();

    /// <summary>The terrain events, which follow the world in the snapshot.</summary>
    public byte[] TerrainEvents { get; private set; } = [];

    public JoinAnswer? JoinAnswer { get; private set; }

    public ModeSetup? Setup { get; private set; }

    public List<StatusCode> Statuses { get; } = [];

    public List<ReceivedResponse> Responses { get; } = [];

    public List<(QBEventCodes Code, byte[] Parameters)> Events { get; } = [];

    /// <summary>Whether to store <see cref="Events"/>. Long runs don't need them.</summary>
    public bool KeepsEvents { get; set; } = true;

    public static SimulatedClient Join(GameServer server, string? player = null, QBGameMode mode = QBGameMode.Play, string? world = null,
        string? serverAddress = null) =>
        JoinWith(server, server.CreateSessionPackage(new() { Player = player, Mode = mode, World = world }), serverAddress);

    public static SimulatedClient JoinWith(GameServer server, string package, string? serverAddress = null)
    {
        var client = new SimulatedClient(package, serverAddress) { server = server };
        client.Until(() => client.IsPlaying);
        client.SetMode(SpawnRoleModeType.Playing);
        return client;
    }

    /// <summary>Creates a world with a gate, which can be copied and linked.</summary>
    public static Server.World IslandWithGate()
    {
        var world = SmallIsland.Create();
        world.Create(WorldObjectType.Negate, world.Root.Id, new(0, 10, 0));
        return world;
    }

    /// <summary>Copies the world's gate.</summary>
    public int[] CopyGate(int count)
    {
        int gate = World.WorldObjects.Values.First(part => part.WorldObjectType == WorldObjectType.Negate).Id;
        return [.. Enumerable.Range(0, count).Select(_ => Copy(gate).Read<WorldObjectAnswer>().Object)];
    }

    public string Text(string name) => session.GetProperty(name).GetString()!;

    public void Send<T>(T operation, Delivery delivery = Delivery.Reliable) where T : IOperation
    {
        Assert.True(Peer.Send(operation, delivery));
        Peer.SendOutgoingCommands();
    }

    /// <summary>Sends an operation and waits for its response. Responses to earlier operations may arrive first.</summary>
    public ReceivedResponse Ask<T>(T operation) where T : IOperation
    {
        int before = Responses.Count;
        Send(operation);
        ReceivedResponse? answer = null;
        Until(() => (answer = Responses.Skip(before).FirstOrDefault(heard => (byte)heard.Code == MessageCode<T>.Value)) != null);
        return answer!;
    }

    /// <summary>
    /// Waits until the server has handled all operations. (The response to <see cref="UpdateGold"/> doesn't prove that, because the server
    /// also sends it without a request.)
    /// </summary>
    public void Settle() => Ask(new SetFirstTimeEvent(FirstTimeEvent.NoEvent));

    /// <summary>Copies a tree into the root group.</summary>
    public ReceivedResponse Copy(int root) => Ask(new CloneWorldObjectTree(root, Owner: 0, ToRootGroup: true, AsPreview: false));

    /// <summary>Creates an object and returns its id; null if it was rejected.</summary>
    public int? Create(BuiltInItem kind, int group)
    {
        // Items that were placed just before arrive in the same way.
        Settle();
        int before = Received<PendingByteDataBatch>().Count();
        Send(new RequestBuiltInItem(kind, group, new(1, 21, 0), Owner: 0, StaysOnLeave: true, new(0, 10, 0),
            Quaternion.Identity, Vector3.One));
        Settle();
        var created = Received<PendingByteDataBatch>().Skip(before).FirstOrDefault(part => part.Instigator == Actor);
        return created == null ? null : PavuroDataPackage.Read(new BytePacker(created.Data), true).RootIdWo;
    }

    /// <summary>Waits for an event, and returns the last one that matches.</summary>
    public T Await<T>(Func<T, bool>? condition = null) where T : IEvent
    {
        T[] found = [];
        Until(() => (found = [.. Received<T>().Where(condition ?? (_ => true))]).Length > 0);
        return found[^1];
    }

    public IEnumerable<T> Received<T>() where T : IEvent =>
        Events.Where(heard => (byte)heard.Code == MessageCode<T>.Value).Select(heard => new MessageBody(heard.Parameters).Read<T>());

    /// <summary>Puts an item into an avatar's hand, without any checks.</summary>
    public static bool Arm(World world, int avatar, AvatarItemType item)
    {
        world.Find(avatar)!.RunTimeData["currentItem"] = new DataDictionary { ["type"] = (int)item };
        return true;
    }

    public void ReportPose(Vector3 position, TransformPackageType type = TransformPackageType.Interpolate, int ago = 0, int? of = null) =>
        Send(new UpdateWorldObject(of ?? AvatarId, (server?.Time ?? Peer.ServerTimeInMilliSeconds) - ago, position,
            QuaternionCompression.ToBytes(Quaternion.Identity), type),
            type == TransformPackageType.Stop ? Delivery.Reliable : Delivery.Sequenced);

    /// <summary>Moves an avatar without any checks, and notifies the others.</summary>
    public void Stand(Vector3 place, int? of = null)
    {
        InRoom(room => room.World.Find(of ?? AvatarId)!.Position = place);
        ReportPose(place, TransformPackageType.Stop, of: of);
    }

    /// <summary>Hits another player with a sword, without any checks. This player may then have killed the other.</summary>
    public void HasHit(int actor) =>
        InRoom(room => room.Get<HitModule>()
            .Mark(actor, room.Players.First(player => player.Actor == Actor), new(InteractionPackageType.SwordHit)));

    /// <summary>Gives the player's avatar another skill, as if it belonged to a class.</summary>
    public void Learn(string skill, object value) => InRoom(room =>
    {
        var avatar = room.World.Find(AvatarId)!;
        var skills = HashtableFunctions.DeepCopyHashTable(
            avatar.Data?.GetValueOrDefault(AvatarAttributeSettingType.AvatarSettings) as DataDictionary ?? []);
        skills[skill] = value;
        room.World.SetData(avatar, new() { [AvatarAttributeSettingType.AvatarSettings] = skills });
    });

    public void SetMode(SpawnRoleModeType mode) =>
        Send(new UpdateWorldObjectRunTimeData(AvatarId, new() { { "spawnRoleModeType", (int)mode } }));

    /// <summary>Dies of one hit by the other player, and respawns.</summary>
    public void Die(SimulatedClient killer)
    {
        // Players can't die all the time.
        (server!.Clock as TestClock)?.Pass(2100);
        killer.HasHit(Actor);
        Send(new PostGameMsg(QBGameMsgType.AvatarKilled,
            ParameterTable.From(new AvatarKilled(Actor, killer.Actor, PlayerKilledByType.Sword))));
        SetMode(SpawnRoleModeType.Playing);
        Ask(new UpdateGold());
    }

    public void Until(Func<bool> condition, double seconds = 60)
    {
        var watch = Stopwatch.StartNew();
        while (!condition())
        {
            Assert.True(watch.Elapsed.TotalSeconds < seconds, "Timed out");
            Peer.Service();
            Thread.Sleep(1);
        }
    }

    public void DebugReturn(DebugLevel level, string message)
    {
    }

    public void OnStatusChanged(StatusCode statusCode)
    {
        Statuses.Add(statusCode);
        if (statusCode != StatusCode.Connect)
            return;
        Send(new JoinGame(session.GetProperty("planetID").GetInt32(),
            (QBGameMode)session.GetProperty("gameMode").GetInt32(), Text("language"),
            Token == "" ? Text("token") : Token, "", "", BuildTarget.StandAlone, 3, "1.0", JoinSessionFlags.IsOnSite));
    }

    public void OnOperationResponse(byte operationCode, short returnCode, MessageBody parameters)
    {
        if (operationCode != (byte)QBOperationCodes.Join)
        {
            Responses.Add(new((QBOperationCodes)operationCode, returnCode, parameters.ToArray()));
            return;
        }
        JoinCode = returnCode;
        if (JoinCode != 0)
            return;
        JoinAnswer = parameters.Read<JoinAnswer>();
        Actor = JoinAnswer.Actor;
        Peer.UsesExtensions = JoinAnswer.UsesExtensions == true;
        if (!IsLoading)
            Send(new Syncronize(KnowsCrystalsTaken: true));
    }

    public void OnEvent(byte code, MessageBody parameters)
    {
        // The logic's clock ticks all the time.
        if (KeepsEvents && (QBEventCodes)code is not QBEventCodes.LogicFastForwardEventImmediate)
            Events.Add(((QBEventCodes)code, parameters.ToArray()));
        switch ((QBEventCodes)code)
        {
            case QBEventCodes.SetupUserPlayMode:
                TakeSetup(parameters.Read<PlayModeSetup>());
                break;
            case QBEventCodes.SetupUserBuildMode:
                TakeSetup(parameters.Read<BuildModeSetup>());
                break;
            case QBEventCodes.SetupUserAvatarEdit:
                TakeSetup(parameters.Read<AvatarEditSetup>());
                break;
            case QBEventCodes.GameSnapshotData:
                var piece = parameters.Read<GameSnapshotData>();
                snapshot.Write(piece.Data);
                if (!piece.MoreFollow)
                {
                    snapshot.Position = 0;
                    World = PavuroDataPackage.Read(snapshot, true);
                    TerrainEvents = snapshot.ReadBytes(snapshot.Length - snapshot.Position);
                }
                break;
            case QBEventCodes.PendingByteDataBatch when parameters.Read<PendingByteDataBatch>() is { Type: QueryType.AddToGameWorld } batch:
                var part = PavuroDataPackage.Read(new BytePacker(batch.Data), true);
                foreach (var (id, added) in part.WorldObjects)
                    World.WorldObjects.Add(id, added);
                break;
            case QBEventCodes.LogicFastForwardEventImmediate:
                LogicTime = parameters.Read<LogicFastForwardImmediate>().Time;
                break;
            case QBEventCodes.SetActorReady when parameters.Read<ActorReady>().Actor == Actor:
                IsPlaying = true;
                break;
        }
    }

    public void Dispose() => Peer.Dispose();

    void InRoom(Action<Room> act) => server!.Rooms.Ask(
        new(server.Profiles.Guest(), session.GetProperty("planetID").GetInt32(),
            (QBGameMode)session.GetProperty("gameMode").GetInt32(), ""), room =>
        {
            act(room);
            return true;
        }).GetAwaiter().GetResult();

    void TakeSetup(ModeSetup setup)
    {
        Setup = setup;
        LogicTime = setup.LogicTime;
        AvatarId = setup.Roles.activeSpawnRole;
    }
}

sealed record ReceivedResponse(QBOperationCodes Code, short ReturnCode, byte[] Parameters)
{
    public T Read<T>() where T : class => new MessageBody(Parameters).Read<T>();
}
