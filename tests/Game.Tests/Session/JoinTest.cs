/*
 * Checks the life of a connection: joining and walking, losing the connection and coming back, and
 * two players who meet and part. The scripts wait for states such as accompanied, together, apart
 * and alone instead of fixed times, so each client proves that it notices what the other one does.
 */
namespace Pavuro.Game.Tests.Session;

/// <summary>Players join, meet and leave.</summary>
public sealed class JoinTest : StageFixture
{
    [Fact]
    public async Task Script_JoinsOwnServer_CanWalk()
    {
        var (code, output) = await Play("""
            join sample play as One
            until playing
            print joinstate
            until 1 s
            print position
            hold W 2
            print position
            leave
            """);
        Assert.True(code == 0, output);
        Assert.Contains("joinstate Playing", output);
        var places = Positions(output);
        // The first position is printed before W is held for two seconds, the second after it;
        // forward is towards larger Z here.
        Assert.True(places[1].Z > places[0].Z + 2, output);
    }

    [Fact]
    public async Task ConnectionLost_PlayerIsNotified_CanRejoin()
    {
        // The expected message has to be tolerated before unplug causes it.
        var (code, output) = await Play("""
            join sample play as One
            until playing
            tolerate "Client disconnected"
            unplug
            until text "The connection to the game was lost."
            click "Try again"
            until playing
            print players
            leave
            """);
        Assert.True(code == 0, output);
        Assert.Contains("players One", output);
    }

    [Fact]
    public async Task TwoPlayers_JoinWalkAndLeave_SeeEachOther()
    {
        // Two pauses before walking off and again before leaving, so that One can notice each
        // state in turn.
        var (code, output) = await Play("""
            join sample play as One
            until accompanied
            print players
            until playing
            stand 0 3 -122 180
            until together
            until apart
            until alone
            until text "Two left!"
            print notices
            leave
            """, """
            join sample play as Two
            until accompanied
            until playing
            stand 0 3 -120 0
            until together
            until 1 s
            down W
            until apart
            until 1 s
            leave
            """);
        Assert.True(code == 0, output);
        // Either order is fine, because it may depend on who joined first.
        Assert.Matches("players (One, Two|Two, One)", output);
        Assert.Contains("notices PlayerLeft \"Two left!\"", output);
    }
}
