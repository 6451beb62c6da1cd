/*
 * Checks session logic that needs no running game: the round countdown, the join progress, the
 * package in the launch arguments and the session data. The countdown follows ServerTime.Clock,
 * which the constructor points at the field now, so a test moves time by changing that field. The
 * clock is static and outlives the test, so Dispose has to set it back to Time.Ticks.
 */
using System.Text;
using Pavuro.Client.Session;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Session;

public sealed class SessionStateTest : IDisposable
{
    int now;

    public SessionStateTest() => ServerTime.Clock = () => now;

    public void Dispose() => ServerTime.Clock = () => Time.Ticks;

    [Fact]
    public void RoundTimer_ClockWrapsAround_CountsDown()
    {
        var round = new QBNetworkGameStateListener();
        int announced = 0;
        round.OnGameStateChanged += () => announced++;
        now = int.MaxValue - 100;
        // The end of the round, now + 3000, is beyond int.MaxValue and wraps to a negative number,
        // so the time left has to be a wrapping difference.
        round.ChangeState(QBGameStateType.Round, now, 3000, fromSnapshot: true);
        Assert.Equal((0, 3, 1f), (announced, round.CountdownInSeconds, round.CountdownInPercentage));
        Pass(round, 1500);
        Assert.Equal((1500, 2), (round.TimeLeftMS, round.CountdownInSeconds));
        // 1500 ms were shown as 2 seconds, so seconds are rounded up. Now 3001 of 3000 ms have
        // passed, and the time left stops at 0 instead of -1.
        Pass(round, 1501);
        Assert.Equal((0, 0), (round.TimeLeftMS, round.CountdownInSeconds));
        round.ChangeState(QBGameStateType.RoundEnded, now, 10, fromSnapshot: false);
        Assert.Equal((1, QBGameStateType.RoundEnded), (announced, round.CurrentGameState));
    }

    [Fact]
    public void JoinProgress_WorldReceived_OnlyReportsArrival()
    {
        JoinUIUpdater.Reset();
        foreach (byte code in (byte[])[61, 73, 62, 62, 4, 63])
            JoinUIUpdater.UpdateJoinStateForUI((QBEventCodes)code);
        Assert.Equal([QBEventCodes.SetupUserPlayMode, QBEventCodes.GameSnapshotData, QBEventCodes.SetActorReady],
            JoinUIUpdater.JoinEventCodes);
    }

    [Theory]
    [InlineData("https://host/session/1", "https://host/session/1")]
    [InlineData("file:///etc/passwd", null)]
    [InlineData("session", null)]
    public void SessionPackage_SplitAcrossArguments_ReturnsWebAddressOnly(string address, string? expected)
    {
        string package = Convert.ToBase64String(Encoding.UTF8.GetBytes(address));
        // Four characters follow the first marker and the rest the second, so ReadPackage has to
        // join the pieces before decoding them.
        Assert.Equal(expected, QBGameControllerBase.ReadPackage(["pavuro", $"pavuroPackage:{package[..4]}", "--x",
            $"y pavuroPackage:{package[4..]}"]));
    }

    [Theory]
    [InlineData("no base64!")]
    [InlineData("")]
    public void SessionPackage_Invalid_ReturnsNull(string package) =>
        Assert.Null(QBGameControllerBase.ReadPackage([$"pavuroPackage:{package}"]));

    [Fact]
    public void SessionData_ValuesMissing_KeepsDefaults()
    {
        var session = JsonText.Read<GameSessionData>("""{"serverIP":"a:1","gameMode":"CharacterEditor","planetID":7,"more":1}""");
        Assert.Equal(("a:1", QBGameMode.CharacterEditor, 7, -1, "newProfileTokenNotSet"),
            (session.serverIP, session.gameMode, session.planetID, session.profileID, session.newToken));
        Assert.Equal("wss://a:19091", GameSessionData.WithPort("wss://a:443", 19091));
    }

    void Pass(QBNetworkGameStateListener round, int milliseconds)
    {
        // The sum passes int.MaxValue in the first call and must wrap instead of throwing.
        now = unchecked(now + milliseconds);
        Loop.Frame(0.01f);
        round.Update();
    }
}
