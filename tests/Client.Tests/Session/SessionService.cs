using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Text.Json.Nodes;
using Pavuro.Server;

namespace Pavuro.Client.Tests.Session;

/// <summary>A proxy between the client and the server's session service. Counts the requests and can change the responses.</summary>
sealed class SessionService : IDisposable
{
    static readonly HttpClient web = new();

    readonly HttpListener listener = new();
    readonly Uri server;

    public SessionService(GameServer server)
    {
        this.server = new(server.WebAddress);
        var free = new TcpListener(IPAddress.Loopback, 0);
        free.Start();
        Address = $"http://127.0.0.1:{((IPEndPoint)free.LocalEndpoint).Port}/";
        free.Stop();
        listener.Prefixes.Add(Address);
        listener.Start();
        Task.Run(Answer);
    }

    public string Address { get; }

    /// <summary>The requests so far: session, ping, leave.</summary>
    public ConcurrentQueue<string> Asked { get; } = [];

    /// <summary>Changes the session data before the client receives it.</summary>
    public Action<JsonObject> Change { get; set; } = _ => { };

    /// <summary>Responses that replace those of the server, by request.</summary>
    public Dictionary<string, (int Status, string Text)> Instead { get; } = [];

    public int Count(string what) => Asked.Count(asked => asked == what);

    /// <summary>The same package with the address of this proxy.</summary>
    public string Redirect(string package)
    {
        string[] parts = package.Split(':');
        var address = new Uri(Encoding.UTF8.GetString(Convert.FromBase64String(parts[1])));
        return $"{parts[0]}:{Convert.ToBase64String(Encoding.UTF8.GetBytes(Address + address.AbsolutePath[1..]))}";
    }

    public void Dispose() => listener.Close();

    async Task Answer()
    {
        while (listener.IsListening)
        {
            try
            {
                var context = await listener.GetContextAsync();
                string path = context.Request.Url!.AbsolutePath[1..];
                string what = path.Split('/')[0];
                Asked.Enqueue(what);
                if (!Instead.TryGetValue(what, out var answer))
                    answer = (200, await Ask(what, path));
                context.Response.StatusCode = answer.Status;
                context.Response.Close(Encoding.UTF8.GetBytes(answer.Text), willBlock: false);
            }
            catch (Exception exception) when (exception is HttpListenerException or ObjectDisposedException)
            {
                // The client has disconnected, or the test is over.
            }
        }
    }

    async Task<string> Ask(string what, string path)
    {
        string text = await web.GetStringAsync(new Uri(server, path));
        if (what != "session")
            return text;
        var session = JsonNode.Parse(text)!.AsObject();
        foreach (string name in (string[])["pingURL", "disconnectURL", "reauthURL"])
            session[name] = session[name]!.GetValue<string>().Replace(server.ToString(), Address);
        Change(session);
        return session.ToJsonString();
    }
}
