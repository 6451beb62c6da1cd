/*
 * Connects a host and a peer inside one process and counts how many events get through. Road sets
 * up the connection once in its constructor, and each run calls Carry, which sends events from the
 * host's side until OnEvent has counted them all. Nothing moves unless Turn is called, as it
 * drives both ends from this thread.
 */
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Bench;

/// <summary>The throughput of one connection, from the server's thread to the client's listener.</summary>
public sealed class NetworkBenchmark : IBenchmark
{
    public IEnumerable<BenchmarkCase> Cases =>
    [
        BenchmarkCase.PerSecond("net.events_per_s", "events/s", () =>
        {
            const int Events = 200_000;
            var road = new Road();
            return (Events, () => road.Carry(Events));
        }),
    ];

    sealed class Road : IPeerListener
    {
        // The most frequent message of moving players.
        static readonly WorldObjectUpdated pose = new(1234, 567_890, default, TransformPackageType.Interpolate, new(1, 2, 3));

        readonly NetworkHost host;
        readonly NetworkPeer peer;
        HostConnection? client;
        int received;

        public Road()
        {
            host = new NetworkHost(new HostOptions { ApplicationName = "Bench" });
            peer = new NetworkPeer(this);
            peer.Connect($"127.0.0.1:{host.Port}", "Bench");
            // Both ends must be ready, because Carry uses the accepted connection without checking
            // it.
            while (!peer.IsConnected || client == null)
                Turn();
        }

        public void Carry(int events)
        {
            received = 0;
            // Sends 5,000 events per turn, so 200,000 take 40 turns, and then keeps turning until
            // the last has arrived. Since only the received count ends the loop, delivery has to
            // be reliable.
            for (int sent = 0; received < events; Turn())
                for (int end = Math.Min(events, sent + 5000); sent < end; sent++)
                    client!.Send(pose, Delivery.Reliable);
        }

        public void DebugReturn(DebugLevel level, string message)
        {
        }

        public void OnOperationResponse(byte operationCode, short returnCode, MessageBody parameters)
        {
        }

        public void OnStatusChanged(StatusCode statusCode)
        {
        }

        /// <summary>
        /// Reading the whole message is part of the measured cost.
        /// </summary>
        public void OnEvent(byte code, MessageBody parameters) =>
            received += parameters.Read<WorldObjectUpdated>().Object == pose.Object ? 1 : 0;

        void Turn()
        {
            if (client == null)
                host.TryAccept(out client);
            client?.Flush();
            host.Hurry();
            peer.Service();
        }
    }
}
