/*
 * Checks in a running game how levels and experience are shown: the animation for claimed rewards,
 * the badge with its bar, and the notification. Each test joins and waits for LevelingManager,
 * then triggers the change on the client and follows what appears over the next frames.
 */
using Pavuro.Client.Progression;
using Pavuro.Client.Ranks;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Ranks;

public sealed class LevelsTest : IDisposable
{
    readonly RunningGame run = new();

    public void Dispose() => run.Dispose();

    [Fact]
    public void What_levels_have_brought_is_shown_once_from_the_lowest_on()
    {
        run.Join();
        run.Until(() => LevelingManager.IsInitialized);
        var rewards = QBGameControllerBase.Game.LevelRewardsManager;
        // The levels are deliberately out of order. They are expected as 3, 7 and 50, so as 60,
        // 140 and 1000 gold.
        rewards.AddClaimedLevelRewards(new Dictionary<int, int> { [7] = 140, [3] = 60, [50] = 1000 });
        run.Until(() => LevelRewardAnimation.Shown != null);
        var shown = LevelRewardAnimation.Shown!;
        // What comes meanwhile has its turn afterwards.
        rewards.AddClaimedLevelRewards(new Dictionary<int, int> { [8] = 160 });
        foreach (string gold in (string[])["60 GOLD!", "140 GOLD!", "1 000 GOLD!"])
        {
            Assert.Equal(gold, shown.GoldText!.Value);
            // OnShow moves the same animation on to its next reward.
            shown.OnShow();
        }
        // The reward for level 8 gets an animation of its own, so this waits for a different
        // object than the first.
        run.Until(() => LevelRewardAnimation.Shown != null && LevelRewardAnimation.Shown != shown);
        Assert.Equal("160 GOLD!", LevelRewardAnimation.Shown!.GoldText!.Value);
        LevelRewardAnimation.Shown.OnShow();
        // Leaves time for a repeated animation to appear.
        run.Frames(30);
        Assert.True(LevelRewardAnimation.Shown == null);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void A_gain_runs_into_the_bar_and_raises_the_badge_where_it_is_full()
    {
        run.Join();
        run.Until(() => LevelingManager.IsInitialized);
        var badge = Scenes.FindFirst<LevelBadge>()!;
        run.Until(() => badge.Amount!.Value == "0 / 100");
        // The server's profile gets the same total as the client: 100 of the 150 XP complete level
        // 1, and 50 remain in level 2.
        run.Server.Profiles.Find("One")!.Change(profile => (profile.Xp, profile.Level) = (150, 2));
        QBGameControllerBase.LocalPlayer.AddXp(150, XPRewardType.TierUnlockedReward, 150, 0);
        // Catches the bar on its way through the first level, when the amount must still be out of
        // 100.
        run.Until(() => badge.XPBar!.Progress > 0.6f);
        Assert.EndsWith(" / 100", badge.Amount!.Value);
        run.Until(() => badge.Amount!.Value == "50 / 150");
        // 50 of the 150 for the next level.
        Assert.Equal(1 / 3f, badge.XPBar!.Progress, 0.01f);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Whoever shows the amount decides by it how it looks, and how long it stays.</summary>
    [Theory]
    [InlineData("250", 0, "250 XP!", 5)]
    [InlineData(100, 1, "110 XP! (10 from boost)", 8)]
    public void Experience_that_members_have_raised_says_so(object amount, int members, string text, int seconds)
    {
        run.Join();
        run.Until(() => LevelingManager.IsInitialized);
        // The amount can be a text or a number. One member adds a tenth, so 100 becomes 110 with
        // 10 from the boost, while 250 without members stays the same.
        NotificationController.PushNotification(NotificationType.XP,
            new ParameterTable { [NotificationKey.Amount] = amount, [NotificationKey.Members] = members }, NotificationLifetime.Low);
        XPNotification? notice = null;
        run.Until(() => (notice = Scenes.FindFirst<XPNotification>()) != null);
        run.Until(() => notice!.Object.GetAllBelow<Text>().Exists(shown => shown.Value == text));
        Assert.Equal(seconds, (int)notice!.Lifetime);
        Assert.Empty(run.TakeErrors());
    }
}
