/*
 * Checks how counted events decide a win and how they are ranked. The conditions are built on the
 * same statistics object that Count writes to, so a count can fulfil a condition without a further
 * call. xUnit creates a new instance per test, so the counters start empty.
 */
namespace Pavuro.Model.Tests;

public class WinningTest
{
    readonly GameStatCounterManager statistics = new();
    readonly WinningConditionManager conditions;

    public WinningTest() => conditions = new(statistics);

    [Fact]
    public void WinningConditions_ObjectsInWorld_DetermineWinner()
    {
        var star = new QBWorldObject { WorldObjectType = WorldObjectType.CollectibleItem };
        conditions.Follow(WorldObjectType.CollectibleItem, [star, star, star]);
        // Following a type again replaces the earlier objects: the limit is 2, not 5.
        conditions.Follow(WorldObjectType.CollectibleItem, [star, star]);
        Assert.Equal(2, conditions.GetSingletonWinnerConditionByType<AllCollectiblesCollected>()!.Limit);

        // Kills exceed the limit but must not count towards the collectibles.
        Count(GameStatCounterType.Kill, 9);
        Count(GameStatCounterType.Collectible);
        Assert.Empty(conditions.GetForfilledWinningConditions());
        Count(GameStatCounterType.Collectible);
        var won = Assert.IsType<AllCollectiblesCollected>(Assert.Single(conditions.GetForfilledWinningConditions()));
        Assert.Equal(2, won.InstigatorCounterTypeChangedEvent.Count);

        // Clears the counters as well as the fulfilled state, or the old count would win the next
        // round at once.
        conditions.Reset();
        Assert.False(won.Forfilled || conditions.WinningConditionFound);
        Assert.Equal(0, statistics.GetActorCount(GameStatCounterType.Collectible, QBTeam.Red, 7));
        // With nothing to collect the condition is dropped, as a limit of zero would make no sense
        // to reach.
        conditions.Follow(WorldObjectType.CollectibleItem, []);
        Assert.Null(conditions.GetSingletonWinnerConditionByType<AllCollectiblesCollected>());
    }

    [Fact]
    public void HighScores_PlayerInSeveralTeams_SumsScores()
    {
        Count(GameStatCounterType.Kill, 3);
        Count(GameStatCounterType.Kill, 2, QBTeam.Blue);
        Count(GameStatCounterType.Kill, 4, QBTeam.Blue, 8);
        // This score of 100 would lead every ranking, so its absence below shows that the server's
        // entry is left out.
        statistics.Update(GameStatCounterType.Kill, 0, QBTeam.Server, 100, -1, false);
        var scores = statistics.GetHighScores(GameStatCounterType.Kill, true, WinningConditionPresentStyle.OneWinner);
        // Player 7 has played for both teams.
        Assert.Equal([new(7, 5), new(8, 4)], scores.GenerateActorScores());
        // Blue has 2 + 4 = 6 from two players, Red 3 from one. The highest score comes first
        // unless byAscending is set.
        Assert.Equal([new(QBTeam.Blue, 6), new(QBTeam.Red, 3)], scores.GenerateTeamScores());
        Assert.Equal([new(8, 4), new(7, 5)], statistics.GetHighScores(GameStatCounterType.Kill, true,
            WinningConditionPresentStyle.OneWinner, byAscending: true).GenerateActorScores());
        Assert.Empty(statistics.GetHighScores(GameStatCounterType.Flag, true, WinningConditionPresentStyle.OneWinner).GenerateTeamScores());
    }

    void Count(GameStatCounterType type, int value = 1, QBTeam team = QBTeam.Red, int actor = 7) =>
        statistics.Increment(type, team, actor, value, -1, true);
}
