using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using LiteNetLib;
using LiteNetLib.Utils;

namespace Pavuro.Network.Tests;

public class ConnectionTest
{
    [Fact]
    public void Operations_are_answered_in_order()
    {
        using var host = new TestHost();
        using var client = TestClient.Connected(host.Address);
        byte[] large = new byte[700_000];
        large[^1] = 7;
        for (int i = 0; i < 100; i++)
            Assert.True(client.Peer.SendOperation(9, i == 50 ? new() { { 1, i }, { 2, large } } : new() { { 1, i } }));
        Assert.Empty(client.Responses);
        client.Until(() => client.Responses.Count == 100);
        Assert.Equal(Enumerable.Range(0, 100), client.Responses.Select(response => response.Parameters.Get<int>(1)));
        Assert.All(client.Responses, response => Assert.Equal((9, -9), (response.Code, response.ReturnCode)));
        Assert.Equal(large, client.Responses[50].Parameters[2]);
    }

    [Fact]
    public void Who_asks_for_a_lot_is_heard_on_when_he_has_read_it()
    {
        using var host = new TestHost { Weight = new byte[1_000_000] };
        using var client = TestClient.Connected(host.Address);
        for (int i = 0; i < 60; i++)
            client.Peer.SendOperation(1, new() { { 0, i } });
        client.Until(() => client.Responses.Count == 60);
        Assert.Equal(Enumerable.Range(0, 60), client.Responses.Select(response => response.Parameters.Get<int>(0)));
        Assert.InRange(host.MostAtOnce, 1, 6);
    }

    [Fact]
    public void Whoever_makes_much_work_lets_others_have_their_turn()
    {
        using var host = new TestHost { Work = 20 };
        using var client = TestClient.Connected(host.Address);
        for (int i = 0; i < 200; i++)
            client.Peer.SendOperation(1, new() { { 0, i } });
        client.Until(() => client.Responses.Count >= 20);
        Assert.InRange(host.MostAtOnce, 1, 5);

        // He leaves: the rest is heard at once, but not for ever.
        int before = host.OperationCount;
        client.Peer.Disconnect();
        client.Until(() => host.Connections.Count == 0);
        Assert.InRange(host.OperationCount - before, 6, 100);
    }

    [Fact]
    public void Who_reads_nothing_leaves_room_for_the_others()
    {
        using var host = new TestHost(options => options.MostKept = 4_000_000);
        // No more than 80 KB are ever under way to him.
        using var longRoad = new LossyRoad(host.Port, 0, 900, 901);
        using var far = TestClient.Connected(longRoad.Address);
        using var road = new LossyRoad(host.Port, 0, 0, 1);
        using var deaf = TestClient.Connected(road.Address);
        using var slow = TestClient.Connected(host.Address);
        road.Largest = 100;
        host.Do(connections =>
        {
            for (int i = 0; i < 6; i++)
                connections[i % 2].SendEvent(1, new() { { 1, new byte[900_000] } });
        });
        // He reads ever so little of what comes, but he does.
        deaf.Until(() =>
        {
            host.Do(connections => connections[^1].SendEvent(1, new() { { 1, new byte[10_000] } }));
            slow.Peer.Service();
            far.Peer.Service();
            Thread.Sleep(20);
            return deaf.Statuses.Count > 1;
        });
        Assert.Equal([StatusCode.Connect, StatusCode.DisconnectByServerTimeout, StatusCode.Disconnect], deaf.Statuses);
        Assert.Equal([StatusCode.Connect], slow.Statuses);
        Assert.Equal([StatusCode.Connect], far.Statuses);
    }

    [Fact]
    public void Events_stay_in_order_when_a_handler_services_the_peer()
    {
        using var host = new TestHost();
        using var client = TestClient.Connected(host.Address);
        client.Handler = data =>
        {
            if (data.Get<int>(1) % 10 == 0)
                client.Peer.Service();
        };
        host.Do(connections =>
        {
            for (int i = 0; i < 1000; i++)
                connections[0].SendEvent(5, new() { { 1, i } });
        });
        client.Until(() => client.Events.Count == 1000);
        Assert.Equal(Enumerable.Range(0, 1000), client.Events.Select(data => data.Parameters.Get<int>(1)));
    }

    [Fact]
    public void A_failure_tells_its_cause_and_then_the_disconnect()
    {
        using var host = new TestHost(options => options.MaxConnections = 1);
        using var first = TestClient.Connected(host.Address);

        using var surplus = new TestClient();
        surplus.Peer.Connect(host.Address, "Test");
        surplus.Until(() => surplus.Statuses.Count == 2);
        Assert.Equal([StatusCode.DisconnectByServerUserLimit, StatusCode.Disconnect], surplus.Statuses);

        using var stranger = new TestClient();
        stranger.Peer.Connect(host.Address, "Other");
        stranger.Until(() => stranger.Statuses.Count == 2);
        Assert.Equal([StatusCode.SecurityExceptionOnConnect, StatusCode.Disconnect], stranger.Statuses);

        host.Do(connections => connections[0].Disconnect(DisconnectCause.Logic));
        first.Until(() => first.Statuses.Count == 3);
        Assert.Equal([StatusCode.Connect, StatusCode.DisconnectByServerLogic, StatusCode.Disconnect], first.Statuses);
        Assert.False(first.Peer.SendOperation(1, null));

        // The next address may be tried from inside the callback, on the same peer.
        using var nobody = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        using var retrying = new Retrying(host.Address);
        retrying.Peer.Connect($"ws://127.0.0.1:{((IPEndPoint)nobody.Client.LocalEndPoint!).Port}", "Test");
        TestClient.Until(retrying.Peer, () => retrying.Peer.IsConnected);
        Assert.Equal([StatusCode.ExceptionOnConnect, StatusCode.Disconnect], retrying.Statuses);
    }

    [Fact]
    public void Leaving_is_told_to_both_ends()
    {
        using var host = new TestHost();
        using var client = TestClient.Connected(host.Address);
        client.Peer.SendOperation(1, null, Delivery.Sequenced);
        client.Peer.Disconnect();
        client.Peer.Service();
        Assert.Equal([StatusCode.Connect, StatusCode.Disconnect], client.Statuses);
        client.Until(() => host.Connections.Count == 0);
    }

    [Fact]
    public void What_was_said_before_leaving_arrives()
    {
        using var host = new TestHost();
        using var road = new LossyRoad(host.Port, 0.1, 10, 60);
        using var client = TestClient.Connected(road.Address);
        for (int i = 0; i < 30; i++)
        {
            client.Peer.SendOperation(1, new() { { 1, i } });
            client.Peer.SendOutgoingCommands();
        }
        client.Peer.PatienceOnLeaving = TestClient.Patience;
        client.Peer.Disconnect();
        client.Until(() => host.OperationCount == 30);
    }

    [Fact]
    public void A_game_that_stands_still_keeps_its_connection()
    {
        // A busy machine may well give nobody a turn for a second or two.
        using var host = new TestHost(options => options.DisconnectTimeout = 5000);
        using var client = TestClient.Connected(host.Address);
        for (int i = 0; i < 12; i++)
        {
            host.Do(connections => connections[0].SendEvent(1, new() { { 1, new byte[500_000] } }));
            Thread.Sleep(500);
        }
        Assert.Single(host.Connections);
        client.Peer.Service();
        client.Until(() => client.Events.Count == 12);
        Assert.Equal([StatusCode.Connect], client.Statuses);
    }

    [Fact]
    public void A_bad_road_loses_nothing_and_reorders_nothing()
    {
        using var host = new TestHost();
        using var road = new LossyRoad(host.Port, 0.05, 20, 200);
        using var client = TestClient.Connected(road.Address);
        host.Do(connections =>
        {
            for (int i = 0; i < 3000; i++)
                connections[0].SendEvent(5, new() { { 1, i }, { 2, new byte[i % 100 == 0 ? 5000 : 20] } });
        });
        int sent = 0;
        client.Until(() =>
        {
            int number = sent++;
            host.Do(connections => connections[0].SendEvent(2, new() { { 1, number } }, Delivery.Sequenced));
            Thread.Sleep(20);
            return Numbers(5).Count() == 3000 && Numbers(2).Count() >= 10;
        });
        Assert.Equal(Enumerable.Range(0, 3000), Numbers(5));
        Assert.Equal(Numbers(2).Order(), Numbers(2));

        IEnumerable<int> Numbers(byte code) => client.Events.Where(data => data.Code == code).Select(data => data.Parameters.Get<int>(1));
    }

    // In large crowds, the poses of one tick fill several packets, some of them more than others.
    [Fact]
    public void UnreliableEvents_SentTogether_AllArriveInOrder()
    {
        using var host = new TestHost();
        using var client = TestClient.Connected(host.Address);
        host.Do(connections =>
        {
            for (int number = 0; number < 300; number++)
                connections[0].SendEvent(2, new() { { 1, number }, { 2, new byte[number % 40] } }, Delivery.Sequenced);
        });
        client.Until(() => client.Events.Count > 0 && client.Events[^1].Parameters.Get<int>(1) == 299);
        Assert.Equal(Enumerable.Range(0, 300), client.Events.Select(data => data.Parameters.Get<int>(1)));
    }

    // A tunnel within a tunnel carries IPv4 packets of 1120 bytes, 28 of them for the headers.
    [Fact]
    public void LargeMessage_NestedTunnels_Arrives()
    {
        using var host = new TestHost();
        using var road = new LossyRoad(host.Port, 0, 0, 1) { Largest = 1092 };
        using var client = TestClient.Connected(road.Address);
        client.Peer.SendOperation(9, new() { { 1, new byte[50_000] } });
        client.Until(() => client.Responses.Count == 1);
        Assert.Equal(new byte[50_000], client.Responses[0].Parameters[1]);
    }

    [Fact]
    public void Nobody_hears_of_a_things_whereabouts_before_the_thing()
    {
        using var host = new TestHost();
        using var road = new LossyRoad(host.Port, 0.2, 1, 60);
        using var client = TestClient.Connected(road.Address);
        for (int i = 0; i < 60; i++)
        {
            int thing = i;
            host.Do(connections =>
            {
                connections[0].SendEvent(2, new() { { 1, thing - 1 } }, Delivery.Sequenced);
                connections[0].SendEvent(1, new() { { 1, thing } });
                connections[0].SendEvent(2, new() { { 1, thing }, { 2, new byte[thing % 10 == 0 ? 5000 : 1] } }, Delivery.Sequenced);
            });
            client.Peer.Service();
            Thread.Sleep(20);
        }
        client.Until(() => client.Events.Count(data => data.Code == 1) == 60);

        int known = -1;
        foreach (var data in client.Events)
        {
            int thing = data.Parameters.Get<int>(1);
            known = data.Code == 1 ? thing : known;
            Assert.InRange(thing, -1, known);
        }
        Assert.InRange(client.Events.Count, 70, 180);
    }

    [Fact]
    public void Both_ends_notice_when_nothing_comes_any_more()
    {
        using var host = new TestHost();
        var road = new LossyRoad(host.Port, 0, 1, 5);
        using var client = TestClient.Connected(road.Address);
        Thread.Sleep(1500);
        client.Until(() => client.Peer.Silence < 1000);
        road.Dispose();
        client.Until(() => client.Peer.Silence > 2000 && host.Connections[0].Silence > 2000);
        Assert.True(client.Peer.IsConnected);
    }

    [Fact]
    public void All_clients_see_one_clock_that_never_jumps()
    {
        using var host = new TestHost();
        using var road = new LossyRoad(host.Port, 0, 40, 60);
        using var near = TestClient.Connected(host.Address);
        using var far = TestClient.Connected(road.Address);
        Assert.InRange(near.Peer.ServerTimeInMilliSeconds, 900_000, 1_100_000);
        NetworkPeer[] peers = [near.Peer, far.Peer];
        var last = peers.Select(Look).ToArray();
        var watch = Stopwatch.StartNew();
        // Where the machine is busy, the first answers come late, and the clocks take a while to agree.
        while (watch.ElapsedMilliseconds < 2500 || Math.Abs(last[1].Time - last[0].Time) > 30)
        {
            Assert.True(watch.Elapsed.TotalSeconds < 60, "The clocks don't agree");
            Thread.Sleep(5);
            for (int i = 0; i < 2; i++)
            {
                var now = Look(peers[i]);
                // Faster or slower by a twentieth at most; what the machine does between two looks counts for neither.
                Assert.InRange(now.Time - last[i].Time, (now.Before - last[i].After) * 0.95 - 2, (now.After - last[i].Before) * 1.05 + 2);
                last[i] = now;
            }
        }

        static (double Before, int Time, double After) Look(NetworkPeer peer) =>
            (ServerClock.LocalMilliseconds, peer.ServerTimeInMilliSeconds, ServerClock.LocalMilliseconds);
    }

    [Fact]
    public void Who_sends_rubbish_or_floods_is_shown_out_and_the_others_notice_nothing()
    {
        using var host = new TestHost(options => options.MessagesPerSecond = 100);
        using var calm = new TestHost();
        using var quiet = TestClient.Connected(host.Address);
        using var undisturbed = TestClient.Connected(calm.Address);
        using var flooding = TestClient.Connected(host.Address);
        using var noise = new UdpClient();
        var random = new Random(3);
        var (waits, usual) = (new List<double>(), new List<double>());
        for (int i = 0; i < 100; i++)
        {
            for (int j = 0; j < 100; j++)
                flooding.Peer.SendOperation(2, new() { { 1, j } });
            flooding.Peer.Service();
            byte[] rubbish = new byte[random.Next(1, 1400)];
            random.NextBytes(rubbish);
            noise.Send(rubbish, new IPEndPoint(IPAddress.Loopback, host.Port));
            waits.Add(Ask(quiet));
            usual.Add(Ask(undisturbed));
        }
        // The middle, not the longest: that one may be the machine's, which may have much else to do.
        Assert.InRange(Middle(waits), 0, 100 + 5 * Middle(usual));
        flooding.Until(() => flooding.Statuses.Count == 3);
        Assert.Equal([StatusCode.Connect, StatusCode.DisconnectByServerLogic, StatusCode.Disconnect], flooding.Statuses);
        Assert.Equal([StatusCode.Connect], quiet.Statuses);

        static double Ask(TestClient client)
        {
            long asked = Stopwatch.GetTimestamp();
            int before = client.Responses.Count;
            client.Peer.SendOperation(1, null);
            client.Until(() => client.Responses.Count > before);
            return Stopwatch.GetElapsedTime(asked).TotalMilliseconds;
        }

        static double Middle(List<double> times) => times.Order().ElementAt(times.Count / 2);
    }

    [Fact]
    public void Crowds_that_say_nothing_keep_nobody_out()
    {
        // None of them goes by himself before the end.
        using var host = new TestHost(options => (options.MaxNewcomers, options.MaxNewcomersOfAddress, options.DisconnectTimeout) =
            (12, 5, 10 * TestClient.Patience)) { IsHospitable = false };
        var crowd = Enumerable.Range(0, 40).Select(i => new Silent(IPAddress.Parse($"127.0.0.{2 + i % 4}"), host.Port)).ToArray();
        SpinWait.SpinUntil(() => crowd.Count(silent => silent.IsConnected) >= 12, TestClient.Patience);
        Assert.InRange(crowd.Count(silent => silent.IsConnected), 8, 14);
        using var honest = TestClient.Connected(host.Address);
        honest.Peer.SendOperation(1, null);
        honest.Until(() => honest.Responses.Count == 1);
        Array.ForEach(crowd, silent => silent.Dispose());
    }

    /// <summary>Connects from an address of this machine and says nothing more.</summary>
    sealed class Silent : IDisposable
    {
        readonly NetManager manager;

        public Silent(IPAddress from, int port)
        {
            var listener = new EventBasedNetListener();
            manager = new NetManager(listener) { UnsyncedEvents = true, AutoRecycle = true };
            listener.PeerConnectedEvent += _ => IsConnected = true;
            listener.PeerDisconnectedEvent += (_, info) =>
            {
                IsConnected = false;
                if (info.AdditionalData is { IsNull: false, AvailableBytes: 9 } proof)
                    Connect(proof.GetRemainingBytes()[1..]);
            };
            manager.Start(from, IPAddress.IPv6None, 0);
            Connect([]);

            void Connect(byte[] proof)
            {
                var request = new NetDataWriter();
                request.Put("Test");
                request.Put(proof);
                manager.Connect(new IPEndPoint(IPAddress.Loopback, port), request);
            }
        }

        public bool IsConnected { get; private set; }

        public void Dispose() => manager.Stop();
    }

    sealed class Retrying : IPeerListener, IDisposable
    {
        readonly string next;

        public Retrying(string next)
        {
            this.next = next;
            Peer = new NetworkPeer(this) { ConnectTimeout = 500 };
        }

        public NetworkPeer Peer { get; }

        public List<StatusCode> Statuses { get; } = [];

        public void OnStatusChanged(StatusCode statusCode)
        {
            if (statusCode != StatusCode.Connect)
                Statuses.Add(statusCode);
            if (statusCode != StatusCode.Disconnect)
                return;
            Peer.ConnectTimeout = TestClient.Patience;
            Assert.True(Peer.Connect(next, "Test"));
        }

        public void DebugReturn(DebugLevel level, string message)
        {
        }

        public void OnOperationResponse(byte operationCode, short returnCode, MessageBody parameters)
        {
        }

        public void OnEvent(byte code, MessageBody parameters)
        {
        }

        public void Dispose() => Peer.Dispose();
    }
}
