/*
 * Provides both ends of a real connection on the local machine. TestHost runs a server loop on its
 * own thread, which accepts clients, echoes their operations, runs work queued by tests and
 * flushes. TestClient records what its peer reports, and it advances only while a test calls
 * Until, which services the peer. Tests reach the server's connections through Do, so that the
 * host thread is the one using them.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using Pavuro.Model;

namespace Pavuro.Network.Tests;

/// <summary>A server that responds to each operation with the same parameters.</summary>
sealed class TestHost : IDisposable
{
    readonly NetworkHost host;
    readonly Thread thread;
    /// <summary>
    /// Written by the test's thread and read by the loop, so it must be volatile for the loop to
    /// notice.
    /// </summary>
    volatile bool stopping;
    /// <summary>
    /// Set when the loop ends and read after Join, which makes it visible to the test's thread.
    /// </summary>
    Exception? fault;

    public TestHost(Action<HostOptions>? change = null)
    {
        var options = new HostOptions { ApplicationName = "Test" };
        change?.Invoke(options);
        host = new NetworkHost(options);
        // An exception that escapes a thread ends the process, so it is kept for Dispose to
        // report. As a background thread it can't keep the process alive. It starts last because
        // Run needs the host.
        thread = new Thread(() => fault = Record.Exception(Run)) { IsBackground = true };
        thread.Start();
    }

    public string Address => $"127.0.0.1:{host.Port}";

    public int Port => host.Port;

    public ConcurrentQueue<Action<IReadOnlyList<HostConnection>>> Deeds { get; } = new();

    public List<HostConnection> Connections { get; } = [];

    public int OperationCount { get; private set; }

    /// <summary>Maximum number of operations handled without a pause.</summary>
    public int MaxAtOnce { get; private set; }

    /// <summary>Processing time per operation in ms.</summary>
    public int Work { get; set; }

    /// <summary>Whether clients are marked as joined immediately.</summary>
    public bool IsHospitable { get; set; } = true;

    /// <summary>Added to each response.</summary>
    public byte[] Weight { get; set; } = [];

    /// <summary>
    /// Returns before the work is done. The host thread runs it after receiving and before
    /// flushing, so messages it sends leave in the same round.
    /// </summary>
    public void Do(Action<IReadOnlyList<HostConnection>> work) => Deeds.Enqueue(work);

    public void Dispose()
    {
        // The thread must have ended before the host is disposed, as the loop uses it until then.
        // The fault is checked last so that a failure doesn't skip the cleanup.
        stopping = true;
        thread.Join();
        host.Dispose();
        Assert.Null(fault);
    }

    void Run()
    {
        while (!stopping)
        {
            while (host.TryAccept(out var connection))
            {
                if (IsHospitable)
                    connection.Welcome();
                Connections.Add(connection);
            }
            int before = OperationCount;
            // Receive returns false for a connection that is finished, which removes it. The
            // handler runs inside RemoveAll, so it must not change Connections.
            Connections.RemoveAll(connection => !connection.Receive((code, parameters) =>
            {
                OperationCount++;
                // Even 0 would let other threads run first.
                if (Work > 0)
                    Thread.Sleep(Work);
                var answer = parameters.ReadTable();
                if (Weight.Length > 0)
                    answer.Add(99, Weight);
                // The return code is the negated operation code, for example -6 for 6, so tests
                // can see that both arrive and belong together.
                connection.Answer(code, (short)-code, answer);
            }));
            // Counts one round over all connections: going from 10 to 14 operations gives 4.
            MaxAtOnce = Math.Max(MaxAtOnce, OperationCount - before);
            while (Deeds.TryDequeue(out var work))
                work(Connections);
            foreach (var connection in Connections)
                connection.Flush();
            host.Hurry();
            Thread.Sleep(2);
        }
    }
}

/// <summary>A client that stores all received messages.</summary>
sealed class TestClient : IPeerListener, IDisposable
{
    /// <summary>In ms. Long enough for a busy machine.</summary>
    public const int Timeout = 60_000;

    public TestClient() => Peer = new NetworkPeer(this) { ConnectTimeout = Timeout };

    public NetworkPeer Peer { get; }

    public List<StatusCode> Statuses { get; } = [];

    public List<(byte Code, short ReturnCode, ParameterTable Parameters)> Responses { get; } = [];

    public List<(byte Code, ParameterTable Parameters)> Events { get; } = [];

    public Action<ParameterTable>? Handler { get; set; }

    public static TestClient Connected(string address)
    {
        var client = new TestClient();
        Assert.True(client.Peer.Connect(address, "Test"));
        // Waits for any status, so a refused connection fails at the next line instead of after
        // the timeout.
        client.Until(() => client.Statuses.Count > 0);
        Assert.Equal([StatusCode.Connect], client.Statuses);
        return client;
    }

    /// <summary>Calls the peer's service until the condition is true.</summary>
    public void Until(Func<bool> condition) => Until(Peer, condition);

    public static void Until(NetworkPeer peer, Func<bool> condition)
    {
        var watch = Stopwatch.StartNew();
        // The condition is tested first, so the peer isn't serviced when it already holds.
        while (!condition())
        {
            Assert.True(watch.ElapsedMilliseconds < Timeout, "Timeout");
            peer.Service();
            Thread.Sleep(1);
        }
    }

    public void DebugReturn(DebugLevel level, string message)
    {
    }

    public void OnOperationResponse(byte operationCode, short returnCode, MessageBody parameters) =>
        Responses.Add((operationCode, returnCode, parameters.ReadTable()));

    public void OnStatusChanged(StatusCode statusCode) => Statuses.Add(statusCode);

    public void OnEvent(byte code, MessageBody parameters)
    {
        Events.Add((code, parameters.ReadTable()));
        // The event is stored before the handler runs, and the handler gets the stored table
        // itself, not a copy.
        Handler?.Invoke(Events[^1].Parameters);
    }

    public void Dispose() => Peer.Dispose();
}

/// <summary>
/// Goes around the message records, so tests can send any code with any table.
/// </summary>
static class AnyEvent
{
    /// <summary>Sends an event that the game doesn't know.</summary>
    public static void SendEvent(this HostConnection connection, byte code, ParameterTable parameters,
        Delivery delivery = Delivery.Reliable) =>
        connection.Send(new MessageWriter().Event(code, parameters), delivery);
}
