/*
 * Plays one round up to its kill limit with 19 simulated clients and a real one that joins late.
 * The score of 4 to 1 exists before the late client joins, so it must learn it from the server.
 * Two more kills then end the round.
 */
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Model;
using Pavuro.Server;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.GameModes;

public sealed class CrowdedRoundTest
{
    /// <summary>
    /// Includes the late player, so 19 clients are simulated.
    /// </summary>
    const int Players = 20;

    [Fact]
    public void Round_ManyPlayersAndLateJoiner_HasCorrectScoreAndWinner()
    {
        using var run = new RunningGame(options => options.SampleWorld = () =>
        {
            var world = SmallIsland.Create();
            world.Create(WorldObjectType.KillLimit, world.Root.Id, default, data: new() { { "killLimit", 6 } });
            return world;
        });
        var crowd = Enumerable.Range(1, Players - 1).Select(i => SimulatedClient.Join(run.Server, $"Player {i}")).ToArray();
        var (blue, red) = (crowd.Where(player => player.JoinAnswer!.Team == QBTeam.Blue).ToArray(),
            crowd.Where(player => player.JoinAnswer!.Team == QBTeam.Red).ToArray());
        for (int i = 0; i < 4; i++)
            red[i].Die(blue[0]);
        blue[1].Die(red[0]);

        run.Join("Late");
        var game = QBGameControllerBase.Game;
        run.Until(() => game.Players.Count == Players);
        Assert.Equal((4, 1), Score());
        // The team keeps the score of players who have left.
        blue[0].Dispose();
        run.Until(() => game.Players.Count == Players - 1);
        Assert.Equal((4, 1), Score());

        // Blue had 4 kills, so these two reach the limit of 6. The kills of the player who left
        // still count.
        red[5].Die(blue[2]);
        red[6].Die(blue[3]);
        run.Until(() => game.LastRoundResult != null);
        var result = game.LastRoundResult!;
        // The winning team lists one player fewer, because blue[0] has left.
        Assert.Equal(("Winner: Blue Team", 6, blue.Length - 1), (result.WinnerText, result.Score, result.Players.Count));
        Assert.Empty(run.TakeErrors());
        foreach (var player in crowd)
            player.Dispose();

        (int Blue, int Red) Score() => (ScoreOf(QBTeam.Blue), ScoreOf(QBTeam.Red));

        int ScoreOf(QBTeam team) => game.GameStatCounterManager.GetTeamCount(GameStatCounterType.Kill, team);
    }
}
