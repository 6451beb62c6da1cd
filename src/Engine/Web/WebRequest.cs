using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Pavuro.Engine;

/// <summary>
/// A request to a web server. Create it, send it, and check <see cref="IsDone"/> once per frame. It never throws: failures are reported in
/// <see cref="Error"/>. Each request can be sent only once.
/// </summary>
public sealed class WebRequest : IDisposable
{
    /// <summary>
    /// The value of <see cref="Error"/> if the host name doesn't exist. Some systems report the same while the network is interrupted.
    /// </summary>
    public const string UnknownHost = "Cannot resolve destination host";

    public const string TimedOut = "Request timeout";

    const int MaxResponseSize = 512 << 20;

    // Tasks run on background threads, so a server that doesn't respond can't delay quitting.
    static readonly HttpClient client = new(new SocketsHttpHandler
    {
        AutomaticDecompression = DecompressionMethods.All,
        PooledConnectionLifetime = TimeSpan.FromMinutes(5),
        // When the machine wakes up in another network, old connections are dead, but nobody notices until the timeout. This is enough
        // to load a world with few connections.
        PooledConnectionIdleTimeout = TimeSpan.FromSeconds(5),
        ConnectTimeout = TimeSpan.FromSeconds(15),
        ConnectCallback = Connect,
        Proxy = new InternetProxy(),
    }) { Timeout = System.Threading.Timeout.InfiniteTimeSpan };

    readonly HttpMethod method;
    readonly WebForm? form;
    readonly bool wantsTexture;
    readonly int? bundleVersion;
    readonly CancellationTokenSource end = new();
    bool isSent;
    volatile bool isDone;

    WebRequest(HttpMethod method, string url, WebForm? form = null, bool wantsTexture = false, int? bundleVersion = null)
    {
        (this.method, Url, this.form, this.wantsTexture, this.bundleVersion) = (method, url, form, wantsTexture, bundleVersion);
    }

    /// <summary>
    /// Finds a file that comes with the program, by its address, and returns it with its ETag. It is only downloaded if the server has
    /// another version. Called on any thread.
    /// </summary>
    public static Func<Uri, (byte[] Content, string Tag)?> FindIncluded { get; set; } = static _ => null;

    public string Url { get; }

    /// <summary>Seconds without progress until the request fails.</summary>
    public float Timeout { get; set; } = 30;

    public bool IsDone => isDone;

    /// <summary>Empty on success. Starts with the server's status code if there was a response ("404 Not Found").</summary>
    public string Error { get; private set; } = "";

    public IReadOnlyDictionary<string, string> ResponseHeaders { get; private set; } = new Dictionary<string, string>();

    /// <summary>The response body, also of a failed request. Empty for bundles, which have taken over the data.</summary>
    public byte[] Bytes { get; private set; } = [];

    public string Text => Encoding.UTF8.GetString(Bytes);

    /// <summary>The result of <see cref="GetTexture"/>.</summary>
    public Texture? Texture { get; private set; }

    /// <summary>The result of <see cref="GetBundle"/>.</summary>
    public AssetBundle? Bundle { get; private set; }

    public static WebRequest Get(string url) => new(HttpMethod.Get, url);

    public static WebRequest Post(string url, WebForm form) => new(HttpMethod.Post, url, form);

    public static WebRequest GetTexture(string url) => new(HttpMethod.Get, url, wantsTexture: true);

    /// <summary>Bundles are cached on disk by URL and version, so each is downloaded only once.</summary>
    public static WebRequest GetBundle(string url, int version) => new(HttpMethod.Get, url, bundleVersion: version);

    public void Send()
    {
        if (isSent)
            throw new InvalidOperationException("The request has already been sent.");
        isSent = true;
        Task.Run(Run);
    }

    /// <summary>Cancels the request and releases the response.</summary>
    public void Dispose()
    {
        end.Cancel();
        if (isDone)
            Bytes = [];
    }

    async Task Run()
    {
        try
        {
            await SendAndRead();
        }
        catch (OperationCanceledException)
        {
            Error = TimedOut;
        }
        catch (HttpRequestException exception) when (IsUnknownHost(exception))
        {
            Error = UnknownHost;
        }
        catch (Exception exception)
        {
            // A message that starts with a digit must not be mistaken for a status code.
            string message = (exception.InnerException ?? exception).Message;
            Error = message.Length == 0 || char.IsDigit(message[0]) ? "Failed: " + message : message;
        }
        isDone = true;
    }

    /// <summary>
    /// Prefers IPv4, like the game connection. Many routers forward ports for IPv4 only and drop everything else, even if the server's name
    /// has addresses of both versions. An attempt without a response takes up the whole timeout, so the first address must be the right one.
    /// </summary>
    static async ValueTask<Stream> Connect(SocketsHttpConnectionContext context, CancellationToken cancellation)
    {
        var addresses = await Dns.GetHostAddressesAsync(context.DnsEndPoint.Host, cancellation);
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            await socket.ConnectAsync([.. addresses.OrderBy(address => address.AddressFamily == AddressFamily.InterNetworkV6)],
                context.DnsEndPoint.Port, cancellation);
            return new NetworkStream(socket, ownsSocket: true);
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }

    async Task SendAndRead()
    {
        if (!Uri.TryCreate(Url, UriKind.Absolute, out var address) || address.Scheme is not ("http" or "https"))
        {
            Error = "Malformed URL";
            return;
        }
        // Used in logs, where the query string could reveal the player's keys.
        string name = address.Segments[^1];
        if (bundleVersion is { } version && DownloadCache.Find(Url, version) is { } kept && AssetBundle.Read(kept, name) is { } bundle)
        {
            Bundle = bundle;
            return;
        }
        end.CancelAfter(TimeSpan.FromSeconds(Timeout));
        using var question = new HttpRequestMessage(method, address) { Content = form?.ToContent() };
        var included = method == HttpMethod.Get ? FindIncluded(address) : null;
        if (included is { } file)
            question.Headers.IfNoneMatch.Add(new(file.Tag));
        using var answer = await client.SendAsync(question, HttpCompletionOption.ResponseHeadersRead, end.Token);
        ResponseHeaders = answer.Headers.Concat(answer.Content.Headers)
            .ToDictionary(header => header.Key, header => string.Join(", ", header.Value), StringComparer.OrdinalIgnoreCase);
        byte[]? same = answer.StatusCode == HttpStatusCode.NotModified ? included?.Content : null;
        Bytes = same ?? await ReadBody(answer.Content);
        if (same is null && !answer.IsSuccessStatusCode)
        {
            Error = $"{(int)answer.StatusCode} {answer.ReasonPhrase ?? answer.StatusCode.ToString()}";
            return;
        }
        if (wantsTexture && (Texture = Texture.Decode(Bytes, name)) is null)
            Error = "The response isn't an image";
        if (bundleVersion is not { } fresh)
            return;
        Bundle = AssetBundle.Read(Bytes, name);
        if (Bundle is null)
        {
            Error = "The response isn't a bundle";
            return;
        }
        if (same is null)
            DownloadCache.Keep(Url, fresh, Bytes);
        Bytes = [];
    }

    async Task<byte[]> ReadBody(HttpContent content)
    {
        using var whole = new MemoryStream();
        await using var stream = await content.ReadAsStreamAsync(end.Token);
        var part = new byte[64 << 10];
        while (true)
        {
            end.CancelAfter(TimeSpan.FromSeconds(Timeout));
            int count = await stream.ReadAsync(part, end.Token);
            if (count == 0)
                return whole.ToArray();
            if (whole.Length + count > MaxResponseSize)
                throw new InvalidDataException($"The response exceeds {MaxResponseSize} bytes");
            whole.Write(part, 0, count);
        }
    }

    static bool IsUnknownHost(HttpRequestException exception) =>
        exception.HttpRequestError == HttpRequestError.NameResolutionError
        || exception.InnerException is SocketException { SocketErrorCode: SocketError.HostNotFound or SocketError.NoData };
}
