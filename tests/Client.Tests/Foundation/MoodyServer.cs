/*
 * Answers HTTP requests on a loopback port so that tests can meet good, slow, failing and broken
 * servers. The constructor starts the listener and an accept loop, which hands each connection to
 * a task of its own. That task reads one request, records it in Asked, and lets the first part of
 * the path decide status, timing and length of the response. Tests fill Files and read Asked from
 * their own thread, hence the concurrent collections.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Pavuro.Client.Tests.Foundation;

/// <summary>
/// A web server whose behavior is chosen by the first part of the path: ok, slow, late, missing, broken, flaky, cut, hang.
/// </summary>
sealed class MoodyServer : IDisposable
{
    /// <summary>
    /// Port 0 makes the system pick a free port, so the number is known only after Start.
    /// </summary>
    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly ConcurrentBag<TcpClient> clients = [];

    public MoodyServer()
    {
        listener.Start();
        Address = $"http://127.0.0.1:{((IPEndPoint)listener.LocalEndpoint).Port}/";
        _ = Listen();
    }

    public string Address { get; }

    /// <summary>The received requests with their bodies.</summary>
    public ConcurrentQueue<(string Path, string Body)> Asked { get; } = [];

    /// <summary>Responses by path. By default, the response is the path itself.</summary>
    public ConcurrentDictionary<string, byte[]> Files { get; } = [];

    /// <summary>Delays "late" responses until it is set.</summary>
    public ManualResetEventSlim LateAnswers { get; } = new();

    /// <summary>
    /// The path must match exactly, as recorded: without the leading slash and the query.
    /// </summary>
    public int Count(string path) => Asked.Count(asked => asked.Path == path);

    public void Dispose()
    {
        // Stopping first makes the pending accept throw, which ends Listen.
        listener.Stop();
        foreach (var client in clients)
            client.Dispose();
    }

    async Task Listen()
    {
        try
        {
            while (true)
            {
                var client = await listener.AcceptTcpClientAsync();
                clients.Add(client);
                _ = Task.Run(() => Answer(client));
            }
        }
        catch (Exception exception) when (exception is SocketException or ObjectDisposedException)
        {
            // The test has ended.
        }
    }

    async Task Answer(TcpClient client)
    {
        try
        {
            var stream = client.GetStream();
            string head = await ReadHead(stream);
            // "GET /ok/a?x=1 HTTP/1.1" gives "ok/a".
            string path = head.Split(' ')[1][1..].Split('?')[0];
            byte[] body = new byte[LengthOf(head)];
            await stream.ReadExactlyAsync(body);
            // Recorded before the mood takes effect, so a test can see a request that is still
            // waiting for its answer.
            Asked.Enqueue((path, Encoding.UTF8.GetString(body)));
            string mood = path.Split('/')[0];
            // The connection stays open without a response, because the client remains in the bag
            // until Dispose.
            if (mood == "hang")
                return;
            if (mood == "slow")
                await Task.Delay(100);
            if (mood == "late")
                LateAnswers.Wait();
            // The current request is already counted, so "flaky" fails at 1 and succeeds from the
            // second request on the same path.
            string status = mood == "missing" ? "404 Not Found"
                : mood == "broken" || mood == "flaky" && Count(path) == 1 ? "503 Service Unavailable"
                : "200 OK";
            byte[] content = Files.GetValueOrDefault(path) ?? Encoding.UTF8.GetBytes(path);
            await stream.WriteAsync(Encoding.ASCII.GetBytes(
                $"HTTP/1.1 {status}\r\nContent-Length: {content.Length}\r\nSet-Cookie: session=secret\r\nConnection: close\r\n\r\n"));
            // The header promises the full length: with "cut", 10 bytes are announced, 5 are sent,
            // and the connection closes.
            await stream.WriteAsync(mood == "cut" ? content.AsMemory(0, content.Length / 2) : content);
            client.Close();
        }
        catch (Exception exception) when (exception is IOException or SocketException or ObjectDisposedException)
        {
            // The client has closed the connection.
        }
    }

    static async Task<string> ReadHead(NetworkStream stream)
    {
        var head = new StringBuilder();
        byte[] one = new byte[1];
        // Reading single bytes stops right after the empty line and leaves the body in the stream.
        while (!head.ToString().EndsWith("\r\n\r\n", StringComparison.Ordinal))
        {
            await stream.ReadExactlyAsync(one);
            head.Append((char)one[0]);
        }
        return head.ToString();
    }

    /// <summary>
    /// Without the header the length is 0, and no body is read. The name with its colon has 15
    /// characters; int.Parse accepts the space after it.
    /// </summary>
    static int LengthOf(string head) =>
        head.Split("\r\n").FirstOrDefault(line => line.StartsWith("Content-Length:", StringComparison.OrdinalIgnoreCase)) is { } line
            ? int.Parse(line[15..])
            : 0;
}
