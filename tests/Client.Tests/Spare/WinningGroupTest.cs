using Pavuro.Model;
using Pavuro.Spare;

namespace Pavuro.Client.Tests.Spare;

public class WinningGroupTest
{
    [Fact]
    public void All_members_or_any_fulfil_a_group()
    {
        var statistics = new GameStatCounterManager();
        var conditions = new WinningConditionManager(statistics);
        var both = conditions.CreateWinnerCondition(place => new WinningConditionAnd(place));
        conditions.CreateWinnerConditionWithParent(both, place => new KillLimit(place, 1));
        conditions.CreateWinnerConditionWithParent(both, place => new OculusKillLimit(place, 1));
        statistics.Increment(GameStatCounterType.Kill, QBTeam.Red, 7, 1, -1, true);
        Assert.False(conditions.WinningConditionFound || both.Forfilled);
        statistics.Increment(GameStatCounterType.OculusKill, QBTeam.Red, 7, 1, -1, true);
        Assert.True(conditions.WinningConditionFound && both.Forfilled);
    }
}
