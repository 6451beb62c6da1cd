using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Pavuro.Engine;

/// <summary>
/// One question to a web server: make it, send it, look at <see cref="IsDone"/> once a frame. It never throws; what went wrong
/// stands in <see cref="Error"/>. It can be sent once.
/// </summary>
public sealed class WebRequest : IDisposable
{
    /// <summary>What <see cref="Error"/> says when no machine has that name. Asking again is of no use.</summary>
    public const string UnknownHost = "Cannot resolve destination host";

    public const string TimedOut = "Request timeout";

    const int LargestAnswer = 512 << 20;

    // The task's own thread ends with the program, so a hanging server can't hold up quitting.
    static readonly HttpClient client = new(new SocketsHttpHandler
    {
        AutomaticDecompression = DecompressionMethods.All,
        PooledConnectionLifetime = TimeSpan.FromMinutes(5),
        ConnectTimeout = TimeSpan.FromSeconds(15),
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

    public string Url { get; }

    /// <summary>Seconds without any progress after which it gives up.</summary>
    public float Timeout { get; set; } = 30;

    public bool IsDone => isDone;

    /// <summary>Empty when all went well. Begins with the server's status code when there was an answer ("404 Not Found").</summary>
    public string Error { get; private set; } = "";

    public IReadOnlyDictionary<string, string> ResponseHeaders { get; private set; } = new Dictionary<string, string>();

    /// <summary>The answer; also that of a failed request, where there was one. Nothing of a bundle, which has taken it.</summary>
    public byte[] Bytes { get; private set; } = [];

    public string Text => Encoding.UTF8.GetString(Bytes);

    /// <summary>The picture that <see cref="GetTexture"/> asked for.</summary>
    public Texture? Texture { get; private set; }

    /// <summary>What <see cref="GetBundle"/> asked for.</summary>
    public AssetBundle? Bundle { get; private set; }

    public static WebRequest Get(string url) => new(HttpMethod.Get, url);

    public static WebRequest Post(string url, WebForm form) => new(HttpMethod.Post, url, form);

    public static WebRequest GetTexture(string url) => new(HttpMethod.Get, url, wantsTexture: true);

    /// <summary>A bundle is kept on disk under its address and version, and asked for only once.</summary>
    public static WebRequest GetBundle(string url, int version) => new(HttpMethod.Get, url, bundleVersion: version);

    public void Send()
    {
        if (isSent)
            throw new InvalidOperationException("The request was sent before.");
        isSent = true;
        Task.Run(Run);
    }

    /// <summary>Breaks it off and lets go of the answer.</summary>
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
            await Ask();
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
            // A message that happens to begin with a figure must not pass for a status code.
            string message = (exception.InnerException ?? exception).Message;
            Error = message.Length == 0 || char.IsDigit(message[0]) ? "Failed: " + message : message;
        }
        isDone = true;
    }

    async Task Ask()
    {
        if (!Uri.TryCreate(Url, UriKind.Absolute, out var address) || address.Scheme is not ("http" or "https"))
        {
            Error = "Malformed URL";
            return;
        }
        // For the log, where a query could give the player's keys away.
        string name = address.Segments[^1];
        if (bundleVersion is { } version && DownloadCache.Find(Url, version) is { } kept && AssetBundle.Read(kept, name) is { } bundle)
        {
            Bundle = bundle;
            return;
        }
        end.CancelAfter(TimeSpan.FromSeconds(Timeout));
        using var question = new HttpRequestMessage(method, address) { Content = form?.ToContent() };
        using var answer = await client.SendAsync(question, HttpCompletionOption.ResponseHeadersRead, end.Token);
        ResponseHeaders = answer.Headers.Concat(answer.Content.Headers)
            .ToDictionary(header => header.Key, header => string.Join(", ", header.Value), StringComparer.OrdinalIgnoreCase);
        Bytes = await ReadBody(answer.Content);
        if (!answer.IsSuccessStatusCode)
        {
            Error = $"{(int)answer.StatusCode} {answer.ReasonPhrase ?? answer.StatusCode.ToString()}";
            return;
        }
        if (wantsTexture && (Texture = Texture.Decode(Bytes, name)) is null)
            Error = "The answer isn't a picture";
        if (bundleVersion is not { } fresh)
            return;
        Bundle = AssetBundle.Read(Bytes, name);
        if (Bundle is null)
        {
            Error = "The answer isn't a bundle";
            return;
        }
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
            if (whole.Length + count > LargestAnswer)
                throw new InvalidDataException("The answer is too long");
            whole.Write(part, 0, count);
        }
    }

    static bool IsUnknownHost(HttpRequestException exception) =>
        exception.HttpRequestError == HttpRequestError.NameResolutionError
        || exception.InnerException is SocketException { SocketErrorCode: SocketError.HostNotFound or SocketError.NoData };
}
