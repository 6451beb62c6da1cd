using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;
using System.Net;
using System.Net.Sockets;
using LiteNetLib;
using Pavuro.Model;

namespace Pavuro.Network;

/// <summary>
/// The server's side of all connections. The caller of <see cref="TryAccept"/> manages the new connection, or passes it on.
/// </summary>
public sealed class NetworkHost : IDisposable
{
    readonly HostOptions options;
    readonly NetManager manager;
    readonly ConcurrentQueue<HostConnection> accepted = new();
    readonly AutoResetEvent connectionAccepted = new(false);
    readonly long startedAt;
    readonly BufferBudget budget;

    /// <exception cref="SocketException">The server can't listen there, for example because the port is taken.</exception>
    public NetworkHost(HostOptions options)
    {
        this.options = options;
        startedAt = options.Clock.GetTimestamp();
        budget = new(options.MaxBufferedBytes);
        manager = TransportSettings.CreateManager(new Receiver(this), options.DisconnectTimeout, new AddressClaimLimit());
        manager.PacketPoolSize = 20_000;
        manager.UnsyncedDeliveryEvent = true;
        // In ms. Messages are sent without waiting for this; it only delays acknowledgments and retransmissions.
        manager.UpdateTime = 15;
        // In ms. The library resends lost packets after about twice the round-trip time, which it only measures with pings. A lost ping
        // counts as a round trip of this length. Slow clients get more time (see HostConnection).
        manager.PingInterval = 500;
        // Mobile connections and virtual private networks can get another address at any time.
        manager.AllowPeerAddressChange = true;
        manager.IPv6Enabled = options.Address.AddressFamily == AddressFamily.InterNetworkV6;
        // If the address belongs to one IP version, the server must not be reachable by everybody through the other.
        bool started = options.Address.AddressFamily == AddressFamily.InterNetworkV6
            ? manager.Start(options.Address.Equals(IPAddress.IPv6Any) ? IPAddress.Any : IPAddress.Loopback, options.Address, options.Port)
            : manager.Start(options.Address, IPAddress.IPv6None, options.Port);
        if (started)
            return;
        // The library doesn't report the reason, but a socket of our own throws it.
        using (var socket = new Socket(options.Address.AddressFamily, SocketType.Dgram, ProtocolType.Udp))
            socket.Bind(new IPEndPoint(options.Address, options.Port));
        throw new SocketException((int)SocketError.AddressAlreadyInUse);
    }

    public int Port => manager.LocalPort;

    /// <summary>The clock that all clients follow, in ms. Wraps around.</summary>
    public int ServerTimeInMilliSeconds => unchecked((int)(long)ServerTime);

    /// <summary>Whether there is too little memory to queue the given number of bytes now, so the client should wait.</summary>
    public bool IsFullFor(int bytes) => budget.HasNoRoomFor(bytes);

    double ServerTime => options.Clock.GetElapsedTime(startedAt).TotalMilliseconds + options.ClockStart;

    public bool TryAccept([MaybeNullWhen(false)] out HostConnection connection) => accepted.TryDequeue(out connection);

    /// <summary>Encodes an event once for several clients. The bytes are valid until the current thread writes the next message.</summary>
    public ReadOnlySpan<byte> Write<T>(T message) where T : IEvent => HostConnection.GetWriter(options).Event(message);

    /// <summary>Waits until there may be a connection to accept.</summary>
    public void AwaitConnection(int milliseconds) => connectionAccepted.WaitOne(milliseconds);

    /// <summary>Immediately sends everything that connections have flushed, instead of some ms later.</summary>
    public void Hurry() => manager.TriggerUpdate();

    public void Dispose()
    {
        manager.DisconnectAll([(byte)DisconnectCause.ServerStopped], 0, 1);
        manager.Stop(sendDisconnectMessages: true);
    }

    /// <summary>Called by the connection's own threads.</summary>
    sealed class Receiver(NetworkHost host) : INetEventListener
    {
        readonly AdmissionControl admission = new(host.options, () => host.manager.ConnectedPeersCount);

        public void OnConnectionRequest(ConnectionRequest request)
        {
            if (admission.Admit(request) is not { } pendingClient || request.Accept() is not { Tag: null } peer)
                return;
            var connection = new HostConnection(peer, pendingClient, host.options, host.budget);
            (peer.Tag, pendingClient.Peer) = (connection, peer);
            host.accepted.Enqueue(connection);
            host.connectionAccepted.Set();
        }

        public void OnPeerConnected(NetPeer peer)
        {
        }

        public void OnPeerDisconnected(NetPeer peer, DisconnectInfo disconnectInfo) => (peer.Tag as HostConnection)?.MarkGone(
            hasFailed: disconnectInfo.Reason is not (DisconnectReason.RemoteConnectionClose or DisconnectReason.DisconnectPeerCalled));

        public void OnNetworkReceive(NetPeer peer, NetPacketReader reader, byte channelNumber, DeliveryMethod deliveryMethod)
        {
            if (peer.Tag is not HostConnection connection || !connection.Admits(reader.AvailableBytes, deliveryMethod))
            {
                reader.Recycle();
            }
            else if (deliveryMethod == DeliveryMethod.Unreliable)
            {
                SendTime(peer, reader);
                reader.Recycle();
            }
            else
            {
                connection.Arrivals.Add(reader, deliveryMethod);
            }
        }

        public void OnNetworkReceiveUnconnected(IPEndPoint remoteEndPoint, NetPacketReader reader, UnconnectedMessageType messageType) =>
            reader.Recycle();

        public void OnNetworkError(IPEndPoint endPoint, SocketError socketError)
        {
            // Failed packets are sent again until the connection times out.
        }

        public void OnNetworkLatencyUpdate(NetPeer peer, int latency)
        {
        }

        public void OnMessageDelivered(NetPeer peer, object userData) => (userData as SendWindow.Packet)?.Arrive();

        void SendTime(NetPeer peer, NetPacketReader request)
        {
            if (request.AvailableBytes != 8)
                return;
            Span<byte> response = stackalloc byte[16];
            request.RawData.AsSpan(request.Position, 8).CopyTo(response);
            BinaryPrimitives.WriteDoubleLittleEndian(response[8..], host.ServerTime);
            peer.Send(response, DeliveryMethod.Unreliable);
            host.manager.TriggerUpdate();
        }
    }
}
