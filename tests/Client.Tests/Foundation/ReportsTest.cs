/*
 * Checks where errors, statistics and log lines end up and what they contain. The constructor adds
 * a DebugLogHandler, and tests that use it directly call Initialize with its settings and report
 * address before they log. Depending on that address and on whether a game runs, a report goes to
 * a local file, a web service or the game server. Other tests send statistics to a MoodyServer or
 * run a whole session, and then search the log for secrets.
 */
using System.Collections.Concurrent;
using System.IO.Compression;
using System.Net;
using System.Net.Sockets;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Engine;
using Pavuro.Foundation;

namespace Pavuro.Client.Tests.Foundation;

public sealed class ReportsTest : FoundationFixture
{
    readonly DebugLogHandler handler;

    public ReportsTest() => handler = SceneObject.Create("Log").Add<DebugLogHandler>();

    /// <summary>
    /// A missing file reads as empty, so an empty result means that no report was saved.
    /// </summary>
    static string Reports => File.Exists(ErrorReportFile.Path) ? File.ReadAllText(ErrorReportFile.Path) : "";

    [Fact]
    public void ErrorReport_FiftyErrors_SentForFirstAndLast()
    {
        // No address is given, so reports go to the local file.
        handler.Initialize(new(), new());
        for (int i = 0; i < 5; i++)
            Log.Info($"line {i}");
        // This message causes no report of its own, but it shows up among the lines before the
        // next error.
        Log.Error("Fullscreen mode can only be enabled in the web player after clicking on the content.");
        Assert.Equal("", Reports);
        Log.Error("first");
        string first = Reports;
        Assert.Contains("Error: first", first);
        Assert.Contains(nameof(ErrorReport_FiftyErrors_SentForFirstAndLast), first);
        Assert.DoesNotContain("line 1", first);
        Assert.Matches("line 2 \n.*line 3 \n.*line 4 \n.* Error: Fullscreen", first);
        Assert.Contains("JoinState: QBGameController.Game is null", first);

        // Together with "first" these are 49 errors, and none of the 48 adds to the file. The
        // exception from the other thread is the fiftieth and brings the second report.
        for (int i = 2; i < 50; i++)
            Log.Error($"error {i}");
        Assert.Equal(first, Reports);
        var other = new Thread(() => Log.Exception(new InvalidOperationException("from another thread")));
        other.Start();
        other.Join();
        // The error was logged on another thread, so the main loop gets a frame before the file is
        // read.
        Loop.Frame(0.01f);
        // Reports are appended, so cutting off the first one leaves only the new text.
        string ongoing = Reports[first.Length..];
        Assert.Contains("[Ongoing error] InvalidOperationException: from another thread", ongoing);
        Assert.Contains("First Error: first", ongoing);
        Log.Error("error 51");
        Assert.Equal(first + ongoing, Reports);
    }

    [Fact]
    public async Task ErrorReport_AddressConfigured_IsSentToService()
    {
        using var service = new HttpListener();
        string place = $"127.0.0.1:{FindPort()}/";
        service.Prefixes.Add($"http://{place}");
        service.Start();
        var arrival = service.GetContextAsync();
        // The key stands before the @ sign, and the path ends in 1.
        handler.Initialize(new(), new($"http://publickey@{place}1"));
        Log.Error("something broke");
        var call = await arrival.WaitAsync(TimeSpan.FromSeconds(20), TestContext.Current.CancellationToken);
        // The report arrives compressed, so its text can be searched only after unpacking.
        using var body = new StreamReader(new GZipStream(call.Request.InputStream, CompressionMode.Decompress));
        string report = await body.ReadToEndAsync(TestContext.Current.CancellationToken);
        call.Response.Close();
        Assert.Contains("something broke", report);
        Assert.Contains("\"ReleaseName\":\"Pavuro\"", report);
        Assert.Contains(nameof(ErrorReport_AddressConfigured_IsSentToService), report);
        // A report that has an address is not saved locally as well.
        Assert.Equal("", Reports);
    }

    [Fact]
    public void ErrorReport_DuringGame_IsSentToServerWithCommonTitle()
    {
        AsyncWWWManager.Clock = TimeProvider.System;
        // The server may log from other threads than the test's.
        var told = new ConcurrentQueue<string>();
        using var run = new RunningGame(options => options.Log = told.Enqueue);
        run.Join();
        Log.Error("Failed to update dynamic font Arial 12");
        // The server gets the message without the font's name and size, so that errors about
        // different fonts share one title.
        run.Until(() => told.Any(line => line.Contains("Failed to update dynamic font")));
        Assert.DoesNotContain(told, line => line.Contains("font Arial"));
        Assert.Single(run.TakeErrors());
        Assert.Equal("", Reports);
    }

    [Fact]
    public void ErrorReport_InvalidAddress_IsSavedLocally()
    {
        // This text is not a usable web address, so the report falls back to the file.
        handler.Initialize(new(), new("nowhere"));
        Log.Error("something broke");
        Assert.Contains("something broke", Reports);
    }

    [Fact]
    public void ErrorReport_ConsoleFiltered_ContainsAllLines()
    {
        var console = new List<string>();
        // The sink is static. It is put back in the finally block, or later tests would write into
        // this list.
        var usual = Log.Sink;
        Log.Sink = (_, line) => console.Add(line);
        try
        {
            handler.Initialize(new() { UseProxyLogHandler = true, FilterLogTypeConsoleWrite = LogType.Warning }, new());
            Log.Info("quiet");
            Log.Warning("loud");
            Log.Error("broken");
            // After Shut the filter no longer applies, so even an info line reaches the console.
            handler.Shut();
            Log.Info("loud again");
        }
        finally
        {
            Log.Sink = usual;
        }
        // Lines that start with "broken" are left out, so the test does not fix how the console
        // shows an error.
        Assert.Equal(["loud", "loud again"], console.Where(line => !line.StartsWith("broken", StringComparison.Ordinal)));
        // The filter affects the console only: the report has the line that the console dropped.
        Assert.Contains("Log: quiet", Reports);
    }

    [Fact]
    public void Statistic_FirstSession_IsSentUnderFourNames()
    {
        using var server = new MoodyServer();
        StatsWrapper.Initialize(true, new() { IsEnabled = true, RegionKey = "R", Address = server.Address + "ok", EzKey = "Qw7kSecret" });
        StatsWrapper.Count("joined", 2);
        // In a first session one count is sent four times: with and without "fts", each with and
        // without "desktop".
        Until(() => server.Asked.Count == 4);
        foreach (string name in (string[])["R.u.joined", "R.u.desktop.joined", "R.u.fts.joined", "R.u.fts.desktop.joined"])
            Assert.Single(server.Asked, asked => asked.Body == $"account=Qw7kSecret&name={name}&count=2");
        // While disabled, the value is dropped. The next Initialize is not for a first session, so
        // its value is sent under two names, and 4 + 2 makes 6 requests.
        StatsWrapper.Initialize(false, new() { IsEnabled = false, Address = server.Address + "ok" });
        StatsWrapper.Value("FPS", 60);
        StatsWrapper.Initialize(false,
            new() { IsEnabled = true, RegionKey = "R", Address = server.Address + "missing", EzKey = "Qw7kSecret" });
        StatsWrapper.Value("FPS", 60);
        Until(() => server.Asked.Count == 6);
        // The last two requests get a 404, and even a logged failure must not show the key.
        Assert.DoesNotContain(Lines, line => line.Text.Contains("Qw7k"));
    }

    [Fact]
    public void Log_SessionRequestFails_ContainsNoSecrets()
    {
        AsyncWWWManager.Clock = TimeProvider.System;
        using var run = new RunningGame();
        using var service = new SessionService(run.Server);
        // The failing ping makes the client log an error and quit, which is when an address could
        // slip into the log.
        service.Instead["ping"] = (404, "");
        run.StartWith(service.Redirect(run.Server.CreateSessionPackage(new() { Player = "One" })));
        run.Until(() => QBGameControllerBase.GameSessionData is not null);
        var session = QBGameControllerBase.GameSessionData!;
        run.Until(() => Loop.Quitting);
        Assert.Contains(run.TakeErrors(), error => error.StartsWith("Ping failed", StringComparison.Ordinal));
        // The paths are compared without host and leading slash, so they are found in whatever
        // form an address is logged.
        string[] secrets = [session.token,
            .. new[] { session.pingURL, session.disconnectURL, session.reauthURL }.Select(address => new Uri(address).AbsolutePath[1..])];
        Assert.All(secrets, secret => Assert.DoesNotContain(Lines, line => line.Text.Contains(secret)));
    }

    [Fact]
    public void NamedLogger_ListedInSettings_WritesToLog()
    {
        string file = Path.Combine(Folders.Settings, "LogSetup.ini");
        Directory.CreateDirectory(Folders.Settings);
        // Only names in the first line count, separated by commas, and the empty name in between
        // does no harm. "Ignored" stands in the second line and stays silent like "Unknown".
        File.WriteAllText(file, "Wanted,,Other\nIgnored");
        var manager = new LoggerManager();
        manager.ApplySettingsFromIniFile(file);
        foreach (string name in (string[])["Wanted", "Ignored", "Unknown"])
            manager.GetLogger(name).Log("hello");
        Assert.Equal("[Wanted] hello", Assert.Single(Lines).Text);
    }

    /// <summary>
    /// HttpListener needs a definite port in its prefix. The probe gets a free one from the system
    /// and releases it on return, so that the service can take it.
    /// </summary>
    static int FindPort()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }
}
