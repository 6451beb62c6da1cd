/*
 * Plays sessions against a server within the test and checks what the client then knows of tiers,
 * XP, levels, boosters, gold and daily rewards. The usual path is to join, wait with Until for the
 * data to arrive, change something on the server or in the client, and wait again for the effect.
 * Give and AskRoom act on the server's room, whereas assertions mostly read the client's static
 * managers. Because answers take frames to arrive, a value must be awaited before it is asserted
 * or used. Many tests end by checking that no errors were logged.
 */
using System.Numerics;
using System.Text.Json;
using Pavuro.Client.Avatars;
using Pavuro.Client.Inventory;
using Pavuro.Client.Progression;
using Pavuro.Client.ProgressionScreens;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Foundation;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Client.Tests.Progression;

/// <summary>The data about tiers, levels and boosters that screens read, as sent by the server.</summary>
public sealed class ProgressionTest : IDisposable
{
    const int Crystals = 40;

    /// <summary>
    /// The test framework creates an instance per test, so each begins with its own server and a
    /// new world from Game.
    /// </summary>
    readonly RunningGame run = new(options => options.SampleWorld = Game);

    public void Dispose() => run.Dispose();

    [Fact]
    public void PlayerProgress_CrystalsCollected_UpdatesTierLevelAndGold()
    {
        run.Join();
        run.Until(() => LevelingManager.IsInitialized);
        var player = QBGameControllerBase.LocalPlayer;
        // The player receives some crystals as a welcome, which make the first tier cheaper.
        run.Until(() => GamePassesManager.PlayerPlanetData is { ProgressionGamePoints: 2 });
        // Subscribed after the welcome crystals have arrived, so these aren't counted and the
        // first gift makes 1.
        int updates = 0;
        GamePassesManager.OnPlayerPlanetDataUpdated += () => updates++;
        Assert.True(GamePassesManager.GamePassesActive && GamePassProgressionController.IsProgressionEnabled);
        Assert.Equal((TierLockState.PurchaseUnlock, 40),
            (GamePassesManager.TierStates[GamePassTier.Tier1].TierLockState,
                GamePassesManager.TierStates[GamePassTier.Tier1].RemainingGoldPriceRequired));
        Assert.Equal((100, true),
            (GamePassProgressionController.GetXPReward(GamePassTier.Tier2), GamePassesManager.TogglePreviewState!.CanToggle));

        Give(10);
        run.Until(() => player.XPProgressData!.XP == 50);
        // The 12 points are the 2 welcome crystals and the 10 given.
        Assert.Equal((GamePassTier.Tier1, 12, 1),
            (GamePassesManager.PlayerPlanetData!.GamePassTier, player.PlayerPlanetData!.HighScoreGamePoints, updates));
        // With the next level, its XP range, badge and gold arrive.
        Give(10);
        // The gold is the initial 500 and the 40 that the animation announces for the level.
        run.Until(() => player.XPProgressData!.Level == 2 && player.UserProfileData.Gold == 540);
        // XP counts from the start of the level here: 50 of 150 are reached, so the share is a
        // third.
        Assert.Equal((2, 50, 150, 1 / 3f),
            (player.Level, player.XPProgressData!.XpRel, player.XPProgressData!.XpNextRel, player.XPProgressData!.Share));
        run.Until(() => QBGameControllerBase.Game.LevelRewardsManager.NextReward == (3, 60));
        run.Until(() => LevelRewardAnimation.Shown != null);
        Assert.Equal("40 GOLD!", LevelRewardAnimation.Shown!.GoldText.Value);
        Texture? badge = null;
        using (var shown = new BadgeOfLevel(texture => badge = texture))
        {
            // Level 2 follows before a frame has run, so the badge has to arrive although the
            // request for level 7 was replaced at once.
            shown.Set(7);
            shown.Set(2);
            run.Until(() => badge.OrNull() is not null);
        }
        Assert.Equal(200, BadgeManager.GetFriendsLimit(1000));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>On slow connections, the response of the level service can be faster than the messages about several rewards.</summary>
    [Fact]
    public void Level_ArrivesBeforeXp_IsShownWithoutErrors()
    {
        run.Join();
        run.Until(() => LevelingManager.IsInitialized);
        var player = QBGameControllerBase.LocalPlayer;
        // The server's profile gets all 300 XP at once, while the client hears of them below in
        // three messages of 100. The level service therefore answers 3 as early as the first
        // message.
        run.Server.Get<RewardStore>().Give(run.Server.Profiles.Find("One")!, "test", xp: 300, gold: 0);
        foreach (int xp in (int[])[100, 200, 300])
        {
            // The first argument is the new total and the third the gain. Were totals added up,
            // the XP would end at 600 and not at 300.
            player.AddXp(xp, XPRewardType.TierUnlockedReward, 100, 0);
            run.Until(() => player.XPProgressData!.Level == 3);
            // Some frames with each intermediate state, so that errors from showing level 3 with
            // too little XP would be logged.
            run.Frames(3);
        }
        Assert.Equal(300, player.XPProgressData!.XP);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// After an interruption, responses can arrive in another order or not at all. The bar used to stand still until the next level.
    /// </summary>
    [Fact]
    public void Level_AnswersLateOrMissing_CatchesUp()
    {
        const string Level = "xp_level/level/", Limits = "xp_level/xp_limits_data/";
        run.Join();
        run.Until(() => LevelingManager.IsInitialized);
        var player = QBGameControllerBase.LocalPlayer;
        using var service = new MoodyServer();
        // Records each change the player announces, so that a step back to level 2 would show as
        // an extra entry.
        var levels = new List<int>();
        player.OnLevelChanged += levels.Add;
        Answer("late/2/", 2);
        player.AddXp(120, XPRewardType.TierUnlockedReward, 100, 0);
        player.Level = 2;
        // Both requests, for level and limits, must be on their way before the address changes.
        // Otherwise they would go to the next one and not be late.
        run.Until(() => service.Asked.Count == 2);
        Answer("ok/3/", 3);
        player.AddXp(260, XPRewardType.TierUnlockedReward, 140, 0);
        run.Until(() => player.XPProgressData!.Level == 3);
        // The answers for level 2 are released after level 3 is in place. They must neither lower
        // the level nor announce it again.
        service.LateAnswers.Set();
        run.Frames(100);
        Assert.Equal([2, 3], levels);
        Assert.Equal(3, player.XPProgressData!.Level);

        // The requests for level 4 fail at first. Waiting for an error makes sure that this has
        // happened before a working address is set; the next XP message then has to fetch the
        // level again.
        Answer("missing/4/", 4);
        player.Level = 4;
        run.Until(() => run.TakeErrors().Length > 0);
        Answer("ok/4/", 4);
        player.AddXp(460, XPRewardType.TierUnlockedReward, 200, 0);
        run.Until(() => player.XPProgressData!.Level == 4);

        // Sets up the two files for a level and points the client to them. Call it before the
        // change that triggers the requests, since the mood is part of the address: "ok/3/" leads
        // to ok/3/xp_level/level/.
        void Answer(string mood, int level)
        {
            service.Files[mood + Level] = JsonSerializer.SerializeToUtf8Bytes(level);
            service.Files[mood + Limits] = JsonSerializer.SerializeToUtf8Bytes(Levels.LimitsOf(level));
            Urls.Init(service.Address + mood, Urls.StreamingAssets);
        }
    }

    /// <summary>If the date of the player's machine is wrong, the client requests crystals that the player already has.</summary>
    [Fact]
    public void WelcomeCrystals_Refused_AreNotAnnounced()
    {
        run.Join();
        // Shows that the notification does appear with this text; otherwise its absence below
        // would prove nothing.
        run.Until(IsAnnounced);
        run.Start("One");
        run.Until(() => GamePassesManager.PlayerPlanetData is { ProgressionGamePoints: 2 });
        // Dating the last claim back by a day makes the client believe that new crystals are due,
        // though the server has already given them. This must happen after the data has arrived
        // and before play begins.
        GamePassesManager.PlayerPlanetData!.PlayerPlanetMetaData.LastDailyWelcomeRewardClaim = DateTime.UtcNow.AddDays(-1);
        run.UntilPlaying();
        // Waits until the avatar has arrived, then watches 100 frames, as a notification could
        // come late.
        run.Until(() => QBGameControllerBase.LocalPlayer.PlayAvatar is { IsArriving: false });
        for (int i = 0; i < 100; i++)
        {
            run.Frames(1);
            Assert.False(IsAnnounced());
        }

        static bool IsAnnounced() => Scenes.FindFirst<ModalNotification>()?.Text.Value == "Welcome! Crystals for today: 2";
    }

    /// <summary>
    /// Follows a booster setting from the owner's client to the server and on to a second player.
    /// The steps build on each other: the value of 25 set during the playtest is the one that the
    /// other player later sees and buys.
    /// </summary>
    [Fact]
    public void Booster_ChangedByOwner_AppliesToPlayers()
    {
        run.Join(mode: QBGameMode.Edit);
        int changes = 0;
        GamePassProgressionController.OnGamePassesProgressionUpdate += () => changes++;
        GamePassProgressionController.SetXPReward(GamePassTier.Tier1, 5);
        // The reward reads 10 although 5 was set, and the change is reported once.
        Assert.Equal((10, 1), (GamePassProgressionController.GetXPReward(GamePassTier.Tier1), changes));
        var options = QBGameOptionDataObject.Present!;
        var speed = options.FindBooster("Speed")!;
        // During a playtest, the owner's new setting takes effect.
        float felt = 0;
        var tried = QBGameControllerBase.LocalPlayer.BoostController;
        // The callback reads the boost itself, so the value shows what the player has at that
        // moment. Activation calls it without a frame in between.
        tried.SubscribeToBoostChanged(BoostType.MovementSpeedFloatMultiplier, () => felt = tried.GetActiveBoosts()[0].Value);
        tried.ActivateBoost(BoostType.MovementSpeedFloatMultiplier);
        Assert.Equal(10, felt);
        ((PavuroSettingNumericBase<int>)speed.Setting).NumericValue = 25;
        options.UpdateSetting(speed);
        options.Submit();
        // The running boost must change to 25 without being activated again, and the server must
        // have the setting too. The second progression update comes from this submission.
        run.Until(() =>
            changes == 2 && felt == 25 && run.AskServer(world => new GameBoosterSettingsManager(DataOf(world)).ActiveSettingsList.Count) == 1);
        Assert.True(QBGameControllerBase.LocalPlayer.BoostController.HasAvailableBoosts());
        options.RemoveSetting(options.FindBooster("Speed")!);
        options.Submit();
        run.Until(() => run.AskServer(world => new GameBoosterSettingsManager(DataOf(world)).ActiveSettingsList.Count) == 0);
        // The same object is put back, still with 25, after the server has confirmed the removal.
        options.UpdateSetting(speed);
        options.Submit();
        run.Until(() => run.AskServer(world => new GameBoosterSettingsManager(DataOf(world)).ActiveSettingsList.Count) == 1);

        run.Join("Two");
        var boosts = QBGameControllerBase.LocalPlayer.BoostController;
        Assert.Equal("+25% Speed", boosts.GetAllBoosts().Single(boost => boost.BoostKey == "Speed").Description);
        var heard = new List<int>();
        boosts.BoostCountChanged += () => heard.Add(boosts.GetActiveBoosts().Count);
        boosts.ActivateBoost(BoostType.MovementSpeedFloatMultiplier);
        boosts.ActivateBoost(BoostType.ExtraHealthFloatMultiplier);
        boosts.RemoveAllBoosts();
        // Activating two boosts gives 1 and 2. Removing all of them reports each removal, hence 1
        // and 0.
        Assert.Equal([1, 2, 1, 0], heard);

        // Boosters that players have bought are still there after reconnecting.
        QBGameControllerBase.OperationRequests.Purchase(new(QBProductType.GameBooster, new(Choice: "Speed")));
        // The drop from 500 to 490 confirms the purchase. Reconnecting earlier could load the
        // profile without the booster.
        run.Until(() => QBGameControllerBase.LocalPlayer.UserProfileData.Gold == 490);
        run.Join("Two");
        Assert.Equal(["Speed"], QBGameControllerBase.LocalPlayer.BoostController.GetActiveBoosts().Select(boost => boost.BoostKey));
        Assert.Empty(run.TakeErrors());

        // Reads the options from the server's world, not from the client's copy. Single throws
        // unless there is exactly one such object.
        static DataDictionary DataOf(Server.World world) =>
            world.Objects.Single(thing => thing.WorldObjectType == WorldObjectType.GameOptionsDataObject).Data!;
    }

    /// <summary>
    /// The page announces two purchases, 100 and 200, so 300 gold is awaited. The client adds up
    /// what arrives and ignores what is spent: 250 isn't enough, -100 doesn't count, and 50 more
    /// completes the 300, even though the balance is then just 700.
    /// </summary>
    [Fact]
    public void BoughtGold_PaidOnWebPage_IsAwaited()
    {
        run.Join();
        var page = QBGameControllerBase.BrowserComm!;
        page.UserGoldUpdate("""{"currentGold":500,"goldAmountDelta":100}""");
        page.UserGoldUpdate("""{"currentGold":500,"goldAmountDelta":200}""");
        run.Until(() => Texts().Contains("Thank you for your purchase"));
        Change(250);
        run.Until(() => QBGameControllerBase.LocalPlayer.UserProfileData.Gold == 750);
        // Spending gold in the meantime doesn't matter.
        Change(-100);
        run.Until(() => QBGameControllerBase.LocalPlayer.UserProfileData.Gold == 650);
        // Checked after the balance has reached the client, so the message would have had its
        // chance to appear.
        Assert.DoesNotContain("Thank you for waiting", Texts());
        Change(50);
        run.Until(() => Texts().Contains("Thank you for waiting"));
        Assert.Empty(run.TakeErrors());

        // Joins the texts of all open screens, so a message is found wherever it is shown.
        static string Texts() => string.Concat(Scenes.FindFirst<UIStack>()!.Object.GetAllBelow<Text>().Select(text => text.Value));

        // Changes the profile on the server, then has the client ask for its gold, as the change
        // alone isn't awaited.
        void Change(int gold)
        {
            run.Server.Profiles.Find("One")!.Change(profile => profile.User.Gold += gold);
            QBGameControllerBase.OperationRequests.RequestUpdateGoldResponse();
        }
    }

    [Fact]
    public void DailyReward_PlayedTooShort_IsDenied()
    {
        run.Join();
        GameRewardData? reward = null;
        // The answer comes through a callback in a later frame, so Until has to keep the game
        // running until it is there.
        GameRewardService.Ask(answer => reward = answer);
        run.Until(() => reward is not null);
        Assert.Equal((true, 600, 50), (reward!.rewardEnabled, reward.timeInSeconds, reward.xp));
        Assert.False(Claim());
        // Counts minutes 1 to 9 for the player directly on the server instead of playing for the
        // 600 seconds.
        for (int minute = 1; minute < 10; minute++)
            AskRoom(room => room.Get<PlayTimeModule>().Count(room.Players[0], minute));
        Assert.True(Claim());

        // Other services confirm with different responses.
        using var other = new SessionService(run.Server);
        // From here on, claims go to the second service, whose answer is replaced for each case.
        QBGameControllerBase.GameSessionData!.gameRewardURL = other.Address + "thanks";
        // Success depends on the status first: 200 and 201 confirm even with an empty or
        // unreadable text. An explicit false or status 403 denies.
        foreach (var (status, text, expected) in (ReadOnlySpan<(int, string, bool)>)
            [(200, "", true), (201, "thanks", true), (200, "{}", true), (200, """{"rewarded":false}""", false), (403, "", false)])
        {
            other.Instead["thanks"] = (status, text);
            Assert.Equal(expected, Claim());
        }
        // Of all claims, just the one with status 403 logs an error; a refusal in the text is a
        // regular answer.
        Assert.StartsWith("403", Assert.Single(run.TakeErrors()));

        bool Claim()
        {
            // Null means that no answer has come yet, which false couldn't express.
            bool? isRewarded = null;
            GameRewardService.Claim(answer => isRewarded = answer);
            run.Until(() => isRewarded is not null);
            return isRewarded!.Value;
        }
    }

    /// <summary>
    /// Gives points to the first player in the room, so someone must have joined before.
    /// </summary>
    void Give(int points) => AskRoom(room => room.Get<TierModule>().Give(room.Players[0], points));

    /// <summary>
    /// The run's own method expects a result from the question, so true is returned for actions
    /// that have none.
    /// </summary>
    void AskRoom(Action<Room> question) => run.AskRoom(room =>
    {
        question(room);
        return true;
    });

    /// <summary>
    /// All crystals lie at one point 30 above the origin. The tests don't collect them but receive
    /// points through Give.
    /// </summary>
    static Server.World Game()
    {
        var world = SmallIsland.Create();
        for (int i = 0; i < Crystals; i++)
            world.Create(WorldObjectType.GamePoint, world.Root.Id, new Vector3(0, 30, 0));
        return world;
    }
}
