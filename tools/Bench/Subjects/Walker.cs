using System.Diagnostics;
using System.Numerics;
using System.Text.Json;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Bench;

/// <summary>A simulated player who walks and sends requests, without a game.</summary>
sealed class Walker : IPeerListener
{
    static readonly HttpClient web = new();

    readonly NetworkPeer peer;
    readonly JsonElement session;
    readonly RotationBytes rotation = QuaternionCompression.ToBytes(Quaternion.Identity);
    long nextReport, askedAt;

    /// <param name="address">URL of the session.</param>
    /// <param name="convertAddress">Converts the address of the game server, to connect through a proxy.</param>
    public Walker(string address, Func<string, string>? convertAddress = null)
    {
        session = JsonDocument.Parse(web.GetStringAsync(address).GetAwaiter().GetResult()).RootElement;
        peer = new NetworkPeer(this);
        string game = session.GetProperty("serverIP").GetString()!;
        peer.Connect(convertAddress == null ? game : convertAddress(game), "QBGameServer");
    }

    public bool IsPlaying { get; private set; }

    public int Actor { get; private set; }

    /// <summary>The id of the player's avatar.</summary>
    public int AvatarId { get; private set; }

    public Vector3 Position { get; set; }

    public int Heard { get; set; }

    /// <summary>Longest response time of the server, in milliseconds.</summary>
    public double MaxWait { get; set; }

    public void Send<T>(T operation, Delivery delivery = Delivery.Reliable) where T : IOperation => peer.Send(operation, delivery);

    public void Leave() => peer.Disconnect();

    /// <summary>Returns whether a pose was due.</summary>
    public bool Turn(bool isReporting)
    {
        peer.Service();
        long now = Environment.TickCount64;
        if (!isReporting || !IsPlaying || now < nextReport)
            return false;
        // Five times per second, even after a delay, because the server doesn't forward poses faster.
        nextReport = Math.Max(nextReport, now - 50) + 200;
        Report(TransformPackageType.Interpolate, Delivery.Sequenced);
        return true;
    }

    /// <summary>Moves to another position without interpolation.</summary>
    public void Jump(Vector3 place)
    {
        Position = place;
        Report(TransformPackageType.Teleport, Delivery.Reliable);
    }

    public bool IsWaiting => askedAt != 0;

    /// <summary>Sends the next request when the previous one has a response.</summary>
    /// <param name="isLast">Sends no further requests.</param>
    public void Ask(bool isLast = false)
    {
        peer.Service();
        if (askedAt == 0 && isLast)
            return;
        if (askedAt == 0)
        {
            askedAt = Stopwatch.GetTimestamp();
            peer.Send(new UpdateGold());
            peer.SendOutgoingCommands();
        }
        MaxWait = Math.Max(MaxWait, Stopwatch.GetElapsedTime(askedAt).TotalMilliseconds);
    }

    public void DebugReturn(DebugLevel level, string message)
    {
    }

    public void OnStatusChanged(StatusCode statusCode)
    {
        if (statusCode == StatusCode.Connect)
            peer.Send(new JoinGame(session.GetProperty("planetID").GetInt32(),
                (QBGameMode)session.GetProperty("gameMode").GetInt32(), "en_US",
                session.GetProperty("token").GetString()!, "", "", BuildTarget.StandAlone, 3, "", JoinSessionFlags.None));
        else if (peer.IsConnected)
            throw new InvalidOperationException($"A player was disconnected: {statusCode}");
    }

    public void OnOperationResponse(byte operationCode, short returnCode, MessageBody parameters)
    {
        if (operationCode == (byte)QBOperationCodes.Join)
        {
            Actor = parameters.Read<JoinAnswer>().Actor;
            peer.Send(new Syncronize());
        }
        else
        {
            askedAt = 0;
        }
    }

    public void OnEvent(byte code, MessageBody parameters)
    {
        switch ((QBEventCodes)code)
        {
            case QBEventCodes.UpdateWorldObject:
                Heard++;
                break;
            case QBEventCodes.SetupUserPlayMode:
                AvatarId = parameters.Read<PlayModeSetup>().Roles.activeSpawnRole;
                break;
            case QBEventCodes.SetActorReady when !IsPlaying:
                // The response contains the start position.
                Send(new SetActiveSpawnRole(AvatarId));
                break;
            case QBEventCodes.SetActiveSpawnRole when parameters.Read<SpawnRoleActivated>() is var start && start.Actor == Actor:
                (Position, IsPlaying) = (start.Position, true);
                break;
        }
    }

    void Report(TransformPackageType type, Delivery delivery) =>
        peer.Send(new UpdateWorldObject(AvatarId, peer.ServerTimeInMilliSeconds,
            Position + new Vector3(Environment.TickCount64 % 100 * 0.01f, 0, 0), rotation, type), delivery);
}
