/*
 * Reads the same level data from JSON in two capitalizations and expects equal results, which
 * shows that names are matched regardless of case.
 */
using Pavuro.Client.Progression;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Progression;

public class LevelDataTest
{
    [Theory]
    [InlineData("""{"XP":250,"Level":3,"XPLevelLimits":{"PrevXP":200,"NextXP":300,"Level":3},"BadgeUrlData":[{"Level":3,"FriendsLimit":50}]}""")]
    [InlineData("""{"xp":250,"level":3,"xpLevelLimits":{"prevXP":200,"nextxp":300,"level":3},"badgeurldata":[{"level":3,"friendsLimit":50}]}""")]
    public void LevelData_OtherCapitalization_IsRead(string answer)
    {
        var data = JsonText.ReadInAnyCase<InitialLevelData>(answer);
        Assert.Equal("BadgeUrlData.Length 1. Level 3. XP 250. XPLevelLimits Level 3. PrevXP 200. NextXP 300..", data.ToString());
        // The text above shows just the number of badges, so the limit inside is checked
        // separately.
        Assert.Equal(50, data.BadgeUrlData[0].FriendsLimit);
    }
}
