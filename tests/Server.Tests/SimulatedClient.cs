using System.Diagnostics;
using System.Numerics;
using System.Text;
using System.Text.Json;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server.Tests;

/// <summary>A client without a game: joins as the real one does and keeps what it hears.</summary>
sealed class SimulatedClient : IPeerListener, IDisposable
{
    static readonly HttpClient web = new();

    readonly JsonElement session;
    readonly BytePacker snapshot = new();

    public SimulatedClient(string package)
    {
        string address = Encoding.UTF8.GetString(Convert.FromBase64String(package["pavuroPackage:".Length..]));
        session = JsonDocument.Parse(web.GetStringAsync(address).GetAwaiter().GetResult()).RootElement;
        Peer = new NetworkPeer(this);
        Assert.True(Peer.Connect(Text("serverIP"), "QBGameServer"));
    }

    public NetworkPeer Peer { get; }

    public string Token { get; set; } = "";

    public int? JoinCode { get; private set; }

    public bool IsPlaying { get; private set; }

    public int Actor { get; private set; }

    /// <summary>The figure that the player is.</summary>
    public int Figure { get; private set; }

    /// <summary>How far the logic may be computed.</summary>
    public int LogicTarget { get; private set; }

    public PavuroDataPackage World { get; private set; } = new();

    /// <summary>What stood behind the world in the snapshot.</summary>
    public byte[] TerrainEvents { get; private set; } = [];

    public ParameterTable? JoinAnswer { get; private set; }

    public ParameterTable? Setup { get; private set; }

    public List<StatusCode> Statuses { get; } = [];

    public List<OperationResponse> Responses { get; } = [];

    public List<EventData> Events { get; } = [];

    /// <summary>Whether <see cref="Events"/> grows; long runs only count.</summary>
    public bool KeepsEvents { get; set; } = true;

    public int EventCount { get; private set; }

    public static SimulatedClient Join(GameServer server, string? player = null, QBGameMode mode = QBGameMode.Play, string? world = null)
    {
        var client = new SimulatedClient(server.CreateSessionPackage(new() { Player = player, Mode = mode, World = world }));
        client.Until(() => client.IsPlaying);
        return client;
    }

    /// <summary>A world with a gate, which can be copied and linked.</summary>
    public static Server.World IslandWithGate()
    {
        var world = SmallIsland.Create();
        world.Create(WorldObjectType.Negate, world.Root.Id, new(0, 10, 0));
        return world;
    }

    /// <summary>Copies of the world's gate.</summary>
    public int[] CopyGate(int count)
    {
        int gate = World.WorldObjects.Values.First(part => part.WorldObjectType == WorldObjectType.Negate).Id;
        return [.. Enumerable.Range(0, count).Select(_ => Copy(gate).Parameters.Get<int>(Param.Object))];
    }

    public string Text(string name) => session.GetProperty(name).GetString()!;

    public void Send(QBOperationCodes code, ParameterTable? parameters = null, Delivery delivery = Delivery.Reliable)
    {
        Assert.True(Peer.SendOperation((byte)code, parameters, delivery));
        Peer.SendOutgoingCommands();
    }

    /// <summary>Sends an operation and waits for its answer.</summary>
    public OperationResponse Ask(QBOperationCodes code, ParameterTable? parameters = null)
    {
        int before = Responses.Count;
        Send(code, parameters);
        Until(() => Responses.Count > before);
        Assert.Equal((byte)code, Responses[^1].OperationCode);
        return Responses[^1];
    }

    /// <summary>Asks for a copy of a tree in the root group.</summary>
    public OperationResponse Copy(int root) => Ask(QBOperationCodes.CloneWorldObjectTree,
        new() { { Param.Object, root }, { Param.Owner, 0 }, { Param.ToRootGroup, true }, { Param.AsPreview, false } });

    /// <summary>Asks for a new object and returns its number; none when it was refused.</summary>
    public int? Create(BuiltInItem kind, int group)
    {
        int before = Heard(QBEventCodes.PendingByteDataBatch).Count();
        var parameters = new ParameterTable
        {
            { Param.BuiltInItem, kind }, { Param.Group, group }, { Param.Owner, 0 }, { Param.StaysOnLeave, true },
            { Param.Payload, new ParameterTable { { 1, 1f }, { 2, (byte)21 }, { 3, 0 } } },
        };
        TransformHelper.SetPosition(parameters, new Vector3(0, 10, 0));
        TransformHelper.SetRotation(parameters, Quaternion.Identity);
        TransformHelper.SetScale(parameters, Vector3.One);
        Send(QBOperationCodes.RequestBuiltInItem, parameters);
        Ask(QBOperationCodes.UpdateGold);
        var created = Heard(QBEventCodes.PendingByteDataBatch).Skip(before).FirstOrDefault(part => part.Get<int>(Param.Actor) == Actor);
        return created == null ? null : PavuroDataPackage.Read(new BytePacker(created.Get<byte[]>(Param.Payload)), true).RootIdWo;
    }

    /// <summary>Waits for an event and hands back its parameters.</summary>
    public ParameterTable Await(QBEventCodes code, Func<ParameterTable, bool>? condition = null)
    {
        ParameterTable? found = null;
        Until(() => (found = Heard(code).LastOrDefault(condition ?? (_ => true))) != null);
        return found!;
    }

    public IEnumerable<ParameterTable> Heard(QBEventCodes code) =>
        Events.Where(data => data.Code == (byte)code).Select(data => data.Parameters);

    public void ReportPose(Vector3 position, TransformPackageType type = TransformPackageType.Interpolate, int ago = 0, int? of = null)
    {
        var parameters = new ParameterTable
        {
            { Param.Object, of ?? Figure }, { Param.Time, Peer.ServerTimeInMilliSeconds - ago },
            { Param.CompressedRotation, QuaternionCompression.ToBytes(Quaternion.Identity) }, { Param.TransformType, type },
        };
        TransformHelper.SetPosition(parameters, position);
        Send(QBOperationCodes.UpdateWorldObject, parameters, type == TransformPackageType.Stop ? Delivery.Reliable : Delivery.Sequenced);
    }

    public void Until(Func<bool> condition, double seconds = 60)
    {
        var watch = Stopwatch.StartNew();
        while (!condition())
        {
            Assert.True(watch.Elapsed.TotalSeconds < seconds, "Waited in vain");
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
        Send(QBOperationCodes.Join, new()
        {
            { Param.World, session.GetProperty("planetID").GetInt32() }, { Param.GameMode, session.GetProperty("gameMode").GetInt32() },
            { Param.Language, Text("language") }, { Param.Token, Token == "" ? Text("token") : Token },
            { Param.NewToken, "" }, { Param.NewWorldName, "" },
            { Param.BuildTarget, BuildTarget.StandAlone }, { Param.RenewalsLeft, 3 }, { Param.ClientVersion, "1.0" }, { Param.MetaData, 1 },
        });
    }

    public void OnOperationResponse(OperationResponse response)
    {
        if (response.OperationCode != (byte)QBOperationCodes.Join)
        {
            Responses.Add(response);
            return;
        }
        JoinCode = response.ReturnCode;
        if (JoinCode != 0)
            return;
        JoinAnswer = response.Parameters;
        Actor = JoinAnswer.Get<int>(Param.Actor);
        Send(QBOperationCodes.Syncronize);
    }

    public void OnEvent(EventData data)
    {
        EventCount++;
        if (KeepsEvents)
            Events.Add(data);
        var parameters = data.Parameters;
        switch ((QBEventCodes)data.Code)
        {
            case QBEventCodes.SetupUserPlayMode or QBEventCodes.SetupUserBuildMode or QBEventCodes.SetupUserAvatarEdit:
                Setup = parameters;
                LogicTarget = parameters.Get<int>(Param.Time);
                Figure = JsonDocument.Parse(parameters.Get<string>(Param.Payload)).RootElement.GetProperty("activeSpawnRole").GetInt32();
                break;
            case QBEventCodes.GameSnapshotData:
                snapshot.Write(parameters.Get<byte[]>(Param.Payload));
                if (!parameters.Get<bool>(Param.MoreBatches))
                {
                    snapshot.Position = 0;
                    World = PavuroDataPackage.Read(snapshot, true);
                    TerrainEvents = snapshot.ReadBytes(snapshot.Length - snapshot.Position);
                }
                break;
            case QBEventCodes.PendingByteDataBatch when parameters.Get<QueryType>(Param.QueryType) == QueryType.AddToGameWorld:
                var part = PavuroDataPackage.Read(new BytePacker(parameters.Get<byte[]>(Param.Payload)), true);
                foreach (var (id, added) in part.WorldObjects)
                    World.WorldObjects.Add(id, added);
                break;
            case QBEventCodes.LogicFrame:
                LogicTarget += 1000;
                break;
            case QBEventCodes.SetActorReady when parameters.Get<int>(Param.Actor) == Actor:
                IsPlaying = true;
                break;
        }
    }

    public void Dispose() => Peer.Dispose();
}
