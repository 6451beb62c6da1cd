using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using LiteNetLib;
using LiteNetLib.Utils;

namespace Pavuro.Network;

/// <summary>
/// One attempt to connect and the connection that comes of it. Its own threads acknowledge, keep the connection alive and
/// ask for the server's time, whatever the game's thread is doing; what arrives waits in <see cref="Received"/>.
/// </summary>
sealed class PeerLink : INetEventListener
{
    /// <summary>How often in a row the clock is asked at the beginning.</summary>
    const int FirstClockQuestions = 4;

    /// <summary>
    /// Milliseconds between two attempts to connect. The first answer of a server close by can come before the library expects one, and is
    /// lost: the second attempt follows soon.
    /// </summary>
    const int FirstDelay = 50, ReconnectDelay = 250;

    readonly NetManager manager;
    readonly int connectTimeout;
    readonly Lock sending = new();
    readonly Arrivals arrivals;
    Outbox? reliable;
    Outbox? sequenced;
    int clockAnswers;
    string application = "";
    volatile uint packagesArrived;
    volatile bool closed;

    public PeerLink(int connectTimeout, int disconnectTimeout)
    {
        manager = LinkSettings.CreateManager(this, disconnectTimeout);
        this.connectTimeout = connectTimeout;
        TryEvery(FirstDelay);
        manager.UnsyncedDeliveryEvent = true;
        arrivals = new((package, isReliable) => Received.Enqueue((package, isReliable, default)));
    }

    /// <summary>Packages and changes of status, in the order in which they came.</summary>
    public ConcurrentQueue<(NetPacketReader? Package, bool IsReliable, StatusCode Status)> Received { get; } = new();

    public ServerClock Clock { get; } = new();

    /// <summary>How long, in ms, the server may be silent.</summary>
    public int Patience
    {
        set => manager.DisconnectTimeout = value;
    }

    /// <inheritdoc cref="NetworkPeer.Silence"/>
    public int Silence => (int)(manager.FirstPeer?.TimeSinceLastPacket ?? 0);

    public bool IsConnected => reliable != null && !closed;

    public void Start(string host, int port, string applicationName)
    {
        application = applicationName;
        Task.Run(async () =>
        {
            try
            {
                var addresses = await Dns.GetHostAddressesAsync(host);
                var address = addresses.FirstOrDefault(a => a.AddressFamily == AddressFamily.InterNetwork) ?? addresses[0];
                manager.IPv6Enabled = address.AddressFamily == AddressFamily.InterNetworkV6;
                lock (sending)
                {
                    if (closed)
                        return;
                    if (!manager.Start())
                        throw new SocketException((int)SocketError.AddressNotAvailable);
                    manager.Connect(new IPEndPoint(address, port), applicationName);
                }
            }
            catch (Exception)
            {
                Report(StatusCode.ExceptionOnConnect, StatusCode.Disconnect);
            }
        });
    }

    public void Queue(ReadOnlySpan<byte> message, Delivery delivery)
    {
        lock (sending)
            (delivery == Delivery.Reliable ? reliable : sequenced)?.Add(message);
    }

    public bool Flush()
    {
        bool sent;
        lock (sending)
            sent = !closed && reliable != null && (reliable.Flush() | sequenced!.Flush());
        if (sent)
            manager.TriggerUpdate();
        return sent;
    }

    /// <summary>Waits until the server has everything that was sent to arrive, but not for ever.</summary>
    public void AwaitArrival(int patience)
    {
        for (long start = Environment.TickCount64; IsConnected && packagesArrived != reliable!.PackagesSent; Thread.Sleep(1))
            if (Environment.TickCount64 - start > patience)
                return;
    }

    /// <summary>Leaves; false when that has happened already. What was sent before may still be on its way and is not waited for.</summary>
    public bool Close()
    {
        lock (sending)
        {
            if (closed)
                return false;
            closed = true;
        }
        // Nobody here needs to wait for it.
        Task.Run(Part);
        return true;
    }

    /// <summary>Says so until the server has heard it, but not for ever: else the others would see the player stand there still.</summary>
    async Task Part()
    {
        const int Patience = 1000;
        manager.DisconnectAll();
        for (long start = Environment.TickCount64; manager.GetPeersCount(ConnectionState.ShutdownRequested) > 0
            && Environment.TickCount64 - start < Patience;)
            await Task.Delay(10);
        manager.Stop(sendDisconnectMessages: true);
    }

    void INetEventListener.OnPeerConnected(NetPeer peer) => AskForTime(peer);

    void INetEventListener.OnNetworkReceive(NetPeer peer, NetPacketReader reader, byte channel, DeliveryMethod method)
    {
        if (method != DeliveryMethod.Unreliable)
        {
            arrivals.Add(reader, method);
            return;
        }
        double now = ServerClock.LocalMilliseconds;
        if (reader.AvailableBytes == 16)
        {
            var bytes = reader.RawData.AsSpan(reader.Position, 16);
            Clock.Learn(BinaryPrimitives.ReadDoubleLittleEndian(bytes), BinaryPrimitives.ReadDoubleLittleEndian(bytes[8..]), now);
            if (++clockAnswers < FirstClockQuestions)
                AskForTime(peer);
            if (reliable == null)
            {
                lock (sending)
                {
                    var first = new Outbox(peer) { Receipt = this };
                    sequenced = new Outbox(peer, first);
                    reliable = first;
                }
                Report(StatusCode.Connect);
            }
        }
        reader.Recycle();
    }

    // Comes with every ping, so once a second.
    void INetEventListener.OnNetworkLatencyUpdate(NetPeer peer, int latency) => AskForTime(peer);

    void INetEventListener.OnPeerDisconnected(NetPeer peer, DisconnectInfo info)
    {
        if (closed || AsksAgain(peer, info))
            return;
        bool connected = reliable != null;
        closed = true;
        StatusCode cause = info.Reason switch
        {
            DisconnectReason.Timeout => StatusCode.TimeoutDisconnect,
            DisconnectReason.RemoteConnectionClose => ReadCause(info),
            DisconnectReason.ConnectionRejected when ReadCause(info) == StatusCode.DisconnectByServerUserLimit =>
                StatusCode.DisconnectByServerUserLimit,
            DisconnectReason.ConnectionRejected or DisconnectReason.InvalidProtocol => StatusCode.SecurityExceptionOnConnect,
            _ => connected ? StatusCode.ExceptionOnReceive : StatusCode.ExceptionOnConnect,
        };
        Report(cause, StatusCode.Disconnect);
        Task.Run(() => manager.Stop());
    }

    // One thread calls this.
    void INetEventListener.OnMessageDelivered(NetPeer peer, object userData) => packagesArrived++;

    void INetEventListener.OnNetworkError(IPEndPoint endPoint, SocketError socketError)
    {
        // A lost connection is reported when it is lost; single errors heal by sending again.
    }

    void INetEventListener.OnNetworkReceiveUnconnected(IPEndPoint endPoint, NetPacketReader reader, UnconnectedMessageType type) =>
        reader.Recycle();

    void INetEventListener.OnConnectionRequest(ConnectionRequest request) => request.RejectForce();

    // The server lets in only who can be reached where he says: the second request shows what came back for the first.
    bool AsksAgain(NetPeer peer, DisconnectInfo info)
    {
        if (info.Reason != DisconnectReason.ConnectionRejected || info.AdditionalData is not { AvailableBytes: > 1 } answer
            || answer.PeekByte() != Doorkeeper.AskAgain)
            return false;
        TryEvery(ReconnectDelay);
        answer.SkipBytes(1);
        var request = new NetDataWriter();
        request.Put(application);
        request.Put(answer.GetRemainingBytes());
        manager.Connect(new IPEndPoint(peer.Address, peer.Port), request);
        return true;
    }

    static StatusCode ReadCause(DisconnectInfo info) =>
        info.AdditionalData is { AvailableBytes: >= 1 } data
            ? (StatusCode)((int)StatusCode.TimeoutDisconnect + data.PeekByte()) switch
            {
                >= StatusCode.DisconnectByServerTimeout and <= StatusCode.DisconnectByServerDiskFull and var known => known,
                _ => StatusCode.DisconnectByServerReasonUnknown,
            }
            : StatusCode.DisconnectByServerReasonUnknown;

    void TryEvery(int milliseconds) =>
        (manager.ReconnectDelay, manager.MaxConnectAttempts) = (milliseconds, connectTimeout / milliseconds);

    void AskForTime(NetPeer peer)
    {
        Span<byte> question = stackalloc byte[8];
        BinaryPrimitives.WriteDoubleLittleEndian(question, ServerClock.LocalMilliseconds);
        peer.Send(question, DeliveryMethod.Unreliable);
        manager.TriggerUpdate();
    }

    void Report(params ReadOnlySpan<StatusCode> codes)
    {
        foreach (var code in codes)
            Received.Enqueue((null, false, code));
    }
}
