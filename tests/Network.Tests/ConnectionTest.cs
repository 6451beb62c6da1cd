/*
 * Tests client and server of the network layer against each other over real UDP sockets on the
 * local machine. A test usually starts a TestHost, connects a TestClient directly or through a
 * LossyUdpProxy that loses, delays or limits packets, and compares the recorded statuses, events
 * and responses. Code given to host.Do works on the server's connections and may run later than
 * the line that passes it. The client makes progress while Until waits for a condition, so a test
 * that wants an idle client sleeps instead.
 */
using System.Diagnostics;
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using LiteNetLib;
using LiteNetLib.Utils;

namespace Pavuro.Network.Tests;

public class ConnectionTest
{
    [Fact]
    public void Operations_SentTogether_AreAnsweredInOrder()
    {
        using var host = new TestHost();
        using var client = TestClient.Connected(host.Address);
        byte[] large = new byte[700_000];
        // A mark in the last byte shows whether the end of the large message arrives intact.
        large[^1] = 7;
        // Operation 50 needs hundreds of packets, so the small ones after it would overtake it if
        // the order were not kept.
        for (int i = 0; i < 100; i++)
            Assert.True(client.Peer.SendOperation(9, i == 50 ? new() { { 1, i }, { 2, large } } : new() { { 1, i } }));
        // Sending must not run callbacks. Responses appear only once the client is serviced.
        Assert.Empty(client.Responses);
        client.Until(() => client.Responses.Count == 100);
        Assert.Equal(Enumerable.Range(0, 100), client.Responses.Select(response => response.Parameters.Get<int>(1)));
        Assert.All(client.Responses, response => Assert.Equal((9, -9), (response.Code, response.ReturnCode)));
        Assert.Equal(large, client.Responses[50].Parameters[2]);
    }

    [Fact]
    public void Client_ManyUnreadResponses_IsThrottled()
    {
        using var host = new TestHost { Weight = new byte[1_000_000] };
        using var client = TestClient.Connected(host.Address);
        // All operations are sent before the client reads a single response.
        for (int i = 0; i < 60; i++)
            client.Peer.SendOperation(1, new() { { 0, i } });
        client.Until(() => client.Responses.Count == 60);
        Assert.Equal(Enumerable.Range(0, 60), client.Responses.Select(response => response.Parameters.Get<int>(0)));
        // The limit must hold although all 60 were waiting, and at least 1 shows that the host
        // counted at all.
        Assert.InRange(host.MaxAtOnce, 1, 6);
    }

    [Fact]
    public void Client_CausesMuchWork_IsThrottled()
    {
        using var host = new TestHost { Work = 20 };
        using var client = TestClient.Connected(host.Address);
        for (int i = 0; i < 200; i++)
            client.Peer.SendOperation(1, new() { { 0, i } });
        // Waiting for 20 of the 200 responses leaves plenty of operations unhandled for the second
        // half of the test.
        client.Until(() => client.Responses.Count >= 20);
        Assert.InRange(host.MaxAtOnce, 1, 5);

        // After disconnecting, the remaining operations are handled without throttling, but only for a limited time.
        int before = host.OperationCount;
        client.Peer.Disconnect();
        client.Until(() => host.Connections.Count == 0);
        // At least 6 is more than the throttled client had at once, and at most 100 shows that the
        // rest of the roughly 180 operations was given up.
        Assert.InRange(host.OperationCount - before, 6, 100);
    }

    [Fact]
    public void Client_ReadsNothing_IsDisconnectedWhenMemoryIsScarce()
    {
        using var host = new TestHost(options => options.MaxBufferedBytes = 4_000_000);
        // At most 80 KB are in flight to this client.
        using var slowProxy = new LossyUdpProxy(host.Port, 0, 900, 901);
        using var far = TestClient.Connected(slowProxy.Address);
        using var proxy = new LossyUdpProxy(host.Port, 0, 0, 1);
        using var unresponsive = TestClient.Connected(proxy.Address);
        using var slow = TestClient.Connected(host.Address);
        // Set after connecting, so that the connection succeeds. From now on the large events
        // cannot get through to this client, but small packets such as keep-alives can.
        proxy.MaxPacketSize = 100;
        host.Do(connections =>
        {
            // The first two connections, far and unresponsive, get three events each. That is 2.7
            // MB per client and 5.4 MB together, more than the 4 MB allowed.
            for (int i = 0; i < 6; i++)
                connections[i % 2].SendEvent(1, new() { { 1, new byte[900_000] } });
        });
        // This client reads only a little of the data, but that is enough to stay connected.
        unresponsive.Until(() =>
        {
            host.Do(connections => connections[^1].SendEvent(1, new() { { 1, new byte[10_000] } }));
            slow.Peer.Service();
            far.Peer.Service();
            Thread.Sleep(20);
            // The first status is Connect, so a second one means that the connection has ended.
            return unresponsive.Statuses.Count > 1;
        });
        // Only the client that takes nothing may be sacrificed, not the one with a long delay or
        // the one that reads slowly.
        Assert.Equal([StatusCode.Connect, StatusCode.DisconnectByServerTimeout, StatusCode.Disconnect], unresponsive.Statuses);
        Assert.Equal([StatusCode.Connect], slow.Statuses);
        Assert.Equal([StatusCode.Connect], far.Statuses);
    }

    /// <summary>Happens if a packet is lost just before the clock of the sender's machine is set back.</summary>
    [Theory]
    [InlineData(100, StatusCode.DisconnectByServerTimeout)]
    [InlineData(12, StatusCode.TimeoutDisconnect)]
    public void Connection_OnlyKeepAlivesArrive_Ends(int largest, StatusCode cause)
    {
        // One side gives up after 4 seconds and the other after 60, so the reported cause shows
        // which side ended the connection.
        using var host = new TestHost(options => options.DisconnectTimeout = cause == StatusCode.TimeoutDisconnect ? 60_000 : 4000);
        using var proxy = new LossyUdpProxy(host.Port, 0, 0, 1);
        using var client = TestClient.Connected(proxy.Address);
        client.Peer.DisconnectTimeout = cause == StatusCode.TimeoutDisconnect ? 4000 : 60_000;
        proxy.MaxPacketSize = largest;
        // The side with the short timeout sends the message that cannot arrive. Keep-alives still
        // reach it, and they alone must not count as progress.
        if (cause == StatusCode.TimeoutDisconnect)
            client.Peer.SendOperation(1, new());
        else
            host.Do(connections => connections[0].SendEvent(1, new() { { 1, new byte[500_000] } }));
        client.Until(() => client.Statuses.Count > 1);
        Assert.Equal([StatusCode.Connect, cause, StatusCode.Disconnect], client.Statuses);
    }

    [Fact]
    public void Connection_FirstPacketIsLate_StaysConnected()
    {
        using var host = new TestHost();
        using var proxy = new LossyUdpProxy(host.Port, 0, 0, 1);
        using var client = TestClient.Connected(proxy.Address);
        // Only keep-alives are that small.
        proxy.MaxPacketSize = 12;
        // This operation is dropped again and again until the limit is lifted after 2.5 seconds.
        // Such a delay must not be mistaken for a dead connection.
        client.Peer.SendOperation(1, new());
        var watch = Stopwatch.StartNew();
        client.Until(() => watch.ElapsedMilliseconds > 2500);
        proxy.MaxPacketSize = int.MaxValue;
        // Also stops when the status changes, so a lost connection fails in the next line at once
        // and not after the whole timeout.
        client.Until(() => client.Responses.Count == 1 || client.Statuses.Count > 1);
        Assert.Equal([StatusCode.Connect], client.Statuses);
    }

    /// <summary>Happens with a mobile connection, a virtual private network, or when a network cable is plugged in.</summary>
    [Fact]
    public void Connection_ClientChangesItsAddress_Continues()
    {
        using var host = new TestHost();
        using var proxy = new LossyUdpProxy(host.Port, 0, 0, 1);
        using var client = TestClient.Connected(proxy.Address);
        for (int i = 0; i < 100; i++)
        {
            // The loop variable is shared by all lambdas, and the host may run this one after i
            // has changed. The copy keeps the number of this round.
            int number = i;
            host.Do(connections => connections[0].SendEvent(1, new() { { 0, number }, { 1, new byte[5000] } }));
            client.Peer.SendOperation(1, new() { { 0, number } });
            client.Peer.Service();
            // Changes the address five times, at 10, 30, 50, 70 and 90, while messages are under
            // way in both directions.
            if (i % 20 == 10)
                proxy.ChangeAddress();
            Thread.Sleep(1);
        }
        client.Until(() => client.Responses.Count == 100 && client.Events.Count == 100 || client.Statuses.Count > 1);
        Assert.Equal([StatusCode.Connect], client.Statuses);
        // Nothing may be lost, repeated or reordered by the change, neither here nor in the
        // events.
        Assert.Equal(Enumerable.Range(0, 100), client.Responses.Select(response => response.Parameters.Get<int>(0)));
        Assert.Equal(Enumerable.Range(0, 100), client.Events.Select(sent => sent.Parameters.Get<int>(0)));
    }

    [Fact]
    public void Host_ManyGuessedClaimsOfConnections_AnswersFew()
    {
        using var host = new TestHost();
        using var guesser = new UdpClient();
        guesser.Connect(IPAddress.Loopback, host.Port);
        // Kind, time of the connection, its number, "has another address", and the client's id.
        byte[] claim = [15, .. new byte[8], 0, 1, .. new byte[4]];
        int answers = 0;
        for (int i = 0; i < 1000; i++)
        {
            // Varies the first byte of the time. The cast wraps after 255, so 256 different claims
            // are repeated about four times.
            claim[1] = (byte)i;
            guesser.Send(claim);
            // Now and then, so that no buffer overflows.
            if (i % 20 == 0)
                CountAnswers(0.001);
        }
        CountAnswers(0.5);
        // At least one answer proves that the claim has a form the host reacts to. Without that, a
        // wrong packet would pass the test.
        Assert.InRange(answers, 1, 500);

        void CountAnswers(double seconds)
        {
            // The first answer may take up to 30 seconds on a busy machine. After it, the loop
            // ends as soon as no packet arrives within the given time.
            for (; guesser.Client.Poll(TimeSpan.FromSeconds(answers == 0 ? 30 : seconds), SelectMode.SelectRead); answers++)
                guesser.Client.Receive(new byte[2]);
        }
    }

    /// <summary>The client reads everything immediately, but a busy server creates data faster than it sends it.</summary>
    [Fact]
    public void Client_ServerIsSlow_StaysConnectedWhenMemoryIsScarce()
    {
        // Nine events of 500 KB are 4.5 MB in all, far above the limit of 1 MB, and the host is
        // blocked for 7.2 seconds in total.
        const int Count = 9, Milliseconds = 800;
        using var host = new TestHost(options => options.MaxBufferedBytes = 1_000_000);
        using var client = TestClient.Connected(host.Address);
        for (int i = 0; i < Count; i++)
        {
            // Declared inside the loop, so each round waits for its own event and not for an
            // earlier one.
            int created = 0;
            host.Do(connections =>
            {
                // Keeps the host busy, so it can neither send nor notice what the client has
                // already received.
                Thread.Sleep(Milliseconds);
                // The list is empty if the client was disconnected. Skipping the event then lets
                // the test go on to the assertion that reports the status.
                if (connections is [var connection])
                    connection.SendEvent(1, new() { { 1, new byte[500_000] } });
                Volatile.Write(ref created, 1);
            });
            client.Until(() => Volatile.Read(ref created) > 0);
        }
        client.Until(() => client.Events.Count == Count || client.Statuses.Count > 1);
        Assert.Equal([StatusCode.Connect], client.Statuses);
    }

    [Fact]
    public void Events_HandlerCallsService_StayInOrder()
    {
        using var host = new TestHost();
        using var client = TestClient.Connected(host.Address);
        // Calls Service from within a callback, at 0, 10, 20 and so on. The nested call must not
        // reorder, repeat or lose events.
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
    public void Connection_Fails_ReportsCauseThenDisconnect()
    {
        // The first client takes the only place, and the next one has to be turned away.
        using var host = new TestHost(options => options.MaxConnections = 1);
        using var first = TestClient.Connected(host.Address);

        using var surplus = new TestClient();
        surplus.Peer.Connect(host.Address, "Test");
        surplus.Until(() => surplus.Statuses.Count == 2);
        Assert.Equal([StatusCode.DisconnectByServerUserLimit, StatusCode.Disconnect], surplus.Statuses);

        using var stranger = new TestClient();
        // The host is still full, but the client has to learn that its name is wrong, so the name
        // counts before the limit.
        stranger.Peer.Connect(host.Address, "Other");
        stranger.Until(() => stranger.Statuses.Count == 2);
        Assert.Equal([StatusCode.SecurityExceptionOnConnect, StatusCode.Disconnect], stranger.Statuses);

        host.Do(connections => connections[0].Disconnect(DisconnectCause.Logic));
        first.Until(() => first.Statuses.Count == 3);
        Assert.Equal([StatusCode.Connect, StatusCode.DisconnectByServerLogic, StatusCode.Disconnect], first.Statuses);
        // After the end, sending reports false instead of throwing.
        Assert.False(first.Peer.SendOperation(1, null));

        // The next address can be tried inside the callback, with the same peer.
        using var closedPort = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        using var retrying = new Retrying(host.Address);
        retrying.Peer.Connect($"ws://127.0.0.1:{((IPEndPoint)closedPort.Client.LocalEndPoint!).Port}", "Test");
        TestClient.Until(retrying.Peer, () => retrying.Peer.IsConnected);
        // Exactly one failed attempt is recorded, as Retrying leaves Connect out of its list.
        Assert.Equal([StatusCode.ExceptionOnConnect, StatusCode.Disconnect], retrying.Statuses);
    }

    [Fact]
    public void Disconnect_ByClient_NotifiesBothSides()
    {
        using var host = new TestHost();
        using var client = TestClient.Connected(host.Address);
        client.Peer.SendOperation(1, null, Delivery.Sequenced);
        client.Peer.Disconnect();
        // One call is enough for the client to get its Disconnect, without waiting for the server.
        client.Peer.Service();
        Assert.Equal([StatusCode.Connect, StatusCode.Disconnect], client.Statuses);
        // The server learns of it later, through the network, and has to drop the connection as
        // well.
        client.Until(() => host.Connections.Count == 0);
    }

    [Fact]
    public void Disconnect_MessagesInFlight_StillArrive()
    {
        using var host = new TestHost();
        using var proxy = new LossyUdpProxy(host.Port, 0.1, 10, 60);
        using var client = TestClient.Connected(proxy.Address);
        for (int i = 0; i < 30; i++)
        {
            client.Peer.SendOperation(1, new() { { 1, i } });
            // Hands over every operation at once, so that many packets are under way, and some of
            // them lost, when the client leaves.
            client.Peer.SendOutgoingCommands();
        }
        // Lost packets have to be repeated after Disconnect, and a busy machine may need long for
        // that.
        client.Peer.LeaveTimeout = TestClient.Timeout;
        client.Peer.Disconnect();
        client.Until(() => host.OperationCount == 30);
    }

    [Fact]
    public void Disconnect_EventsInFlight_AreDropped()
    {
        using var host = new TestHost();
        using var proxy = new LossyUdpProxy(host.Port, 0, 100, 101);
        using var client = TestClient.Connected(proxy.Address);
        client.Until(() =>
        {
            // One event every 5 ms with a delay of 100 ms means that about 20 are still under way
            // when the first arrives.
            host.Do(connections => connections[0].SendEvent(1, new()));
            Thread.Sleep(5);
            return client.Events.Count > 0;
        });
        client.Peer.Disconnect();
        client.Until(() => client.Statuses.Contains(StatusCode.Disconnect));
        int before = client.Events.Count;
        // Three times the delay, so whatever was under way has arrived by now and would be seen in
        // the count.
        Thread.Sleep(300);
        client.Peer.Service();
        Assert.Equal(before, client.Events.Count);
    }

    /// <summary>Builders who closed the game on a poor connection could lose their last change.</summary>
    [Fact]
    public void Disconnect_LastMessageLostOnSlowConnection_IsSentAgain()
    {
        using var host = new TestHost();
        using var proxy = new LossyUdpProxy(host.Port, 0, 295, 305);
        using var client = TestClient.Connected(proxy.Address);
        // The transport measures the delay once a second.
        Thread.Sleep(2500);
        // With everything lost, the first copy of the operation cannot arrive. Sending works again
        // just before Disconnect, so only a repetition made while leaving can deliver it.
        proxy.Loss = 1;
        client.Peer.SendOperation(1, null);
        client.Peer.SendOutgoingCommands();
        Thread.Sleep(100);
        proxy.Loss = 0;
        client.Peer.Disconnect();
        client.Until(() => host.OperationCount == 1);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Connection_Ends_ServerKnowsWhetherItFailed(bool hasFailed)
    {
        using var host = new TestHost(options => options.DisconnectTimeout = 2000);
        using var proxy = new LossyUdpProxy(host.Port, 0, 0, 1);
        using var client = TestClient.Connected(proxy.Address);
        HostConnection? connection = null;
        // The connection is fetched while it is still listed, because HasFailed is read after the
        // host has removed it.
        client.Until(() => (connection = host.Connections.FirstOrDefault()) != null);
        if (hasFailed)
            proxy.Interrupt(TestClient.Timeout);
        else
            client.Peer.Disconnect();
        // The client is not serviced here, so its farewell must reach the server without further
        // calls from the game.
        Assert.True(SpinWait.SpinUntil(() => host.Connections.Count == 0, TestClient.Timeout));
        Assert.Equal(hasFailed, connection!.HasFailed);
    }

    [Fact]
    public void Connection_GameBlocked_StaysAlive()
    {
        // On a busy machine, threads may have to wait for a second or two.
        using var host = new TestHost(options => options.DisconnectTimeout = 5000);
        using var client = TestClient.Connected(host.Address);
        // The loop lasts 6 seconds without a call of Service, longer than the timeout of 5
        // seconds. Something other than the game's calls has to keep the connection alive.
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
    public void Events_PacketLossAndReordering_ArriveInOrder()
    {
        using var host = new TestHost();
        using var proxy = new LossyUdpProxy(host.Port, 0.05, 20, 200);
        using var client = TestClient.Connected(proxy.Address);
        host.Do(connections =>
        {
            // Every hundredth event has 5000 bytes and must be split, so small events have to wait
            // for incomplete large ones.
            for (int i = 0; i < 3000; i++)
                connections[0].SendEvent(5, new() { { 1, i }, { 2, new byte[i % 100 == 0 ? 5000 : 20] } });
        });
        int sent = 0;
        // Sequenced events may get lost, so new ones are sent until ten have arrived along with
        // all 3000 reliable ones.
        client.Until(() =>
        {
            int number = sent++;
            host.Do(connections => connections[0].SendEvent(2, new() { { 1, number } }, Delivery.Sequenced));
            Thread.Sleep(20);
            return Numbers(5).Count() == 3000 && Numbers(2).Count() >= 10;
        });
        // Reliable events must be complete and in order. For the sequenced ones, the next line
        // checks only the order, as gaps are allowed.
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
            // The sizes run from 0 to 39 bytes, so packets fill up at different points and not
            // after a fixed number of events.
            for (int number = 0; number < 300; number++)
                connections[0].SendEvent(2, new() { { 1, number }, { 2, new byte[number % 40] } }, Delivery.Sequenced);
        });
        // The events are not reliable, but nothing is lost on the local machine. The last one must
        // therefore come last, after all others.
        client.Until(() => client.Events.Count > 0 && client.Events[^1].Parameters.Get<int>(1) == 299);
        Assert.Equal(Enumerable.Range(0, 300), client.Events.Select(data => data.Parameters.Get<int>(1)));
    }

    // A tunnel within a tunnel carries IPv4 packets of 1120 bytes, 28 of them for the headers.
    [Fact]
    public void LargeMessage_NestedTunnels_Arrives()
    {
        using var host = new TestHost();
        // 1120 minus 28 leaves 1092 bytes for the content of a UDP packet, and the proxy drops
        // larger ones. The message of 50,000 bytes needs at least 46 such packets.
        using var proxy = new LossyUdpProxy(host.Port, 0, 0, 1) { MaxPacketSize = 1092 };
        using var client = TestClient.Connected(proxy.Address);
        client.Peer.SendOperation(9, new() { { 1, new byte[50_000] } });
        client.Until(() => client.Responses.Count == 1);
        Assert.Equal(new byte[50_000], client.Responses[0].Parameters[1]);
    }

    // While a client on a home connection received the world, the server filled its connection with repeated packets.
    [Fact]
    public void LargeMessage_SlowConnection_IsSentOnce()
    {
        using var host = new TestHost();
        // At 125,000 bytes per second, the event of 100,000 bytes takes 0.8 seconds. The lower
        // bound of 0.7 at the end shows that the proxy really was that slow.
        using var proxy = new LossyUdpProxy(host.Port, 0, 20, 30) { Bandwidth = 125_000 };
        using var client = TestClient.Connected(proxy.Address);
        var watch = Stopwatch.StartNew();
        host.Do(connections => connections[0].SendEvent(1, new() { { 1, new byte[100_000] } }));
        client.Until(() => client.Events.Count == 1);
        // The response has to queue behind whatever the server has sent before, so needless
        // repetitions show up as a longer total time.
        client.Peer.SendOperation(2, null);
        client.Until(() => client.Responses.Count == 1);
        // A second is enough. With each packet repeated every 27 ms, it took 22.
        Assert.InRange(watch.Elapsed.TotalSeconds, 0.7, 5);
    }

    // Mobile connections can delay packets by more than a second. The server then sent everything twice, which made the delay even longer.
    [Fact]
    public void Events_LongRoundTrip_AreSentOnce()
    {
        const int Count = 50, Size = 800;
        using var host = new TestHost();
        // With about 645 ms in each direction, a confirmation takes about 1.3 seconds.
        using var proxy = new LossyUdpProxy(host.Port, 0, 640, 650);
        using var client = TestClient.Connected(proxy.Address);
        // Until then, the server has measured the round trip.
        Thread.Sleep(2500);
        // Taken after the waiting time, so the traffic of connecting is not counted.
        int before = proxy.BytesFromServer;
        for (int number = 0; number < Count; number++)
        {
            host.Do(connections => connections[0].SendEvent(1, new() { { 1, new byte[Size] } }));
            Thread.Sleep(20);
        }
        client.Until(() => client.Events.Count == Count);
        // Leaves time for late repetitions, which would otherwise escape the count.
        Thread.Sleep(500);
        // The events hold 40,000 bytes, so up to 60,000 are allowed. Headers and keep-alives fit
        // into that, but sending everything twice does not.
        Assert.InRange(proxy.BytesFromServer - before, Count * Size, Count * Size * 1.5);
    }

    // All players behind the host's router froze for moments while somebody joined, because their packets waited in the same queue.
    [Fact]
    public void LargeMessage_SlowConnection_LeavesRoomForOthers()
    {
        using var host = new TestHost();
        using var proxy = new LossyUdpProxy(host.Port, 0, 10, 20) { Bandwidth = 125_000 };
        using var client = TestClient.Connected(proxy.Address);
        var queueTimes = new List<int>();
        // At 125,000 bytes per second this takes about 4 seconds, long enough for many samples of
        // the queue.
        host.Do(connections => connections[0].SendEvent(1, new() { { 1, new byte[500_000] } }));
        client.Until(() =>
        {
            // The condition is checked repeatedly while the message is transferred, which makes it
            // a convenient place to take samples.
            queueTimes.Add(proxy.QueueTime);
            return client.Events.Count == 1;
        });
        // Usually 50 to 90 ms, and 200 on a busy machine. Without a limit, it was more than 500.
        Assert.InRange(queueTimes.Average(), 0, 300);
    }

    [Fact]
    public void SequencedEvents_PacketLoss_NeverOvertakeReliableOnes()
    {
        using var host = new TestHost();
        using var proxy = new LossyUdpProxy(host.Port, 0.2, 1, 60);
        using var client = TestClient.Connected(proxy.Address);
        for (int i = 0; i < 60; i++)
        {
            int id = i;
            host.Do(connections =>
            {
                // Names the reliable event before it, and the last one names the reliable event
                // just sent. For id 0, the first number is -1.
                connections[0].SendEvent(2, new() { { 1, id - 1 } }, Delivery.Sequenced);
                connections[0].SendEvent(1, new() { { 1, id } });
                // Every tenth one is larger than a packet, so the rule must hold for split events
                // too.
                connections[0].SendEvent(2, new() { { 1, id }, { 2, new byte[id % 10 == 0 ? 5000 : 1] } }, Delivery.Sequenced);
            });
            client.Peer.Service();
            Thread.Sleep(20);
        }
        client.Until(() => client.Events.Count(data => data.Code == 1) == 60);

        // The latest reliable event seen so far. A sequenced event with 5 while this is still 4
        // would have overtaken the reliable event 5.
        int known = -1;
        foreach (var data in client.Events)
        {
            int id = data.Parameters.Get<int>(1);
            known = data.Code == 1 ? id : known;
            Assert.InRange(id, -1, known);
        }
        // There are 60 reliable events and at most 120 sequenced ones, 180 together. At least 70
        // means that ten sequenced ones survived the loss, so the order was really tested.
        Assert.InRange(client.Events.Count, 70, 180);
    }

    [Fact]
    public void IdleTime_NetworkInterrupted_IncreasesOnBothSides()
    {
        using var host = new TestHost();
        // Not declared with using, because the test itself disposes the proxy to cut the network.
        var proxy = new LossyUdpProxy(host.Port, 0, 1, 5);
        using var client = TestClient.Connected(proxy.Address);
        Thread.Sleep(1500);
        // The client has been connected for 1.5 seconds without messages, but the idle time stays
        // low while the network works.
        client.Until(() => client.Peer.IdleMilliseconds < 1000);
        proxy.Dispose();
        client.Until(() => client.Peer.IdleMilliseconds > 2000 && host.Connections[0].IdleMilliseconds > 2000);
        // Idle time has to be visible before the connection is given up, so that a game can react
        // to it.
        Assert.True(client.Peer.IsConnected);
    }

    [Fact]
    public void ServerTime_ClientsWithDifferentDelays_AgreesWithoutJumps()
    {
        using var host = new TestHost();
        using var proxy = new LossyUdpProxy(host.Port, 0, 40, 60);
        using var near = TestClient.Connected(host.Address);
        using var far = TestClient.Connected(proxy.Address);
        Assert.InRange(near.Peer.ServerTimeInMilliSeconds, 900_000, 1_100_000);
        NetworkPeer[] peers = [near.Peer, far.Peer];
        var last = peers.Select(ReadTime).ToArray();
        var watch = Stopwatch.StartNew();
        // On a busy machine, the first responses are late, and the clocks need some time to agree.
        while (watch.ElapsedMilliseconds < 2500 || Math.Abs(last[1].Time - last[0].Time) > 30)
        {
            Assert.True(watch.Elapsed.TotalSeconds < 60, "The clocks don't agree");
            Thread.Sleep(5);
            for (int i = 0; i < 2; i++)
            {
                var now = ReadTime(peers[i]);
                // At most 5% faster or slower. Delays between reading the times are taken into account.
                Assert.InRange(now.Time - last[i].Time, (now.Before - last[i].After) * 0.95 - 2, (now.After - last[i].Before) * 1.05 + 2);
                last[i] = now;
            }
        }

        // The local clock is read on both sides of the call, because the thread may be paused in
        // between. If 10 to 12 ms have passed between two readings, the server time may advance by
        // 7.5 to 14.6 ms: 10 * 0.95 - 2 and 12 * 1.05 + 2.
        static (double Before, int Time, double After) ReadTime(NetworkPeer peer) =>
            (ServerClock.LocalMilliseconds, peer.ServerTimeInMilliSeconds, ServerClock.LocalMilliseconds);
    }

    [Fact]
    public void Server_InvalidPacketsAndFlooding_DisconnectsOnlyTheSender()
    {
        using var host = new TestHost(options => options.MessagesPerSecond = 100);
        // A second host without a flood gives the response times that this machine needs anyway.
        using var calm = new TestHost();
        using var quiet = TestClient.Connected(host.Address);
        using var undisturbed = TestClient.Connected(calm.Address);
        using var flooding = TestClient.Connected(host.Address);
        using var sender = new UdpClient();
        var random = new Random(3);
        var (waits, usual) = (new List<double>(), new List<double>());
        for (int i = 0; i < 100; i++)
        {
            // With 100 operations in each of 100 rounds, the client goes far beyond 100 messages
            // per second.
            for (int j = 0; j < 100; j++)
                flooding.Peer.SendOperation(2, new() { { 1, j } });
            flooding.Peer.Service();
            // The upper end is exclusive, so the size is 1 to 1399 bytes. The fixed seed makes the
            // packets the same in each run.
            byte[] invalid = new byte[random.Next(1, 1400)];
            random.NextBytes(invalid);
            sender.Send(invalid, new IPEndPoint(IPAddress.Loopback, host.Port));
            // Both hosts are measured in the same round, so a change in the load of the machine
            // affects both lists.
            waits.Add(MeasureResponse(quiet));
            usual.Add(MeasureResponse(undisturbed));
        }
        // The median, because other processes can delay single responses.
        Assert.InRange(Median(waits), 0, 100 + 5 * Median(usual));
        flooding.Until(() => flooding.Statuses.Count == 3);
        Assert.Equal([StatusCode.Connect, StatusCode.DisconnectByServerLogic, StatusCode.Disconnect], flooding.Statuses);
        // The quiet client shares the host with the flooding one and must not be disconnected with
        // it.
        Assert.Equal([StatusCode.Connect], quiet.Statuses);

        static double MeasureResponse(TestClient client)
        {
            long start = Stopwatch.GetTimestamp();
            int before = client.Responses.Count;
            client.Peer.SendOperation(1, null);
            client.Until(() => client.Responses.Count > before);
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }

        // Of 100 times it takes the one at index 50 after sorting. If the usual median is 4 ms,
        // the quiet client may wait up to 100 + 5 * 4 = 120 ms.
        static double Median(List<double> times) => times.Order().ElementAt(times.Count / 2);
    }

    [Fact]
    public void Server_ManySilentClients_StillAcceptsOthers()
    {
        // No client times out before the end of the test.
        using var host = new TestHost(options =>
            (options.MaxPendingClients, options.MaxPendingClientsPerAddress, options.DisconnectTimeout) =
            (12, 5, 10 * TestClient.Timeout)) { IsHospitable = false };
        var silentClients = Enumerable.Range(0, 40).Select(i => new Silent(IPAddress.Parse($"127.0.0.{2 + i % 4}"), host.Port)).ToArray();
        SpinWait.SpinUntil(() => silentClients.Count(silent => silent.IsConnected) >= 12, TestClient.Timeout);
        // The count is changed by network callbacks while it is read, so it only has to be near
        // 12.
        Assert.InRange(silentClients.Count(silent => silent.IsConnected), 8, 14);
        // Comes while silent clients take up the pending places, and must get in nevertheless.
        using var normal = TestClient.Connected(host.Address);
        normal.Peer.SendOperation(1, null);
        normal.Until(() => normal.Responses.Count == 1);
        Array.ForEach(silentClients, silent => silent.Dispose());
    }

    /// <summary>Without IPv4, the system refuses addresses like this one, to which it has no route.</summary>
    [Fact]
    public void Server_HasAddressesOfBothVersions_IsReachedThroughOneWithRoute()
    {
        IPAddress unreachable = IPAddress.Broadcast, old = IPAddress.Loopback, modern = IPAddress.IPv6Loopback;
        // The IPv4 address wins although it is listed second.
        Assert.Equal(old, PeerConnection.SelectAddress([modern, old]));
        // A single address is returned even if there is no route to it.
        Assert.Equal(unreachable, PeerConnection.SelectAddress([unreachable]));
        // Containers often support IPv6, but have no address.
        Assert.SkipUnless(NetworkInterface.GetAllNetworkInterfaces().SelectMany(card => card.GetIPProperties().UnicastAddresses)
            .Any(own => own.Address.Equals(modern)), "This machine has no IPv6.");
        // Now the IPv4 address has no route, so the IPv6 address has to be chosen.
        Assert.Equal(modern, PeerConnection.SelectAddress([unreachable, modern]));
    }

    /// <summary>Connects from a local address and sends nothing else.</summary>
    sealed class Silent : IDisposable
    {
        readonly NetManager manager;

        public Silent(IPAddress from, int port)
        {
            var listener = new EventBasedNetListener();
            // With UnsyncedEvents, the library raises events on its own thread, so these clients
            // need no polling.
            manager = new NetManager(listener) { UnsyncedEvents = true, AutoRecycle = true };
            listener.PeerConnectedEvent += _ => IsConnected = true;
            listener.PeerDisconnectedEvent += (_, info) =>
            {
                IsConnected = false;
                // The host may refuse a request and send 9 bytes along. The client drops the first
                // and connects again with the other 8 as its token.
                if (info.AdditionalData is { IsNull: false, AvailableBytes: 9 } token)
                    Connect(token.GetRemainingBytes()[1..]);
            };
            manager.Start(from, IPAddress.IPv6None, 0);
            // The first request has no token, and the handler above repeats it if the host sends
            // one.
            Connect([]);

            void Connect(byte[] token)
            {
                // The request is the name followed by the raw bytes of the token, without a
                // length.
                var request = new NetDataWriter();
                request.Put("Test");
                request.Put(token);
                manager.Connect(new IPEndPoint(IPAddress.Loopback, port), request);
            }
        }

        public bool IsConnected { get; private set; }

        public void Dispose() => manager.Stop();
    }

    /// <summary>
    /// Tries a second address from inside the callback that reports the end of the first attempt.
    /// This proves that the peer can be used again at that moment.
    /// </summary>
    sealed class Retrying : IPeerListener, IDisposable
    {
        readonly string next;

        public Retrying(string next)
        {
            this.next = next;
            // Short, because the first attempt goes to a port that does not answer.
            Peer = new NetworkPeer(this) { ConnectTimeout = 500 };
        }

        public NetworkPeer Peer { get; }

        public List<StatusCode> Statuses { get; } = [];

        public void OnStatusChanged(StatusCode statusCode)
        {
            // Connect is left out, so the list holds only the statuses of a failure.
            if (statusCode != StatusCode.Connect)
                Statuses.Add(statusCode);
            // The cause is reported before Disconnect, so only Disconnect marks the end of the
            // attempt.
            if (statusCode != StatusCode.Disconnect)
                return;
            // The second attempt has to succeed even on a busy machine, so the short timeout must
            // be replaced before connecting.
            Peer.ConnectTimeout = TestClient.Timeout;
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
