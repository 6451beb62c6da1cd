using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using LiteNetLib;

namespace Pavuro.Network;

/// <summary>
/// The server's end of all connections. One thread calls <see cref="Receive"/>, lets the server do its work and calls
/// <see cref="Send"/>; in between nothing leaves, so the server can put things on disk before it says that they are there.
/// </summary>
public sealed class NetworkHost : IDisposable
{
    readonly HostOptions options;
    readonly IHostListener listener;
    readonly NetManager manager;
    readonly ConcurrentQueue<(HostConnection Connection, NetPacketReader? Package, Change Change)> received = new();
    readonly List<HostConnection> connections = [];
    readonly double startedAt = ServerClock.LocalMilliseconds;
    Inbox inbox;

    enum Change : byte
    {
        None,
        Connected,
        Disconnected,
        SentTooMuch,
    }

    public NetworkHost(HostOptions options, IHostListener listener)
    {
        this.options = options;
        this.listener = listener;
        manager = LinkSettings.CreateManager(new Receiver(this), options.DisconnectTimeout);
        // The largest message that a client may send is about a megabyte.
        manager.MaxFragmentsCount = 1000;
        manager.PacketPoolSize = 20_000;
        manager.IPv6Enabled = options.Address.AddressFamily == AddressFamily.InterNetworkV6;
        // An address of the one kind must not open the server to everybody by the other.
        bool started = options.Address.AddressFamily == AddressFamily.InterNetworkV6
            ? manager.Start(options.Address.Equals(IPAddress.IPv6Any) ? IPAddress.Any : IPAddress.Loopback, options.Address, options.Port)
            : manager.Start(options.Address, IPAddress.IPv6None, options.Port);
        if (!started)
            throw new SocketException((int)SocketError.AddressAlreadyInUse);
    }

    public int Port => manager.LocalPort;

    /// <summary>The clock that all clients follow, in ms. It wraps around.</summary>
    public int ServerTimeInMilliSeconds => unchecked((int)(long)ServerTime);

    /// <summary>Writes messages that go to many; belongs to the servicing thread.</summary>
    public MessageWriter Writer { get; } = new();

    double ServerTime => ServerClock.LocalMilliseconds - startedAt + options.ClockStart;

    /// <summary>Calls the listener with everything that has arrived.</summary>
    public void Receive()
    {
        int packages = received.Count;
        while (packages-- > 0 && received.TryDequeue(out var next))
        {
            switch (next.Change)
            {
                case Change.Connected:
                    connections.Add(next.Connection);
                    listener.OnConnected(next.Connection);
                    break;
                case Change.Disconnected:
                    next.Connection.MarkClosed();
                    connections.Remove(next.Connection);
                    listener.OnDisconnected(next.Connection);
                    break;
                case Change.SentTooMuch:
                    next.Connection.Disconnect(DisconnectCause.Logic);
                    break;
                default:
                    inbox.Open(next.Package!);
                    ReadPackage(next.Connection);
                    inbox.Close();
                    break;
            }
        }
    }

    /// <summary>Sends everything that is queued.</summary>
    public void Send()
    {
        foreach (var connection in connections)
            connection.Flush();
        manager.TriggerUpdate();
    }

    public void Dispose() => manager.Stop(sendDisconnectMessages: true);

    // Whoever sends what our client never would has no claim to be heard further.
    void ReadPackage(HostConnection connection)
    {
        try
        {
            while (!connection.IsClosed && inbox.TryNext(out var message))
            {
                if (!connection.AdmitsMessage())
                {
                    connection.Disconnect(DisconnectCause.Logic);
                    return;
                }
                if (message.Length > options.LargestMessage || message[0] != (byte)MessageKind.Operation)
                    throw new MalformedMessageException("Not an operation");
                listener.OnOperation(connection, message[1], new MessageBody(message[2..]));
            }
        }
        catch (MalformedMessageException)
        {
            connection.Disconnect(DisconnectCause.Logic);
        }
    }

    /// <summary>Called by the connection's own threads.</summary>
    sealed class Receiver(NetworkHost host) : INetEventListener
    {
        public void OnConnectionRequest(ConnectionRequest request)
        {
            if (!request.Data.TryGetString(out string name) || name != host.options.ApplicationName)
                request.RejectForce([(byte)DisconnectCause.Logic]);
            else if (host.manager.ConnectedPeersCount >= host.options.MaxConnections)
                request.RejectForce([(byte)DisconnectCause.UserLimit]);
            else
                request.Accept();
        }

        public void OnPeerConnected(NetPeer peer)
        {
            var connection = new HostConnection(peer, host.Writer, host.options,
                (from, package) => host.received.Enqueue((from, package, Change.None)));
            peer.Tag = connection;
            host.received.Enqueue((connection, null, Change.Connected));
        }

        public void OnPeerDisconnected(NetPeer peer, DisconnectInfo disconnectInfo)
        {
            if (peer.Tag is HostConnection connection)
                host.received.Enqueue((connection, null, Change.Disconnected));
        }

        public void OnNetworkReceive(NetPeer peer, NetPacketReader reader, byte channelNumber, DeliveryMethod deliveryMethod)
        {
            if (peer.Tag is not HostConnection { SentTooMuch: false } connection)
            {
                reader.Recycle();
            }
            else if (!connection.AdmitsPackage(reader.AvailableBytes))
            {
                reader.Recycle();
                // What may be lost is simply lost; a gap in the rest ends the connection.
                connection.SentTooMuch = deliveryMethod == DeliveryMethod.ReliableOrdered;
                if (connection.SentTooMuch)
                    host.received.Enqueue((connection, null, Change.SentTooMuch));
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
