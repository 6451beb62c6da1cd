/*
 * Checks what players see and receive for levels, experience, played time, new-game gold, ads and
 * high scores. Each test joins a running game, changes either the server's profiles and room or
 * the client's managers, and waits with run.Until until the result shows. Further players are
 * simulated clients on the same server. The waits at the start matter: later steps use the
 * leveling data, the UI stack or the gold reward, which are not there right after joining. Some
 * tests change the speed of time or the server's clock to get past long countdowns.
 */
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.ProgressionScreens;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;
using Pavuro.Server;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.ProgressionScreens;

public sealed class LevelsTest : IDisposable
{
    /// <summary>
    /// Serves as a member and as a player's name, and is too long for the card in the lobby.
    /// </summary>
    const string LongName = "Bartholomäus Wolkenschaufler";

    /// <summary>
    /// Mia has to be a member, because the test of the boost notification expects her to bring 10%
    /// more experience.
    /// </summary>
    readonly RunningGame run = new(static options => options.Members = ["Mia", LongName]);

    public void Dispose() => run.Dispose();

    [Fact]
    public void LevelRewards_SeveralLevels_AreShownOnceInOrder()
    {
        run.Join();
        run.Until(() => LevelingManager.IsInitialized);
        var rewards = QBGameControllerBase.Game.LevelRewardsManager;
        // The levels are deliberately out of order. They must be shown as 3, 7 and 50.
        rewards.AddClaimedLevelRewards(new Dictionary<int, int> { [7] = 140, [3] = 60, [50] = 1000 });
        run.Until(() => LevelRewardAnimation.Shown != null);
        // One window goes through all three rewards. The reference is kept to recognize later that
        // the fourth comes in a new window.
        var shown = LevelRewardAnimation.Shown!;
        // Rewards that arrive meanwhile are shown afterwards.
        rewards.AddClaimedLevelRewards(new Dictionary<int, int> { [8] = 160 });
        foreach (string gold in (string[])["60 GOLD!", "140 GOLD!", "1 000 GOLD!"])
        {
            Assert.Equal(gold, shown.GoldText.Value);
            // Collects the reward on display and moves on to the next, so the text has to be
            // checked before.
            shown.OnShow();
        }
        run.Until(() => LevelRewardAnimation.Shown != null && LevelRewardAnimation.Shown != shown);
        Assert.Equal("160 GOLD!", LevelRewardAnimation.Shown!.GoldText.Value);
        // The gold was already in the account, but is only shown there when the player collects it.
        LevelRewardAnimation.Shown.OnShow();
        run.Until(() => Scenes.FindFirst<PlayerCurrentGoldAmountTracker>() is not null);
        run.Frames(2);
        var shownGold = Scenes.FindFirst<PlayerCurrentGoldAmountTracker>()!.GoldText;
        // The amount on display starts below the 500 in the account and counts up, so two frames
        // later it must not have arrived yet.
        Assert.InRange(int.Parse(shownGold.Value), 0, 499);
        run.Until(() => shownGold.Value == "500");
        // Gives another window time to open, which would mean that a reward is shown twice.
        run.Frames(30);
        Assert.True(LevelRewardAnimation.Shown == null);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>For example, the player dies while the reward is shown in the menu.</summary>
    [Fact]
    public void LevelReward_HiddenByOtherWindow_CanStillBeClaimed()
    {
        run.Join();
        run.Until(() => LevelingManager.IsInitialized);
        QBGameControllerBase.Game.LevelRewardsManager.AddClaimedLevelRewards(new Dictionary<int, int> { [3] = 60 });
        run.Until(() => LevelRewardAnimation.Shown != null);
        var stack = Scenes.FindFirst<UIStack>()!;
        var other = new SceneObject("Other") { Components = { new Image() } };
        // HideAll hides the reward's window beneath the new one, while its animation is still
        // under way.
        stack.Push(other, UIPushOption.HideAll, null, UIGroupFlags.Popup);
        run.Frames(2);
        stack.Close(other);
        // The button appears late in the animation, so this only succeeds if the animation goes on
        // after the interruption. The wait is longer for that reason.
        run.Until(() => LevelRewardAnimation.Shown!.ClaimButton.Object.IsActive, seconds: 20);
    }

    [Fact]
    public void LevelBadge_ExperienceGained_AnimatesBarAndLevel()
    {
        run.Join();
        run.Until(() => LevelingManager.IsInitialized);
        var badge = Scenes.FindFirst<LevelBadge>()!;
        run.Until(() => badge.Amount!.Value == "0 / 100");
        // The server's profile is changed along with the client's, so that both agree on 150
        // experience and level 2.
        run.Server.Profiles.Find("One")!.Change(profile => (profile.Xp, profile.Level) = (150, 2));
        QBGameControllerBase.LocalPlayer.AddXp(150, XPRewardType.TierUnlockedReward, 150, 0);
        // The bar must first fill up within the old level. That is why the text still ends in 100
        // at this point.
        run.Until(() => badge.XPBar.Progress > 0.6f);
        Assert.EndsWith(" / 100", badge.Amount!.Value);
        // The first level takes 100 of the 150 experience. The other 50 count towards the 150 of
        // the next, which fills a third of the bar.
        run.Until(() => badge.Amount!.Value == "50 / 150");
        Assert.Equal(1 / 3f, badge.XPBar.Progress, 0.01f);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The amount was broken into single digits, one below the other.</summary>
    [Fact]
    public void LobbyCard_LongNameAndMuchGold_ShortensOnlyName()
    {
        // The account gets its gold before the player joins, so the lobby shows the large amount
        // from the start.
        run.Server.Profiles.FindOrCreate(LongName).Change(static profile => profile.User.Gold = 12_500);
        run.Join(LongName);
        run.Until(() => Scenes.FindFirst<PlayerCurrentGoldAmountTracker>()?.GoldText.Value == "12 500");
        run.Frames(5);
        var (card, gold) = (Scenes.FindFirst<MeCard>()!, Scenes.FindFirst<PlayerCurrentGoldAmountTracker>()!.GoldText);
        // A text narrower than its preferred width would be wrapped or cut. The 0.1 allows for
        // rounding.
        Assert.InRange(gold.Rect.Width, gold.PreferredWidth - 0.1f, float.MaxValue);
        Assert.EndsWith("...", card.PlayerName.Value);
        var pill = gold.Object.Parent!.Rect;
        // Compares the right edges on the screen: the background of the amount must not stick out
        // of the card.
        Assert.InRange(pill.ToScreen(pill.Max).X, 0, card.Rect.ToScreen(card.Rect.Max).X + 0.1f);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The lobby creates its content before it is visible.</summary>
    [Fact]
    public void LevelRequirement_LoadedWhileHidden_IsVisibleLater()
    {
        run.Join();
        run.Until(() => LevelingManager.IsInitialized);
        var picture = new Image();
        var panel = new LevelRequirementPanel { LevelImage = picture };
        var hidden = new SceneObject("Hidden") { Components = { picture, panel } };
        // The object is inactive before it enters the scene, so the panel gets its level and loads
        // the picture without having been visible.
        hidden.SetActive(false);
        Scenes.FindFirst<UIStack>()!.Object.Children.Add(hidden);
        panel.SetLevel(3);
        run.Until(() => picture.Sprite.OrNull() is not null);
        hidden.SetActive(true);
        run.Frames(1);
        // Loading finished while the object was hidden, and the image must be switched on all the
        // same.
        Assert.True(picture.Enabled);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The text appears above the player's head for everybody. The initial level isn't announced.</summary>
    [Fact]
    public void OtherPlayer_ReachesLevel_IsCelebrated()
    {
        // Level 5 is in the profile before the player joins, which makes it the initial level that
        // must pass in silence.
        run.Server.Profiles.FindOrCreate("Two").Change(static profile => profile.Level = 5);
        run.Join();
        using var other = SimulatedClient.Join(run.Server, "Two");
        // The avatar arrives some time after joining. Until then Find returns null, and the
        // comparison with true counts that as not yet.
        run.Until(() => Find(other)?.SceneObject.GetAllBelow<AvatarLevelUp>().Any() == true);
        var text = Find(other)!.SceneObject.GetAllBelow<AvatarLevelUp>().First().LevelText;
        Reach(5);
        Assert.False(text.Enabled);
        Reach(6);
        Assert.Equal((true, "LEVEL 6"), (text.Enabled, text.Text));
        Assert.Empty(run.TakeErrors());

        // Changes the profile before the client reports the level, so that the report matches the
        // account, and returns once this client knows the new level.
        void Reach(int level)
        {
            run.Server.Profiles.Find("Two")!.Change(profile => profile.Level = level);
            other.Send(new ReportLevel(level));
            run.Until(() => QBGameControllerBase.Game.QBPlayerContainer[other.Actor].Level == level);
        }

        static QBWorldObjectClient? Find(SimulatedClient client) => QBGameControllerBase.WOCM.GetWorldObjectClient(client.AvatarId);
    }

    /// <summary>The notification's style and duration depend on the amount.</summary>
    [Theory]
    [InlineData("250", 0, "250 XP!", 5)]
    [InlineData(100, 1, "110 XP! (10 from boost)", 8)]
    public void XPNotification_BoostedByMembers_ShowsBoost(object amount, int members, string text, int seconds)
    {
        run.Join();
        run.Until(() => LevelingManager.IsInitialized);
        NotificationController.PushNotification(NotificationType.XP,
            new ParameterTable { [NotificationKey.Amount] = amount, [NotificationKey.Members] = members }, NotificationLifetime.Low);
        XPNotification? notice = null;
        run.Until(() => (notice = Scenes.FindFirst<XPNotification>()) != null);
        run.Until(() => notice!.Object.GetAllBelow<Text>().Exists(shown => shown.Value == text));
        Assert.Equal(seconds, (int)notice!.Lifetime);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Clicks beside the notification start the game instead.</summary>
    [Fact]
    public void AdNotification_ShownInLobby_CanBeClicked()
    {
        run.Join();
        run.Until(() => Scenes.FindFirst<UIStack>() is { StackReady: true });
        NotificationController.PushNotification(NotificationType.AdReady, NotificationLifetime.High);
        AdReadyNotification? notice = null;
        run.Until(() => (notice = Scenes.FindFirst<AdReadyNotification>()) != null);
        // Asks what a click at the notification's position would hit. It passes only when the hit
        // element belongs to the notification and nothing covers it.
        run.Until(() => Interface.Pick(notice!.Rect.ScreenPosition)?.GetAbove<AdReadyNotification>() == notice);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void XPBoostNotification_PlayerStartsPlaying_ListsMembers()
    {
        // Mia joins first, so her boost can already be known when the player is in the lobby.
        using var mia = SimulatedClient.Join(run.Server, "Mia");
        run.Join();
        run.Until(() => QBGameControllerBase.PlayModeUI is { InLobbyState: true } && XPBoostTracker.Boosters.Any());
        // Leaving the lobby is what brings up the notification, so the booster must be tracked
        // before this step.
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        XPBoostNotification? notice = null;
        run.Until(() => (notice = Scenes.FindFirst<XPBoostNotification>()) != null);
        Assert.Equal(("Mia", "+10%  XP"), (notice!.UserNameTexts[0].Value, notice.BoostAmountText.Value));
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void DailyReward_PlayerContinuesPlaying_IsCollected()
    {
        run.Join();
        run.Until(() => LevelingManager.IsInitialized);
        // The player has already played long enough in another session.
        run.Server.Profiles.Find("One")!.Change(profile =>
            profile.PlayTime = new() { Today = $"{DateTime.UtcNow:yyyy-MM-dd}", MinutesToday = 10, Last = 1, Playing = 10 });
        // The client reads the played time when it joins, so the changed profile only counts in a
        // new session.
        run.Join();
        run.Until(() => LevelingManager.IsInitialized && Scenes.FindFirst<GoldRewardNotification>() != null);
        Assert.True(SessionState.Get<TimedPlayReward>().IsClaimable);
        // Another one is waiting.
        NotificationController.PushNotification(NotificationType.GoldRewardReady, NotificationLifetime.High);
        // Collecting must remove the visible notification and also the one that waits behind it.
        RewardTracker.Collect();
        run.Frames(2);
        Assert.Null(Scenes.FindFirst<GoldRewardNotification>());
        run.Until(() => QBGameControllerBase.LocalPlayer.XPProgressData!.XP == 50);
        run.Until(() => RewardTracker.IsCollected && !SessionState.Get<TimedPlayReward>().RewardAvailable);
        // The second call must have no effect. The account stays at 50 experience, where another
        // reward would have raised it.
        RewardTracker.Collect();
        run.Frames(10);
        Assert.Equal(50, run.Server.Profiles.Find("One")!.Value.Xp);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>After a break, players were offered a reward that the server then refused.</summary>
    [Fact]
    public void DailyReward_PlayerIsIdle_CountdownPauses()
    {
        run.Join();
        var reward = SessionState.Get<TimedPlayReward>();
        run.Until(() => reward.RewardAvailable);
        // An active second moves the countdown by about a second, with wide bounds for slow
        // frames. After two idle minutes it must stand still, apart from a small tolerance.
        Assert.InRange(Pass(idleSeconds: 0), 0.5, 5);
        Assert.InRange(Pass(idleSeconds: 120), -0.2, 0.2);

        // The seconds by which the countdown has advanced in one second.
        double Pass(int idleSeconds)
        {
            QBGameControllerBase.GetModule<FlowModule>().AwayMonitor!.IdleSeconds = idleSeconds;
            // Lets the countdown notice the new idle time before the measurement starts.
            run.Frames(1);
            var (before, start) = (reward.Progress, Time.Real);
            run.Until(() => Time.Real > start + 1);
            // Progress is a share of the 600 seconds, so a difference of 0.005 means 3 seconds.
            return (reward.Progress - before) * 600;
        }
    }

    /// <summary>Players who had spent some minutes in the lobby were offered the reward before the server had counted enough.</summary>
    [Fact]
    public void DailyReward_PlayerIsInLobby_ServerCountsTime()
    {
        run.Join();
        run.Until(() => SessionState.Get<TimedPlayReward>().RewardAvailable);
        var account = run.Server.Profiles.Find("One")!;
        PassHalfMinute(idleSeconds: 120);
        // An idle player must not report any activity, so even after many frames the client still
        // has the old amount of gold.
        run.Frames(100);
        Assert.False(IsGoldKnown());
        PassHalfMinute(idleSeconds: 0);
        run.Until(IsGoldKnown, seconds: 20);

        // Adds a gold coin on the server only. The client's amount stays behind until the server
        // answers it, which makes the answer visible to the test.
        void PassHalfMinute(int idleSeconds)
        {
            QBGameControllerBase.GetModule<FlowModule>().AwayMonitor!.IdleSeconds = idleSeconds;
            account.Change(static profile => profile.User.Gold++);
            // The current clock is captured, so each call builds on the one before: two calls
            // advance the time by 62 seconds. The sum may wrap around, hence unchecked.
            var clock = ServerTime.Clock;
            ServerTime.Clock = () => unchecked(clock() + 31_000);
        }

        // The response to the message that shows the server that the player is active.
        bool IsGoldKnown() => QBGameControllerBase.LocalPlayer.UserProfileData.Gold == account.Value.User.Gold;
    }

    [Fact]
    public void NewGameGold_PlayedLongEnough_IsGranted()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.GoldRewardManager.CanGetGoldReward);
        var reward = QBGameControllerBase.GoldRewardManager;
        reward.StartGoldRewardCountdown();
        // The screen is copied, and the copy is kept in a variable because the same popup must
        // allow a second attempt after the refusal.
        var popup = RewardScreens.ClaimGold().Copy();
        Scenes.FindFirst<UIStack>()!.Push(popup, UIPushOption.Blocking, null, UIGroupFlags.InventoryUI);
        // The player hasn't played long enough yet.
        popup.Get<ClaimGoldRewardPopup>()!.TryClaimGold();
        run.Until(() => Scenes.FindFirst<NotificationPopup>() != null);
        Assert.False(reward.IsGoldRewardDone);
        Scenes.FindFirst<NotificationPopup>()!.FindAbove<IUIStack>()!.Pop();
        run.AskRoom(room =>
        {
            // Adds played time directly in the room, which is where the claim is checked.
            room.Get<PlayTimeModule>().Count(room.Players[0], 1);
            return true;
        });
        popup.Get<ClaimGoldRewardPopup>()!.TryClaimGold();
        run.Until(() => Scenes.FindFirst<GoldRewardUnlockedPopup>() != null);
        // The reward is 2 gold on top of the 500 that the player starts with.
        run.Until(() => QBGameControllerBase.LocalPlayer.UserProfileData.Gold == 502);
        Assert.True(reward.IsGoldRewardDone);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The key that opens the menu also closes its windows. Pressing it twice keeps the gold for later.</summary>
    [Fact]
    public void NewGameGold_OfferDeclined_IsLostOnlyIfConfirmed()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.GoldRewardManager.CanGetGoldReward && Scenes.FindFirst<UIStack>() is { StackReady: true });
        // Cancelling has to come first: once the player has confirmed, the gold is lost and there
        // is nothing left to offer.
        foreach (bool givesUp in (bool[])[false, true])
        {
            var popup = RewardScreens.ClaimGold().Copy();
            Scenes.FindFirst<UIStack>()!.Push(popup, UIPushOption.Blocking, null, UIGroupFlags.InventoryUI);
            popup.Get<ClaimGoldRewardPopup>()!.Decline();
            if (givesUp)
                Scenes.FindFirst<ConfirmationPopup>()!.Ok();
            else
                Scenes.FindFirst<ConfirmationPopup>()!.Cancel();
            // The popup closes in both cases. Only the answer decides whether the gold can still
            // be claimed.
            run.Until(() => popup.IsDestroyed && Scenes.FindFirst<ConfirmationPopup>() == null);
            Assert.Equal(!givesUp, QBGameControllerBase.GoldRewardManager.CanGetGoldReward);
        }
    }

    [Fact]
    public void GoldPopup_CountdownIsOver_OpensOnceWithTheMenu()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.GoldRewardManager.CanGetGoldReward && Scenes.FindFirst<UIStack>() is { StackReady: true });
        // The countdown ends while the player is in the game, so the popup has to wait for the
        // menu.
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        QBGameControllerBase.GoldRewardManager.StartGoldRewardCountdown();
        // Shortens the wait for the countdown. The scale is reset right after it, so the rest of
        // the test runs at normal speed.
        Time.Scale = 100;
        run.Until(() => QBGameControllerBase.GoldRewardManager.GetGoldRewardTimeLeft == 0);
        Time.Scale = 1;
        EnterMenu();
        // Keeping the gold closes the popup without giving up the claim. The next visit to the
        // menu must not open it again, but the offer there still can.
        Scenes.FindFirst<ClaimGoldRewardPopup>()!.Keep();
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        run.Frames(5);
        EnterMenu();
        Assert.Null(Scenes.FindFirst<ClaimGoldRewardPopup>());
        Scenes.FindFirst<GoldRewardMenuOffer>()!.Open();
        Assert.NotNull(Scenes.FindFirst<ClaimGoldRewardPopup>());
        Assert.Empty(run.TakeErrors());

        void EnterMenu()
        {
            QBGameControllerBase.PlayModeUI!.InLobbyState = true;
            // The popup opens some frames after the state changes, so callers can only look for it
            // after this wait.
            run.Frames(5);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void GoldPopup_RoundEndsWhileDead_Closes(bool isClaimed)
    {
        run.Join();
        run.Until(() => QBGameControllerBase.GoldRewardManager.CanGetGoldReward && Scenes.FindFirst<UIStack>() is { StackReady: true });
        QBGameControllerBase.GoldRewardManager.StartGoldRewardCountdown();
        Time.Scale = 100;
        run.Until(() => QBGameControllerBase.GoldRewardManager.GetGoldRewardTimeLeft == 0);
        Time.Scale = 1;
        // The step belongs to the death screen, which isn't open here, so inactive objects have to
        // be searched too.
        var step = Scenes.FindFirst<DeathUIController>()!.Object.GetBelow<GoldRewardDeathStep>(includeInactive: true)!;
        // Records whether the step has handed over to what follows it. The end of the round must
        // close the window without that.
        bool goesOn = false;
        Assert.True(step.TryShow(() => goesOn = true));
        run.Frames(3);
        Assert.NotNull(Scenes.FindFirst<ClaimGoldRewardPopup>());
        if (isClaimed)
        {
            // Without this played time the server would refuse the claim, and the popup awaited
            // below would not appear.
            run.AskRoom(room =>
            {
                room.Get<PlayTimeModule>().Count(room.Players[0], 1);
                return true;
            });
            QBGameControllerBase.OperationRequests.ClaimPlayingNewGameRewardedGold();
            run.Until(static () => Scenes.FindFirst<GoldRewardUnlockedPopup>() is not null);
        }
        // Raises the event for the end of the round by hand, without a winner.
        QBGameControllerBase.Game.OnWinningConditionFulfilled.All!.Invoke(null);
        Assert.True(Scenes.FindFirst<UIStack>()!.IsStackEmpty);
        // Closing the window by itself costs nothing: the gold can still be had unless it was
        // claimed before.
        Assert.Equal((false, !isClaimed), (goesOn, QBGameControllerBase.GoldRewardManager.CanGetGoldReward));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The end of a round may have closed the window, or the player has claimed the gold in another window of the game.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void NewGameGold_ClaimedWithoutWindow_IsNotOfferedAgain(bool elsewhere)
    {
        run.Join();
        run.Until(() => QBGameControllerBase.GoldRewardManager.CanGetGoldReward);
        run.AskRoom(room =>
        {
            room.Get<PlayTimeModule>().Count(room.Players[0], 1);
            return true;
        });
        if (elsewhere)
        {
            // The twin joins under the same name and so uses the same account. A return code of 0
            // shows that its claim was accepted.
            using var twin = SimulatedClient.Join(run.Server, QBGameControllerBase.LocalPlayer.Name);
            Assert.Equal(0, twin.Ask(new ClaimPlayingNewGameRewardedGold()).ReturnCode);
        }
        else
        {
            QBGameControllerBase.OperationRequests.ClaimPlayingNewGameRewardedGold();
        }
        // In the first case the client asked without a window, in the second it didn't ask at all.
        // Both times it must learn that the offer is over.
        run.Until(() => !QBGameControllerBase.GoldRewardManager.CanGetGoldReward);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void GoldAd_AvailableOnPage_IsOffered()
    {
        run.Join();
        (BrowserComm.EnableExternalCall, QBGameControllerBase.GameSessionData!.embedded) = (true, true);
        var offer = new SceneObject("Offer") { Components = { new AdOfferGold() } }.Copy().Get<AdOfferGold>()!;
        Assert.False(offer.IsAvailable);
        // The numbers count the calls to the page from 0, so the answers must follow the order in
        // which the offer made its calls.
        Answer(0, "available");
        Assert.True(offer.IsAvailable);
        offer.OnClick();
        // After a click the offer is withdrawn until the page has said again that an ad is
        // available.
        Assert.False(offer.IsAvailable);
        Answer(1, "available");
        Answer(2, "shouldReward");
        run.Until(() =>
            Scenes.FindFirst<UIStack>()!.Object.GetAllBelow<Text>().Exists(static text => text.Value.StartsWith("Thank you for watching")));
        Assert.Empty(run.TakeErrors());

        // The data is JSON inside a JSON string, hence the escaped quotes around the name of the
        // value.
        static void Answer(int call, string yes) => QBGameControllerBase.BrowserComm!
            .ExternalCallback($$"""{"callbackId":{{call}},"data":"{\"{{yes}}\":true}"}""");
    }

    [Fact]
    public void HighScores_PlayerInList_ScrollToPlayer()
    {
        run.Join();
        run.Until(() => Scenes.FindFirst<UIStack>() is { StackReady: true });
        var list = HighScoreScreens.List().Copy();
        Scenes.FindFirst<UIStack>()!.Push(list, UIPushOption.Blocking, null, UIGroupFlags.InventoryUI);
        int own = QBGameControllerBase.LocalPlayer.ProfileID;
        // The own entry is at index 38. Entry 1 has 40 points and entry 0 has 39, so the list
        // arrives unsorted on purpose.
        GamePassesHighScoreUpdateManager.UpdateHigscore(new()
        {
            TopRank = 57, HighScores =
                [.. Enumerable.Range(0, 40)
                    .Select(i => new HighScoreEntry { ProfileID = i == 38 ? own : 1000 + i, Username = $"{i}",
                        GamePoints = i == 1 ? 40 : 39 - i })],
        });
        var rows = list.GetAllBelow<GamePassesHighScoreElement>();
        // TopRank is the player's own rank: 57 at row 38 makes the first row 57 - 38 = 19. Sorted
        // by points, entry 1 comes before entry 0.
        Assert.Equal(["19: 1", "20: 0", "21: 2"], rows.Take(3).Select(row => $"{row.UserRankText.Value}: {row.UserNameText.Value}"));
        // The second to last row can't be centered, but must be visible.
        var (row, window) = (rows[38].Rect, list.GetBelow<ScrollView>()!.Viewport!);
        // Positions are only up to date after the layout has been rebuilt.
        Interface.Rebuild();
        Assert.InRange(window.ToLocal(row.ScreenPosition).Y, window.Min.Y, window.Max.Y);
        // The player's own row can't be clicked.
        Assert.False(rows[38].ButtonElement.Interactable);
        // A new list must not disturb the player, who is reading the first one.
        GamePassesHighScoreUpdateManager.UpdateHigscore(new() { TopRank = 1 });
        // The second list is empty, so if it were shown, the 40 rows would be gone.
        Assert.Equal(40, list.GetAllBelow<GamePassesHighScoreElement>().Count);
        Assert.Empty(run.TakeErrors());
    }
}
