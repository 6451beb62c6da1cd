/*
 * Runs the request queue of AsyncWWWManager against a MoodyServer whose behaviour is chosen by the
 * start of the path, such as "slow", "flaky", "broken" or "hang". Requests end in Note, which
 * stores one text per callback in answers, while server.Asked records what arrived; comparing the
 * two shows retries, queueing and sharing. Until waits for a condition, and Advance moves the
 * clock by seconds, so long pauses cost no real time. A test must first wait until the queue has
 * reached the wanted state, and only then advance.
 */
using System.Diagnostics;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Engine;
using Pavuro.Foundation;
using static Pavuro.Foundation.WWWRequestPriority;

namespace Pavuro.Client.Tests.Foundation;

/// <summary>Tests the request queue with a real but unreliable server.</summary>
public sealed class WebRequestsTest : FoundationFixture
{
    readonly MoodyServer server = new();
    readonly List<string> answers = [];

    public override void Dispose()
    {
        server.Dispose();
        base.Dispose();
    }

    /// <summary>
    /// The path is appended directly to the server's address, so it has no leading slash.
    /// </summary>
    void Ask(string path, WWWRequestPriority priority = ExecuteWhileSyncronizing) =>
        AsyncWWWManager.WWWRequest(new GetRequest(server.Address + path, Note, priority));

    /// <summary>
    /// An error takes precedence over the text. A successful request has an empty Error, not null.
    /// </summary>
    void Note(WebRequest request) => answers.Add(request.Error.Length > 0 ? request.Error : request.Text);

    /// <summary>
    /// A 404 is final after one try, while a 503 or a cut connection is tried four times in all.
    /// "flaky" fails once and succeeds at the second try. A null answer means that only the number
    /// of tries is checked, not the error text.
    /// </summary>
    [Theory]
    [InlineData("slow", "slow", 1)]
    [InlineData("missing", "404 Not Found", 1)]
    [InlineData("flaky", "flaky", 2)]
    [InlineData("broken", "503 Service Unavailable", 4)]
    [InlineData("cut", null, 4)]
    public void Request_ServerSlowOrFailing_CallsBackOnce(string path, string? answer, int tries)
    {
        Ask(path + "/key-of-the-player?token=secret");
        // Seconds to wait before the second, third and fourth try. For "broken", all three pass
        // before the callback gets the error.
        int[] pauses = [10, 20, 30];
        for (int i = 1; i < tries; i++)
        {
            int tried = i;
            // Each failed try adds one such line to the log. Waiting for it ensures that the pause
            // has begun before the clock moves.
            Until(() => Lines.Count(line => line.Text.StartsWith("Content-Length", StringComparison.OrdinalIgnoreCase)) == tried);
            // Stops half a second early: at 9.5 of 10 seconds, three updates must not send
            // anything. The later step of one second then passes the limit.
            Advance(pauses[i - 1] - 0.5);
            for (int frame = 0; frame < 3; frame++)
                AsyncWWWManager.Update();
            Assert.Equal((i, 0), (server.Asked.Count, answers.Count));
            Assert.True(AsyncWWWManager.IsInTrouble);
            Advance(1);
        }
        Until(() => answers.Count > 0);
        Assert.Equal(tries, server.Asked.Count);
        if (answer is not null)
            Assert.StartsWith(answer, answers[0]);
        Assert.DoesNotContain(Lines, line => line.Text.Contains("secret") || line.Text.Contains("key-of"));
        // Only requests that fail in the end have an answer that differs from the path. Their log
        // line ends after the server's address, so the key and the token stay out of it.
        if (answer != path)
            Assert.Contains(Lines, line => line.Text == $"Failed url: {server.Address}…");
    }

    [Fact]
    public void Requests_MoreThanFour_WaitUnlessUrgent()
    {
        // Three urgent requests occupy three of the four places, so just one of the next four is
        // sent. That makes 4 requests at the server, with "late/0" as the only ordinary one.
        for (int i = 0; i < 3; i++)
            Ask($"late/urgent{i}", ExecuteIgnoreAllConstraints);
        for (int i = 0; i < 4; i++)
            Ask($"late/{i}");
        Ask("ok/in the world", WaitUntilSyncronizingIsDone);
        Until(() => server.Asked.Count == 4);
        // An urgent request ignores the limit. It becomes the fifth at the server and is answered
        // while the others still hang.
        Ask("ok/another urgent one", ExecuteIgnoreAllConstraints);
        Until(() => answers.Count == 1);
        Assert.Equal((5, 1), (server.Asked.Count, server.Asked.Count(asked => asked.Path is "late/0")));

        server.LateAnswers.Set();
        Until(() => answers.Count == 8);
        Assert.Equal(8, server.Asked.Count);
        // The request that waits for the end of synchronizing is sent only now, although places
        // have been free since the late answers came.
        QBGameControllerBase.JoinState = QBJoinState.Playing;
        Until(() => answers.Count == 9);
    }

    [Fact]
    public void CachedRequest_SameAddress_SharesDownload()
    {
        string address = server.Address + "slow/file";
        Action<WebRequest> goes = _ => answers.Add("gone");
        // This callback throws on purpose. The second subscriber of the same address must still
        // get its answer, and the exception must appear as a single error.
        AsyncWWWManager.WWWRequest(new CachedGetRequest(address, _ => throw new InvalidOperationException("broken callback"),
            ExecuteWhileSyncronizing));
        AsyncWWWManager.WWWRequest(new CachedGetRequest(address, Note, ExecuteWhileSyncronizing));
        AsyncWWWManager.WWWRequest(new CachedGetRequest(server.Address + "slow/other", goes, ExecuteWhileSyncronizing));
        AsyncWWWManager.UnsubscribeWWWRequest(goes);
        Until(() => server.Asked.Count == 2 && answers.Count == 1);
        // The file is cached by now, so the callback runs within this call, and the next line
        // needs no waiting.
        AsyncWWWManager.WWWRequest(new CachedGetRequest(address, Note, ExecuteWhileSyncronizing));
        Assert.Equal(["slow/file", "slow/file"], answers);
        Assert.Equal(1, server.Count("slow/file"));
        Assert.Contains("broken callback", Assert.Single(Errors));
    }

    [Fact]
    public void PostRequest_FormWithoutFile_IsSentWithFile()
    {
        var form = new WebForm();
        form.Add("name", "Größe");
        // The first try fails and the second succeeds, so the body is checked twice: a retry must
        // send the complete form again.
        AsyncWWWManager.WWWRequest(new PostRequest(server.Address + "flaky/form", form, Note, ExecuteIgnoreAllConstraints));
        Until(() => server.Asked.Count == 1 && Lines.Count > 0);
        Advance(11);
        Until(() => answers.Count == 1);
        Assert.All(server.Asked, asked => Assert.True(asked.Body.Contains("Größe") && asked.Body.Contains("binary")));
    }

    [Fact]
    public void StatisticsRequest_ServiceHangs_BlocksNothing()
    {
        StatsWrapper.Initialize(isFirstTimeSession: true, new() { IsEnabled = true, Address = server.Address + "hang/count" });
        StatsWrapper.Count("Playing", 1);
        StatsWrapper.Initialize(false, new());
        // Four hanging requests would fill the queue if they counted towards its limit. The next
        // request must still be answered, and quitting must not wait for them.
        Until(() => server.Count("hang/count") == 4);
        Ask("ok");
        Until(() => answers.Count == 1);
        bool quit = false;
        AsyncWWWManager.ShutDown(() => quit = true);
        AsyncWWWManager.Update();
        Assert.True(quit);
    }

    /// <summary>Quits through the game, or with the window's close button, after which there are no more frames.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Game_QuitWhileServicesHang_Exits(bool isAskedFor)
    {
        using var run = new RunningGame();
        run.Join();
        QBGameControllerBase.GameSessionData!.disconnectURL = server.Address + "hang/leave";
        Ask("hang/shop");
        Until(() => server.Count("hang/shop") == 1);
        // Measures real time, whereas Advance moves only the clock of the game. Passing 5.1
        // seconds there ends the waiting for the hanging services.
        long start = Stopwatch.GetTimestamp();
        if (isAskedFor)
            QBGameControllerBase.ApplicationQuit(null);
        else
            Loop.Quit();
        Until(() => server.Count("hang/leave") == 1);
        Advance(5.1);
        run.Until(() => Loop.Quitting);
        Assert.InRange(Stopwatch.GetElapsedTime(start).TotalSeconds, 0, 5);
    }

    [Theory]
    [InlineData("hang", "failed")]
    [InlineData("broken", "successfully")]
    [InlineData("slow", "successfully")]
    public void Shutdown_RequestRunning_WaitsUpToFiveSeconds(string path, string end)
    {
        bool quit = false, again = false;
        Ask(path, ExecuteIgnoreAllConstraints);
        // This request is still waiting when the shutdown begins, and another one follows
        // afterwards. Neither may reach the server, which sees a single request.
        Ask("ok", WaitUntilSyncronizingIsDone);
        Until(() => server.Asked.Count == 1);
        AsyncWWWManager.ShutDown(() => quit = true);
        AsyncWWWManager.ShutDown(() => again = true);
        Ask("ok");
        if (path == "hang")
        {
            // After exactly five seconds the shutdown still waits, and a millisecond more ends it.
            Advance(5);
            AsyncWWWManager.Update();
            Assert.False(quit);
            Advance(0.001);
        }
        Until(() => quit);
        Assert.Contains(Lines,
            line => line.Text == $"AsyncWWWManager {end} {(end == "failed" ? "to handle" : "handled")} all request on quit.");
        Assert.False(again);
        Assert.Single(server.Asked);
        Assert.Contains("Handle quit called twice", Errors);
    }
}
