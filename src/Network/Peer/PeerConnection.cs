using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using LiteNetLib;
using LiteNetLib.Utils;

namespace Pavuro.Network;

/// <summary>
/// One attempt to connect and the resulting connection. Its own threads send acknowledgments and keep-alives and synchronize the clock,
/// even while the game's thread is busy. Received packets wait in <see cref="Received"/>.
/// </summary>
sealed class PeerConnection : INetEventListener
{
    /// <summary>Number of consecutive clock requests at the start.</summary>
    const int InitialClockRequests = 4;

    /// <summary>
    /// Milliseconds between attempts to connect. A nearby server's first response can arrive before the library expects one, and is then
    /// lost. So the second attempt follows soon.
    /// </summary>
    const int FirstDelay = 50, ReconnectDelay = 250;

    /// <summary>
    /// A lost packet and its acknowledgment take a little more than three round trips, because it is only sent again after two. The limit
    /// is in ms: the player is waiting for the game to close.
    /// </summary>
    const int RoundTripsWithLoss = 4, MaxLeaveTime = 3000;

    readonly NetManager manager;
    readonly int connectTimeout;
    readonly Lock sending = new();
    readonly DeliveryMonitor deliveries = new();
    readonly PacketSequencer sequencer;
    SendBuffer? reliable;
    SendBuffer? sequenced;
    int clockResponses;
    string application = "";
    volatile uint packetsArrived;
    volatile bool closed;

    public PeerConnection(int connectTimeout, int disconnectTimeout)
    {
        manager = TransportSettings.CreateManager(this, disconnectTimeout);
        this.connectTimeout = connectTimeout;
        TryEvery(FirstDelay);
        manager.UnsyncedDeliveryEvent = true;
        sequencer = new((package, isReliable) => Received.Enqueue((package, isReliable, default)));
    }

    /// <summary>Packets and status changes, in order.</summary>
    public ConcurrentQueue<(NetPacketReader? Package, bool IsReliable, StatusCode Status)> Received { get; } = new();

    public ServerClock Clock { get; } = new();

    /// <summary>In ms: after this time without any packet from the server, the connection counts as lost.</summary>
    public int Timeout
    {
        set => manager.DisconnectTimeout = value;
    }

    /// <inheritdoc cref="NetworkPeer.IdleMilliseconds"/>
    public int IdleMilliseconds => (int)(manager.FirstPeer?.TimeSinceLastPacket ?? 0);

    public bool IsConnected => reliable != null && !closed;

    public void Start(string host, int port, string applicationName)
    {
        application = applicationName;
        Task.Run(async () =>
        {
            try
            {
                var address = SelectAddress(await Dns.GetHostAddressesAsync(host));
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

    /// <summary>
    /// Selects one of a server's addresses. Prefers IPv4, because many routers only forward that, unless this machine's network has only
    /// IPv6.
    /// </summary>
    internal static IPAddress SelectAddress(IPAddress[] addresses)
    {
        IPAddress[] ordered = [.. addresses.OrderBy(address => address.AddressFamily == AddressFamily.InterNetworkV6)];
        return Array.Find(ordered, HasRoute) ?? ordered[0];

        static bool HasRoute(IPAddress address)
        {
            try
            {
                // Sends nothing.
                using var socket = new Socket(address.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
                socket.Connect(address, port: 1);
                return true;
            }
            catch (SocketException)
            {
                return false;
            }
        }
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

    /// <summary>Waits until the server has received all reliable messages, up to a timeout in ms. Slow connections get more time.</summary>
    public void AwaitArrival(int timeout)
    {
        timeout = Math.Max(timeout, Math.Min(RoundTripsWithLoss * Clock.RoundTripTime, MaxLeaveTime));
        for (long start = Environment.TickCount64; IsConnected && packetsArrived != reliable!.PackagesSent; Thread.Sleep(1))
            if (Environment.TickCount64 - start > timeout)
                return;
    }

    /// <summary>Disconnects. Returns false if already closed. Doesn't wait until sent messages arrive.</summary>
    public bool Close()
    {
        lock (sending)
        {
            if (closed)
                return false;
            closed = true;
        }
        // Runs in the background, because closing can take a second.
        Task.Run(NotifyServer);
        return true;
    }

    /// <summary>
    /// Repeats the disconnect message until the server has received it, up to a timeout. Otherwise other players would see the player
    /// standing still.
    /// </summary>
    async Task NotifyServer()
    {
        const int Timeout = 1000;
        manager.DisconnectAll();
        for (long start = Environment.TickCount64; manager.GetPeersCount(ConnectionState.ShutdownRequested) > 0
            && Environment.TickCount64 - start < Timeout;)
            await Task.Delay(10);
        manager.Stop(sendDisconnectMessages: true);
    }

    void INetEventListener.OnPeerConnected(NetPeer peer) => RequestTime(peer);

    void INetEventListener.OnNetworkReceive(NetPeer peer, NetPacketReader reader, byte channel, DeliveryMethod method)
    {
        // The server continues to send until it has received the disconnect message.
        if (closed)
        {
            reader.Recycle();
            return;
        }
        if (method != DeliveryMethod.Unreliable)
        {
            sequencer.Add(reader, method);
            return;
        }
        double now = ServerClock.LocalMilliseconds;
        if (reader.AvailableBytes == 16)
        {
            var bytes = reader.RawData.AsSpan(reader.Position, 16);
            Clock.Learn(BinaryPrimitives.ReadDoubleLittleEndian(bytes), BinaryPrimitives.ReadDoubleLittleEndian(bytes[8..]), now);
            if (++clockResponses < InitialClockRequests)
                RequestTime(peer);
            if (reliable == null)
            {
                lock (sending)
                {
                    var first = new SendBuffer(peer) { Receipt = this };
                    sequenced = new SendBuffer(peer, first);
                    reliable = first;
                }
                Report(StatusCode.Connect);
            }
        }
        reader.Recycle();
    }

    // Called after every ping, so once per second.
    void INetEventListener.OnNetworkLatencyUpdate(NetPeer peer, int latency)
    {
        RequestTime(peer);
        if (deliveries.IsStuck(packetsArrived, isWaiting: reliable != null && packetsArrived != reliable.PackagesSent,
            manager.DisconnectTimeout))
            peer.Disconnect();
    }

    void INetEventListener.OnPeerDisconnected(NetPeer peer, DisconnectInfo info)
    {
        if (closed || TryAgainWithToken(peer, info))
            return;
        bool connected = reliable != null;
        closed = true;
        StatusCode cause = info.Reason switch
        {
            DisconnectReason.Timeout or DisconnectReason.DisconnectPeerCalled => StatusCode.TimeoutDisconnect,
            DisconnectReason.RemoteConnectionClose => ReadCause(info),
            DisconnectReason.ConnectionRejected when ReadCause(info) == StatusCode.DisconnectByServerUserLimit =>
                StatusCode.DisconnectByServerUserLimit,
            DisconnectReason.ConnectionRejected or DisconnectReason.InvalidProtocol => StatusCode.SecurityExceptionOnConnect,
            _ => connected ? StatusCode.ExceptionOnReceive : StatusCode.ExceptionOnConnect,
        };
        Report(cause, StatusCode.Disconnect);
        Task.Run(() => manager.Stop());
    }

    // Only called by one thread.
    void INetEventListener.OnMessageDelivered(NetPeer peer, object userData) => packetsArrived++;

    void INetEventListener.OnNetworkError(IPEndPoint endPoint, SocketError socketError)
    {
        // A lost connection is reported separately, and the library retries after single errors.
    }

    void INetEventListener.OnNetworkReceiveUnconnected(IPEndPoint endPoint, NetPacketReader reader, UnconnectedMessageType type) =>
        reader.Recycle();

    void INetEventListener.OnConnectionRequest(ConnectionRequest request) => request.RejectForce();

    // The server rejects the first request with a token. Sending it back proves that this client's address is real.
    bool TryAgainWithToken(NetPeer peer, DisconnectInfo info)
    {
        if (info.Reason != DisconnectReason.ConnectionRejected || info.AdditionalData is not { AvailableBytes: > 1 } response
            || response.PeekByte() != AdmissionControl.AskAgain)
            return false;
        TryEvery(ReconnectDelay);
        response.SkipBytes(1);
        var request = new NetDataWriter();
        request.Put(application);
        request.Put(response.GetRemainingBytes());
        manager.Connect(new IPEndPoint(peer.Address, peer.Port), request);
        return true;
    }

    static StatusCode ReadCause(DisconnectInfo info) =>
        info.AdditionalData is { AvailableBytes: >= 1 } data
            ? (StatusCode)((int)StatusCode.TimeoutDisconnect + data.PeekByte()) switch
            {
                >= StatusCode.DisconnectByServerTimeout and <= StatusCode.DisconnectByServerStopped and var known => known,
                _ => StatusCode.DisconnectByServerReasonUnknown,
            }
            : StatusCode.DisconnectByServerReasonUnknown;

    void TryEvery(int milliseconds) =>
        (manager.ReconnectDelay, manager.MaxConnectAttempts) = (milliseconds, connectTimeout / milliseconds);

    void RequestTime(NetPeer peer)
    {
        Span<byte> request = stackalloc byte[8];
        BinaryPrimitives.WriteDoubleLittleEndian(request, ServerClock.LocalMilliseconds);
        peer.Send(request, DeliveryMethod.Unreliable);
        manager.TriggerUpdate();
    }

    void Report(params ReadOnlySpan<StatusCode> codes)
    {
        foreach (var code in codes)
            Received.Enqueue((null, false, code));
    }
}
