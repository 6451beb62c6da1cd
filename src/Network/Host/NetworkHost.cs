using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;
using System.Net;
using System.Net.Sockets;
using LiteNetLib;
using Pavuro.Model;

namespace Pavuro.Network;

/// <summary>
/// The server's end of all connections. Whoever takes a new one with <see cref="TryAccept"/> looks after it, or hands it on.
/// </summary>
public sealed class NetworkHost : IDisposable
{
    readonly HostOptions options;
    readonly NetManager manager;
    readonly ConcurrentQueue<HostConnection> accepted = new();
    readonly AutoResetEvent somebodyCame = new(false);
    readonly long startedAt;
    readonly Storeroom storeroom;

    /// <exception cref="SocketException">The server can't listen there, for example because the port is taken.</exception>
    public NetworkHost(HostOptions options)
    {
        this.options = options;
        startedAt = options.Clock.GetTimestamp();
        storeroom = new(options.MostKept);
        manager = LinkSettings.CreateManager(new Receiver(this), options.DisconnectTimeout);
        manager.PacketPoolSize = 20_000;
        // Whoever has something to say hurries: what is left to this are receipts and repetitions.
        manager.UpdateTime = 15;
        manager.IPv6Enabled = options.Address.AddressFamily == AddressFamily.InterNetworkV6;
        // An address of the one kind must not open the server to everybody by the other.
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

    /// <summary>The clock that all clients follow, in ms. It wraps around.</summary>
    public int ServerTimeInMilliSeconds => unchecked((int)(long)ServerTime);

    /// <summary>Whether so much waits for clients already that whoever wants so many bytes had better come later.</summary>
    public bool IsFullFor(int bytes) => storeroom.HasNoRoomFor(bytes);

    double ServerTime => options.Clock.GetElapsedTime(startedAt).TotalMilliseconds + options.ClockStart;

    public bool TryAccept([MaybeNullWhen(false)] out HostConnection connection) => accepted.TryDequeue(out connection);

    /// <summary>Writes an event once for several clients. The bytes are valid until the current thread writes the next message.</summary>
    public ReadOnlySpan<byte> Write<T>(T message) where T : IEvent => HostConnection.GetWriter(options).Event(message);

    /// <summary>Waits until there may be somebody to accept.</summary>
    public void AwaitConnection(int milliseconds) => somebodyCame.WaitOne(milliseconds);

    /// <summary>Sends at once what connections have flushed, and not only some ms later.</summary>
    public void Hurry() => manager.TriggerUpdate();

    public void Dispose() => manager.Stop(sendDisconnectMessages: true);

    /// <summary>Called by the connection's own threads.</summary>
    sealed class Receiver(NetworkHost host) : INetEventListener
    {
        readonly Doorkeeper door = new(host.options, () => host.manager.ConnectedPeersCount);

        public void OnConnectionRequest(ConnectionRequest request)
        {
            if (door.Admit(request) is not { } newcomer || request.Accept() is not { Tag: null } peer)
                return;
            var connection = new HostConnection(peer, newcomer, host.options, host.storeroom);
            (peer.Tag, newcomer.Peer) = (connection, peer);
            host.accepted.Enqueue(connection);
            host.somebodyCame.Set();
        }

        public void OnPeerConnected(NetPeer peer)
        {
        }

        public void OnPeerDisconnected(NetPeer peer, DisconnectInfo disconnectInfo) => (peer.Tag as HostConnection)?.MarkGone();

        public void OnNetworkReceive(NetPeer peer, NetPacketReader reader, byte channelNumber, DeliveryMethod deliveryMethod)
        {
            if (peer.Tag is not HostConnection connection || !connection.Admits(reader.AvailableBytes, deliveryMethod))
            {
                reader.Recycle();
            }
            else if (deliveryMethod == DeliveryMethod.Unreliable)
            {
                TellTime(peer, reader);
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
            // What can't be sent is sent again, until the client counts as gone.
        }

        public void OnNetworkLatencyUpdate(NetPeer peer, int latency)
        {
        }

        void TellTime(NetPeer peer, NetPacketReader question)
        {
            if (question.AvailableBytes != 8)
                return;
            Span<byte> answer = stackalloc byte[16];
            question.RawData.AsSpan(question.Position, 8).CopyTo(answer);
            BinaryPrimitives.WriteDoubleLittleEndian(answer[8..], host.ServerTime);
            peer.Send(answer, DeliveryMethod.Unreliable);
            host.manager.TriggerUpdate();
        }
    }
}
