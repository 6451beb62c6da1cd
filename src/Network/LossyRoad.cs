using System.Net;
using System.Net.Sockets;

namespace Pavuro.Network;

/// <summary>
/// For trying out poor networks: carries packages between one client and a server, late, out of order and not all of them.
/// </summary>
public sealed class LossyRoad : IDisposable
{
    readonly Socket clientSide = Bound();
    readonly Socket serverSide = Bound();
    readonly IPEndPoint server;
    readonly Random random = new(1);
    readonly double loss;
    readonly int shortest;
    readonly int longest;
    EndPoint? client;

    /// <param name="loss">The share of them that never arrives.</param>
    /// <param name="shortest">Milliseconds, as <paramref name="longest"/>.</param>
    public LossyRoad(int serverPort, double loss, int shortest, int longest)
    {
        server = new IPEndPoint(IPAddress.Loopback, serverPort);
        (this.loss, this.shortest, this.longest) = (loss, shortest, longest);
        Task.Run(() => Carry(clientSide, serverSide, () => server));
        Task.Run(() => Carry(serverSide, clientSide, () => client!));
    }

    public string Address => clientSide.LocalEndPoint!.ToString()!;

    /// <summary>In bytes. What is larger never comes to the client, who lives on and has read nothing.</summary>
    public int Largest { get; set; } = int.MaxValue;

    public void Dispose()
    {
        clientSide.Dispose();
        serverSide.Dispose();
    }

    static Socket Bound()
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp) { ReceiveBufferSize = 1 << 20 };
        socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        return socket;
    }

    async Task Carry(Socket from, Socket to, Func<EndPoint> target)
    {
        byte[] buffer = new byte[65536];
        try
        {
            while (true)
            {
                var received = await from.ReceiveFromAsync(buffer, SocketFlags.None, new IPEndPoint(IPAddress.Any, 0));
                if (from == clientSide)
                    client = received.RemoteEndPoint;
                if (from == serverSide && received.ReceivedBytes > Largest)
                    continue;
                byte[] package = buffer[..received.ReceivedBytes];
                int delay;
                lock (random)
                {
                    if (random.NextDouble() < loss)
                        continue;
                    delay = random.Next(shortest, longest);
                }
                _ = Task.Delay(delay).ContinueWith(_ => to.SendTo(package, target()), TaskScheduler.Default);
            }
        }
        catch (Exception exception) when (exception is ObjectDisposedException or SocketException)
        {
            // The road is closed.
        }
    }
}
