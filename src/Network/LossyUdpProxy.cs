using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Pavuro.Network;

/// <summary>Simulates poor networks: forwards packets between one client and a server with delay, packet loss and reordering.</summary>
public sealed class LossyUdpProxy : IDisposable
{
    /// <summary>In bytes. Smaller packets can be acknowledgments, which aren't sent again but may have the same content.</summary>
    const int MinDataSize = 500;

    readonly Socket clientSide = CreateSocket();
    readonly IPEndPoint server;
    readonly Random random = new(1);
    readonly int shortest;
    readonly int longest;

    /// <summary>When the proxy dropped a packet from the server, by the hash of its content.</summary>
    readonly Dictionary<int, double> dropped = [];

    Socket serverSide = CreateSocket();
    EndPoint? client;
    long interruptionEnd;

    /// <param name="loss"><see cref="Loss"/></param>
    /// <param name="shortest">In milliseconds, as <paramref name="longest"/>.</param>
    public LossyUdpProxy(int serverPort, double loss, int shortest, int longest)
    {
        server = new IPEndPoint(IPAddress.Loopback, serverPort);
        (Loss, this.shortest, this.longest) = (loss, shortest, longest);
        Task.Run(() => Forward(clientSide));
        Task.Run(() => Forward(serverSide));
    }

    public string Address => clientSide.LocalEndPoint!.ToString()!;

    /// <summary>The fraction of lost packets.</summary>
    public double Loss { get; set; }

    /// <summary>Whether all packets are lost at the moment.</summary>
    public bool IsInterrupted => Environment.TickCount64 < interruptionEnd;

    /// <summary>In bytes. Larger packets never reach the client, as if it stayed connected but read nothing.</summary>
    public int MaxPacketSize { get; set; } = int.MaxValue;

    /// <summary>In bytes per second and direction. Packets wait for their turn, as in the large buffers of home routers.</summary>
    public int Bandwidth { get; set; } = int.MaxValue;

    /// <summary>In ms: how long the last packet to the client had to wait for its turn.</summary>
    public int QueueTime { get; private set; }

    /// <summary>The number of bytes that the server has sent.</summary>
    public int BytesFromServer { get; private set; }

    /// <summary>In ms: how long the server waited before it sent each lost packet again. Small packets don't count.</summary>
    public ConcurrentQueue<double> ResendDelays { get; } = new();

    /// <summary>For a while, all packets are lost.</summary>
    public void Interrupt(int milliseconds) => interruptionEnd = Environment.TickCount64 + milliseconds;

    /// <summary>From now on, the server sees the client at another address, as after a change of networks.</summary>
    public void ChangeAddress()
    {
        var (former, next) = (serverSide, CreateSocket());
        Task.Run(() => Forward(next));
        serverSide = next;
        former.Dispose();
    }

    public void Dispose()
    {
        clientSide.Dispose();
        serverSide.Dispose();
    }

    static Socket CreateSocket()
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp) { ReceiveBufferSize = 1 << 20 };
        socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        return socket;
    }

    async Task Forward(Socket from)
    {
        byte[] buffer = new byte[65536];
        double sentUntil = 0;
        try
        {
            while (true)
            {
                var received = await from.ReceiveFromAsync(buffer, SocketFlags.None, new IPEndPoint(IPAddress.Any, 0));
                if (from == clientSide)
                    client = received.RemoteEndPoint;
                else
                    BytesFromServer += received.ReceivedBytes;
                if (from != clientSide && received.ReceivedBytes > MaxPacketSize)
                    continue;
                byte[] packet = buffer[..received.ReceivedBytes];
                int delay;
                lock (random)
                {
                    bool isLost = IsInterrupted || random.NextDouble() < Loss;
                    if (from != clientSide && packet.Length >= MinDataSize)
                        MeasureResendDelay(packet, isLost);
                    if (isLost)
                        continue;
                    delay = random.Next(shortest, longest);
                }
                double now = ServerClock.LocalMilliseconds;
                sentUntil = Math.Max(sentUntil, now) + packet.Length * 1000.0 / Bandwidth;
                delay += (int)(sentUntil - now);
                if (from != clientSide)
                    QueueTime = (int)(sentUntil - now);
                _ = Task.Delay(delay).ContinueWith(_ => from == clientSide
                    ? serverSide.SendTo(packet, server)
                    : clientSide.SendTo(packet, client!), TaskScheduler.Default);
            }
        }
        catch (Exception exception) when (exception is ObjectDisposedException or SocketException)
        {
            // The proxy was disposed.
        }
    }

    void MeasureResendDelay(byte[] packet, bool isLost)
    {
        var hash = new HashCode();
        hash.AddBytes(packet);
        int content = hash.ToHashCode();
        double now = ServerClock.LocalMilliseconds;
        if (dropped.Remove(content, out double droppedAt))
            ResendDelays.Enqueue(now - droppedAt);
        if (isLost)
            dropped.Add(content, now);
    }
}
