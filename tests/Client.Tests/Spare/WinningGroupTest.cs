/*
 * Checks how winning conditions are combined and which ones may still be added to a game.
 * Conditions are created through a WinningConditionManager, which passes each factory the place it
 * belongs to, and they react to counts in the GameStatCounterManager given to it.
 */
using Pavuro.Model;
using Pavuro.Spare;

namespace Pavuro.Client.Tests.Spare;

public class WinningGroupTest
{
    [Fact]
    public void WinningGroup_AndOrMembers_NeedsAllOrAny()
    {
        var statistics = new GameStatCounterManager();
        var conditions = new WinningConditionManager(statistics);
        var both = conditions.CreateWinnerCondition(place => new WinningConditionAnd(place));
        // Children are attached to the group, so reaching one limit alone must not end the game.
        conditions.CreateWinnerConditionWithParent(both, place => new KillLimit(place, 1));
        conditions.CreateWinnerConditionWithParent(both, place => new OculusKillLimit(place, 1));
        statistics.Increment(GameStatCounterType.Kill, QBTeam.Red, 7, 1, -1, true);
        Assert.False(conditions.WinningConditionFound || both.Forfilled);
        statistics.Increment(GameStatCounterType.OculusKill, QBTeam.Red, 7, 1, -1, true);
        Assert.True(conditions.WinningConditionFound && both.Forfilled);
    }

    [Fact]
    public void WinningCondition_SecondKind_IsNotAllowedExceptTimeLimit()
    {
        var conditions = new WinningConditionManager(new());
        conditions.CreateWinnerCondition(place => new TimeLimit(place));
        // A time limit does not settle the kind, so another condition may join it. Once a kill
        // limit exists, more kill limits are allowed but a flag is not.
        Assert.True(conditions.IsItemAnAllowedWinningCondition(WorldObjectType.KillLimit));
        conditions.CreateWinnerCondition(place => new KillLimit(place, 1));
        Assert.True(conditions.IsItemAnAllowedWinningCondition(WorldObjectType.KillLimit));
        Assert.False(conditions.IsItemAnAllowedWinningCondition(WorldObjectType.Flag));
    }
}
