/*
 * Runs a client against a test server while something between them fails: packets get lost, ports
 * stay closed, tokens expire, or the session service gives bad answers. Most tests call
 * StartThroughService, which starts the client by way of a SessionService, and then set that
 * service's Change or Instead before they run frames. The outcome is read from static client
 * state, such as Loop.Quitting and the disconnect message, and from the number of requests that
 * the service counted. Because the connection settings are static too, Dispose puts them back.
 */
using System.Net;
using System.Net.Sockets;
using Pavuro.Client.Session;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Client.Tests.Session;

/// <summary>Joining and playing with a poor network, a failing server or a slow machine.</summary>
public sealed class FaultTest : IDisposable
{
    readonly RunningGame run = new();
    SessionService? service;

    public void Dispose()
    {
        (QBNetworkGame.ConnectTimeout, QBNetworkGame.AlternateUdpPort) = (3000, 27000);
        // Those of the simulated failures.
        run.TakeErrors();
        // The game ends first, so that the service still exists while the client shuts down.
        run.Dispose();
        service?.Dispose();
    }

    [Fact]
    public void Join_LossyNetwork_Succeeds()
    {
        StartThroughService();
        using var proxy = new LossyUdpProxy(PortOf(run), loss: 0.05, shortest: 20, longest: 200);
        // Replaces the server's address in the session response, so that the client talks to the
        // proxy without knowing it.
        service!.Change = session => session["serverIP"] = proxy.Address;
        run.UntilPlaying();

        // The server's time is read before and after the client's, so the range holds however long
        // the reading takes. With 5000 before and 5003 after, the client may say 4800 to 5203.
        int before = run.Server.Time, time = QBNetworkGame.ServerTimeInMilliSeconds;
        Assert.InRange(time, before - 200, run.Server.Time + 200);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void Join_FirstPortClosed_UsesAlternatePort()
    {
        using var elsewhere = new RunningGame();
        // A bound socket that nobody reads keeps its port occupied. Nothing can answer there, so
        // the first attempt has to run into its timeout.
        using var closed = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        closed.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        (QBNetworkGame.ConnectTimeout, QBNetworkGame.AlternateUdpPort) = (500, PortOf(elsewhere));
        StartThroughService(elsewhere);
        service!.Change = session => session["serverIP"] = closed.LocalEndPoint!.ToString();
        Log.Received += TakeTime;
        elsewhere.UntilPlaying();

        Assert.EndsWith($":{PortOf(elsewhere)}", QBGameControllerBase.GameSessionData!.serverIP);
        Assert.Contains("alternate port", Assert.Single(elsewhere.TakeErrors()));

        // Only the first attempt has such a short timeout.
        static void TakeTime(LogType type, string message, string stack)
        {
            if (!message.Contains("alternate port"))
                return;
            // The attempt on the closed port has only 500 ms. The log message marks the change to
            // the other port, and from then on a slow machine gets a minute.
            QBGameControllerBase.Game!.Peer.ConnectTimeout = 60_000;
            Log.Received -= TakeTime;
        }
    }

    [Fact]
    public void Join_AllPortsClosed_EndsGame()
    {
        // Keeps the wait short. The alternate port is still 27000, and the test only holds if no
        // game server listens there.
        QBNetworkGame.ConnectTimeout = 250;
        StartThroughService();
        service!.Change = session => session["serverIP"] = "127.0.0.1:1";
        run.Until(() => Loop.Quitting);
        Assert.Equal(1, service.Count("leave"));
        Assert.Contains("UDP port", QBGameControllerBase.DisconnectMessage!.Reason);
    }

    [Fact]
    public void Join_TokenExpired_RenewsToken()
    {
        // With a lifetime of zero, the first token has already expired when the client uses it.
        // Changing the lifetime in the first response makes the second token last.
        using var server = new RunningGame(options => options.TokenLifetime = TimeSpan.Zero);
        StartThroughService(server);
        // Only the first response arrives too late.
        service!.Change = _ => server.Options.TokenLifetime = TimeSpan.FromMinutes(10);
        server.UntilPlaying();
        Assert.Equal((2, 2), (service.Count("session"), QBGameControllerBase.ReAuthTries));
        Assert.Empty(server.TakeErrors());
    }

    [Fact]
    public void Join_TokenKeepsExpiring_GivesUpAfterThreeRenewals()
    {
        using var server = new RunningGame(options => options.TokenLifetime = TimeSpan.Zero);
        StartThroughService(server);
        server.Until(() => Loop.Quitting);
        // The four requests are the first one and three renewals.
        Assert.Equal((4, 0, 1), (service!.Count("session"), service.Count("ping"), service.Count("leave")));
    }

    [Fact]
    public void Connection_ClientStalls_StaysOpen()
    {
        bool stood = false;
        QBGameControllerBase.OnPostGameInit += StandStill;
        run.Start();
        run.UntilPlaying();
        Assert.True(stood);
        var game = QBGameControllerBase.Game;
        run.Frames(100);
        Assert.True(game.Peer.IsConnected);
        Assert.Same(game, QBGameControllerBase.Game);
        Assert.Empty(run.TakeErrors());

        // Longer than the server may be silent, because the connection must stay open without frames.
        void StandStill()
        {
            // Without this flag, the test would also pass if the handler had never run.
            stood = true;
            QBGameControllerBase.Game.Peer.DisconnectTimeout = 2500;
            Thread.Sleep(3000);
        }
    }

    [Fact]
    public void Client_ServerStops_EndsAndCanStartAgain()
    {
        foreach (var mode in (QBGameMode[])[QBGameMode.Play, QBGameMode.Edit, QBGameMode.Play])
        {
            run.Join("One", mode);
            run.RestartServer();
            run.Until(() => Loop.Quitting);
            run.Frames(2);
            run.Leave();
            // Losing the server may well log errors, but no exceptions. TakeErrors also empties
            // the list, so the check after the loop sees only the last join.
            Assert.DoesNotContain(run.TakeErrors(), error => error.Contains("Exception"));
        }
        run.Join();
        Assert.Empty(run.TakeErrors());
    }

    [Theory]
    [InlineData(404, "", "no longer valid")]
    [InlineData(200, "", "can't be reached")]
    [InlineData(200, "<html>Not today</html>", "can't be reached")]
    public void Start_SessionServiceFails_EndsGameWithReason(int status, string text, string reason)
    {
        StartThroughService();
        service!.Instead["session"] = (status, text);
        run.Until(() => Loop.Quitting);
        Assert.Contains(reason, QBGameControllerBase.DisconnectMessage!.Reason);
    }

    [Fact]
    public void Session_PingFails_Ends()
    {
        StartThroughService();
        service!.Instead["ping"] = (404, "");
        run.Until(() => Loop.Quitting);
        Assert.Equal((1, 1), (service.Count("ping"), service.Count("leave")));
    }

    /// <summary>As on some systems while the network is interrupted. The game used to end although the connection was still open.</summary>
    [Fact]
    public void Session_PingCannotResolveHost_Continues()
    {
        StartThroughService();
        service!.Change = session => session["pingURL"] = "http://nobody.invalid/";
        // Also stops when the game quits, so that a failure shows at the assertion below and not
        // as a timeout.
        run.Until(() => AsyncWWWManager.IsInTrouble || Loop.Quitting);
        run.UntilPlaying();
        Assert.False(Loop.Quitting);
        Assert.Empty(run.TakeErrors());
    }

    void StartThroughService(RunningGame? game = null)
    {
        game ??= run;
        service = new(game.Server);
        game.StartWith(service.Redirect(game.Server.CreateSessionPackage(new() { Player = "One" })));
    }

    static int PortOf(RunningGame game) => int.Parse(game.Server.GameAddress.Split(':')[1]);
}
