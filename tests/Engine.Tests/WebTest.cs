/*
 * Tests web requests, forms, proxies and the bundle cache against a small HTTP server inside the
 * test process. The constructor finds a free port, starts the server and its background loop, and
 * moves the engine's folders to a temporary one, so that each test begins with an empty cache.
 * Serve chooses the answer by path and records path and body in a list. Tests send requests
 * through Finish, which blocks until they are done, and then look at the result, the recorded
 * calls or the cached files.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Pavuro.Engine.Tests;

public sealed class WebTest : EngineTest
{
    readonly HttpListener server = new();
    readonly string folder = Directory.CreateTempSubdirectory("pavuro").FullName, address;
    readonly List<string> asked = [];

    public WebTest()
    {
        // HttpListener needs a definite port, so a probe on port 0 has the system choose a free
        // one. The probe must be closed before the server can take over its port.
        using (var probe = new TcpListener(IPAddress.Loopback, 0))
        {
            probe.Start();
            address = $"http://127.0.0.1:{((IPEndPoint)probe.LocalEndpoint).Port}/";
        }
        server.Prefixes.Add(address);
        server.Start();
        // Runs beside the test without being awaited. Closing the server makes the pending wait
        // for a request fail, which ends the loop.
        _ = Serve();
        Folders.Use(folder);
    }

    public override void Dispose()
    {
        server.Close();
        Directory.Delete(folder, true);
        base.Dispose();
    }

    async Task Serve()
    {
        while (server.IsListening)
        {
            var call = await server.GetContextAsync();
            string path = call.Request.Url!.AbsolutePath;
            // Latin-1 turns every byte into one character, so tests can compare binary bodies as
            // strings.
            string body = await new StreamReader(call.Request.InputStream, Encoding.Latin1).ReadToEndAsync();
            lock (asked)
                asked.Add(path + body);
            // The request is recorded but stays unanswered, while the loop goes on to serve
            // others.
            if (path == "/hang")
                continue;
            byte[] answer = path switch
            {
                "/picture" => new Texture(3, 2).EncodePng(),
                "/bundle" => Archive.Zip(("a/second.png", new Texture(4, 4).EncodePng()), ("note.txt", "hello"u8.ToArray()),
                    ("first.png", new Texture(5, 5).EncodePng())),
                _ => "hello"u8.ToArray(),
            };
            call.Response.StatusCode = path is "/missing" ? 404 : path is "/broken" ? 503 : 200;
            call.Response.Headers["X-Kind"] = "test";
            call.Response.OutputStream.Write(answer);
            call.Response.Close();
        }
    }

    static WebRequest Finish(WebRequest request)
    {
        request.Send();
        // No frames run while waiting, so a request has to finish without the engine loop. The
        // limit of ten seconds keeps a stuck request from blocking the run.
        Assert.True(SpinWait.SpinUntil(() => request.IsDone, 10_000));
        return request;
    }

    [Theory]
    [InlineData("ok", "")]
    [InlineData("missing", "404 Not Found")]
    [InlineData("broken", "503 Service Unavailable")]
    public void WebRequest_ErrorStatus_StartsErrorWithStatusCode(string path, string error)
    {
        var request = Finish(WebRequest.Get(address + path));
        // Body and headers are available after an error status too, and header names are found
        // regardless of case.
        Assert.Equal((error, "hello", "test"), (request.Error, request.Text, request.ResponseHeaders["x-kind"]));
    }

    [Fact]
    public void WebRequest_TimeoutOrInvalidUrl_ReportsErrorWithoutThrowing()
    {
        var hanging = WebRequest.Get(address + "hang");
        hanging.Timeout = 0.3f;
        Assert.Equal(WebRequest.TimedOut, Finish(hanging).Error);
        // Names ending in .invalid are reserved and never resolve.
        Assert.Equal(WebRequest.UnknownHost, Finish(WebRequest.Get("http://nobody.invalid/")).Error);
        Assert.Equal("Malformed URL", Finish(WebRequest.Get("file:///etc/passwd")).Error);
        // Nothing is expected to listen on port 1. Errors without a response must not begin with a
        // digit, so that they can be told from those that begin with a status code.
        Assert.Matches("^[^0-9]", Finish(WebRequest.Get("http://127.0.0.1:1/")).Error);
        Assert.Equal("The response isn't an image", Finish(WebRequest.GetTexture(address + "ok?token=secret")).Error);
        // Of the requests so far, just the one for a picture is reported, and the message must
        // leave out the query of its URL.
        Assert.DoesNotContain("secret", Assert.Single(Errors));
        Assert.Equal("The response isn't a bundle", Finish(WebRequest.GetBundle(address + "ok", 1)).Error);
    }

    [Fact]
    public void WebRequest_HostHasBothVersions_UsesIPv4()
    {
        Assert.SkipUnless(Dns.GetHostAddresses("localhost").Contains(IPAddress.IPv6Loopback), "localhost has no IPv6 address.");
        // Accepts connections, but never responds.
        using var other = new TcpListener(IPAddress.IPv6Loopback, new Uri(address).Port);
        other.Start();
        var request = WebRequest.Get(address.Replace("127.0.0.1", "localhost"));
        request.Timeout = 3;
        // The IPv6 listener on the same port would let the request time out, so any other outcome
        // shows that IPv4 was used. The status isn't checked, since the server is registered under
        // its number and not as localhost.
        Assert.NotEqual(WebRequest.TimedOut, Finish(request).Error);
    }

    /// <summary>
    /// The rows include both sides of a boundary: 172.31 is the end of a private range and 172.32
    /// lies outside. An IPv4 address written as IPv6 is judged like the IPv4 address, and a name
    /// other than localhost counts as public.
    /// </summary>
    [Theory]
    [InlineData(true, "localhost")]
    [InlineData(true, "127.0.0.1")]
    [InlineData(true, "10.1.2.3")]
    [InlineData(true, "172.31.0.1")]
    [InlineData(true, "192.168.1.20")]
    [InlineData(true, "169.254.7.7")]
    [InlineData(true, "[::1]")]
    [InlineData(true, "[::ffff:10.1.2.3]")]
    [InlineData(true, "[fe80::1]")]
    [InlineData(true, "[fd12:3456::1]")]
    [InlineData(false, "172.32.0.1")]
    [InlineData(false, "203.0.113.9")]
    [InlineData(false, "[2001:db8::1]")]
    [InlineData(false, "pavuro.invalid")]
    public void Proxy_PrivateOrPublicHost_IsUsedForPublicOnly(bool isDirect, string host)
    {
        var usual = HttpClient.DefaultProxy;
        // Points to a proxy that can't be reached, so the request at the end succeeds only if it
        // goes to the local server directly. The setting is shared by the process and therefore
        // restored.
        HttpClient.DefaultProxy = new WebProxy("http://127.0.0.1:1");
        try
        {
            var (proxy, server) = (new InternetProxy(), new Uri($"http://{host}:7401/"));
            Assert.Equal(isDirect, proxy.IsBypassed(server));
            Assert.Equal(isDirect, proxy.GetProxy(server) is null);
            Assert.Equal("hello", Finish(WebRequest.Get(address + "ok")).Text);
        }
        finally
        {
            HttpClient.DefaultProxy = usual;
        }
    }

    [Fact]
    public void WebForm_TextAndBytes_SendsBoth()
    {
        var form = new WebForm();
        form.Add("token", "a&b ü");
        Finish(WebRequest.Post(address + "form", form));
        // Text alone is sent URL-encoded: & becomes %26, the space a plus, and ü its two UTF-8
        // bytes.
        Assert.Equal("/formtoken=a%26b+%C3%BC", asked[^1]);
        // Adding bytes switches the whole form to multipart, including the text added earlier. The
        // single zero byte has to arrive unchanged between the blank line and the next boundary.
        form.Add("binary", [0]);
        Finish(WebRequest.Post(address + "form", form));
        Assert.Contains("name=\"token\"", asked[^1]);
        Assert.Contains("\r\n\r\n\0\r\n--", asked[^1]);
    }

    [Fact]
    public void GetBundle_FilesOfFormerServer_AreDeletedAfterAMonth()
    {
        // Also asserts that the cache holds exactly one file.
        string Kept() => Assert.Single(Directory.GetFiles(Path.Combine(Folders.Cache, "bundles")));
        Finish(WebRequest.GetBundle(address + "bundle", 1));
        string former = Kept();
        File.SetLastWriteTimeUtc(former, DateTime.UtcNow.AddDays(-31));
        // Loading another bundle triggers the cleanup. The file dated 31 days back is gone
        // afterwards, and the new one is the only one left.
        Finish(WebRequest.GetBundle(address + "picture", 1));
        Assert.NotEqual(former, Kept());
    }

    [Fact]
    public void GetBundle_SameVersionAgain_UsesCache()
    {
        Assert.Equal(3, Finish(WebRequest.GetTexture(address + "picture")).Texture!.Width);
        // Each version is requested twice but downloaded once, which the count of two calls below
        // confirms.
        foreach (int version in (int[])[1, 1, 2, 2])
        {
            var bundle = Finish(WebRequest.GetBundle(address + "bundle", version)).Bundle!;
            Assert.Equal([4, 5], bundle.LoadAll<Texture>().Select(texture => texture.Width));
            Assert.Empty(bundle.LoadAll<AudioClip>());
            var taken = bundle.LoadAll<Texture>()[0];
            bundle.Unload(withAssets: version == 2);
            // The variable still holds a reference. After unloading with assets, the comparison
            // has to report the destroyed texture as null.
            Assert.Equal(version == 2, taken == null);
        }
        Assert.Equal(2, asked.Count(path => path == "/bundle"));
        // A single file remains, so version 2 has replaced version 1 of the same address.
        string kept = Assert.Single(Directory.GetFiles(Path.Combine(Folders.Cache, "bundles")));
        // An incomplete file, left by a full disk or a crash, is downloaded again.
        File.WriteAllText(kept, "PK");
        Assert.Equal(2, Finish(WebRequest.GetBundle(address + "bundle", 2)).Bundle!.LoadAll<Texture>().Count);
        // A plain picture is accepted as a bundle too and yields one texture, here 3 by 2.
        Assert.Equal(2, Finish(WebRequest.GetBundle(address + "picture", 1)).Bundle!.LoadAll<Texture>()[0].Height);
        Assert.Empty(Errors);
    }
}
