/*
 * Checks the tiers that players reach with points or gold, their JSON form, the limits on tier
 * rewards and the split of earnings between project members. Tiers builds a fresh calculator with
 * fixed thresholds, which a test may change freely. Pricing looks at the points and at the tier
 * already owned, and either can unlock a tier.
 */
using static Pavuro.Model.GamePassTier;
using static Pavuro.Model.TierLockState;

namespace Pavuro.Model.Tests;

public class TierTest
{
    /// <summary>
    /// Thresholds add up: Tier1 takes 500 points, Tier2 another 1000, Tier3 another 2000. With 833
    /// points, 333 count towards Tier2, so 667 remain and the gold price is 667 / 1000 * 200 =
    /// 133.4, rounded up to 134. Only the first tier not yet unlocked can be bought and gets
    /// cheaper; those above stay locked at full price.
    /// </summary>
    [Theory]
    // Crystals and current tier, then the remaining requirements of the tiers in crystals and gold.
    [InlineData(0, Tier0, false, PurchaseUnlock, 500, 100, Locked, 1000, 200, Locked, 2000, 400, Tier0)]
    [InlineData(499, Tier0, false, PurchaseUnlock, 1, 1, Locked, 1000, 200, Locked, 2000, 400, Tier0)]
    [InlineData(500, Tier0, false, Unlocked, 0, 0, PurchaseUnlock, 1000, 200, Locked, 2000, 400, Tier1)]
    [InlineData(800, Tier0, false, Unlocked, 0, 0, PurchaseUnlock, 700, 140, Locked, 2000, 400, Tier1)]
    [InlineData(833, Tier1, false, Unlocked, 0, 0, PurchaseUnlock, 667, 134, Locked, 2000, 400, Tier1)]
    [InlineData(100, Tier2, false, Unlocked, 0, 0, Unlocked, 0, 0, PurchaseUnlock, 2000, 400, Tier2)]
    [InlineData(9000, Tier0, false, Unlocked, 0, 0, Unlocked, 0, 0, Unlocked, 0, 0, Tier3)]
    [InlineData(800, Tier0, true, PurchaseUnlock, 500, 100, Locked, 1000, 200, Locked, 2000, 400, Tier1)]
    [InlineData(0, Tier3, true, Unlocked, 0, 0, Unlocked, 0, 0, Unlocked, 0, 0, Tier3)]
    public void TierPrice_PointsEarned_DecreasesUntilUnlocked(int points, GamePassTier own, bool isWithoutPoints,
        TierLockState state1, int points1, int gold1, TierLockState state2, int points2, int gold2, TierLockState state3, int points3,
        int gold3, GamePassTier reached)
    {
        var tiers = Tiers();
        // With this flag set, points no longer lower or unlock anything in the pricing, yet
        // GetUnlockedTier still counts them: 800 points give Tier1.
        tiers.GamePointVelocityIsZero = isWithoutPoints;
        var states = tiers.GetTierPricingState(points, own);
        Assert.Equal(Unlocked, states[Tier0].TierLockState);
        Assert.Equal([(state1, points1, gold1), (state2, points2, gold2), (state3, points3, gold3)],
            new[] { Tier1, Tier2, Tier3 }.Select(tier =>
                (states[tier].TierLockState, states[tier].RemainingGamePointRequired, states[tier].RemainingGoldPriceRequired)));
        // The base requirements stay the same however much was earned.
        Assert.Equal((1000, 200), (states[Tier2].GamePointRequirementBase, states[Tier2].GoldPriceRequirementBase));
        Assert.Equal(reached, tiers.GetUnlockedTier(points, own));
        // With rewards switched off, points unlock nothing and the owned tier is returned.
        tiers.GamePassRewardsActivated = false;
        Assert.Equal(own, tiers.GetUnlockedTier(points, own));
    }

    [Fact]
    public void TierData_SentAsJson_KeepsFormat()
    {
        string text = JsonText.Of(Tiers());
        // Property names are in camel case, but tiers used as dictionary keys keep their names
        // unchanged.
        Assert.StartsWith(
            """{"gamePassRewardsActivated":true,"gamePointVelocityIsZero":false,"welcomeReward":5,"progressionThresholds":{"Tier0":{"goldPriceRequirement":0,"gamePointRequirement":0,"estimatedRequiredPlaytime":"00:00:00"},""", text);
        Assert.Equal(text, JsonText.Of(JsonText.Read<PlayerTierStateCalculator>(text)));
        // A tier may be read from a number or a name. The meta data is not in the text, yet it
        // must be usable and report no claimed reward.
        var progress = JsonText.Read<PlayerPlanetData>("""{"previewGamePassTier":2,"gamePassTier":"Tier3"}""");
        Assert.Equal((Tier3, false),
            (progress.GetGamePassTierWithPreview(), progress.PlayerPlanetMetaData.DailyWelcomeRewardClaimedToday()));
        Assert.Equal("""{"xpTierRewards":{"xpTierRewards":{"Tier1":50,"Tier2":100,"Tier3":200}}}""",
            JsonText.Of(new GamePassProgressionDataObjectShared()));
    }

    /// <summary>
    /// The first problem found is reported, so the 5000 in the first row goes unmentioned, but
    /// correcting moves every value into 10 to 1000. A missing tier can't be corrected, hence null.
    /// </summary>
    [Theory]
    [InlineData("""{"Tier1":0,"Tier2":5000,"Tier3":200}""", "Reward removal is illegal", """{"Tier1":10,"Tier2":1000,"Tier3":200}""")]
    [InlineData("""{"Tier1":9,"Tier2":10,"Tier3":1000}""", "value <minVal", """{"Tier1":10,"Tier2":10,"Tier3":1000}""")]
    [InlineData("""{"Tier1":10,"Tier2":10,"Tier3":1001}""", "value > maxVal", """{"Tier1":10,"Tier2":10,"Tier3":1000}""")]
    [InlineData("""{"Tier1":10,"Tier2":10}""", "rewards count not matching", null)]
    public void TierRewards_OutsideLimits_AreRejectedOrCorrected(string rewards, string error, string? corrected)
    {
        GamePassTier[] tiers = [Tier1, Tier2, Tier3];
        var validator = new GamePassProgressionDataObjectSharedValidator(tiers.ToDictionary(tier => tier,
            _ => new RangeValidator<int>(10, 1000)), tiers.ToDictionary(tier => tier, _ => false));
        // Sent through JSON and back, so the checks below also prove that the limits survive it.
        validator = JsonText.Read<GamePassProgressionDataObjectSharedValidator>(JsonText.Of(validator));
        // Each validation reads its own object, so a correction can't leak from one call to the
        // other.
        Assert.Equal(error, Assert.Throws<ArgumentException>(() => validator.Validate(Read(), fixIfInValid: false)).Message);
        if (corrected != null)
            Assert.Equal(corrected, JsonText.Of(validator.Validate(Read(), fixIfInValid: true).XpTierRewards.XpTierRewards));

        GamePassProgressionDataObjectShared Read() =>
            new() { XpTierRewards = new() { XpTierRewards = JsonText.Read<Dictionary<GamePassTier, int>>(rewards) } };
    }

    [Fact]
    public void EarningsReport_SalesAdded_SplitsGoldBetweenMembers()
    {
        var report = new ProjectEarningsReport();
        for (int i = 0; i < 2; i++)
        {
            report.AddTierGoldRevenue(7, 9, Tier1, new Dictionary<int, bool> { [1] = false, [2] = true });
            report.AddGameBoosterGoldRevenue(1, 2, GameBoosterSettingType.Speed, new Dictionary<int, bool> { [2] = true });
        }
        // Members marked false get the first amount, those marked true the second. Each round
        // gives member 1 7 gold and member 2 9 + 2 = 11. Two rounds make 14 and 22, and the
        // project total is their sum, 36.
        Assert.Equal((36, 14, 22),
            (report.EarningsReport.TotalEarningsGold(), report.ProjectMemberEarningsReports[1].EarningsReport.TotalEarningsGold(),
            report.ProjectMemberEarningsReports[2].EarningsReport.TotalEarningsGold()));
        Assert.Equal(4, report.EarningsReport.GameBoosterEarningsGold["Speed"]);
    }

    /// <summary>
    /// The thresholds take gold first, then points, then playtime, while the rows above list points
    /// before gold.
    /// </summary>
    static PlayerTierStateCalculator Tiers() => new()
    {
        GamePassRewardsActivated = true, WelcomeReward = 5,
        ProgressionThresholds = new() { [Tier0] = new(), [Tier1] = new(100, 500, default), [Tier2] = new(200, 1000, default),
            [Tier3] = new(400, 2000, new(1, 30, 0)) },
    };
}
