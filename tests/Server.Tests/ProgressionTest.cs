/*
 * Plays through the ways to earn and spend: crystals lead to tiers, tiers and play time to XP, XP
 * to levels, and levels to gold. Most tests let Game build the world, Join place players at its
 * crystals and Take collect some of them, and then compare what clients received with what the
 * server stored. Both helpers settle the client before they return, so received events can be
 * checked directly afterwards, while Await is for what may still be on its way. xUnit creates a
 * new instance per test case, so the crystals and the minute aren't shared between tests.
 */
using System.Net;
using System.Numerics;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server.Tests;

/// <summary>Tests tiers, XP, levels and gold: what players reach, buy and claim.</summary>
public class ProgressionTest
{
    /// <summary>
    /// Join reports this position and Game puts the crystals there, so players can collect them
    /// without moving.
    /// </summary>
    static readonly Vector3 here = new(0, 10, 0);

    /// <summary>
    /// The IDs in order of creation, filled by Game when the server builds its world. Take can only
    /// be used after that.
    /// </summary>
    readonly List<int> crystals = [];

    /// <summary>
    /// Goes on across calls of Play, so that no minute is counted twice.
    /// </summary>
    long minute = 1;

    [Fact]
    public void Crystals_Collected_UnlockTiersWithRewardsOncePerAccount()
    {
        using var server = new TestServer(options => options.SampleWorld = Game);
        using (var ann = Join(server, "Ann"))
        using (var twin = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit, "mine"))
        using (var bob = Join(server, "Bob"))
        {
            var told = ann.Await<GamePassProgressionSent>().Progression!;
            // Each number is what a tier needs beyond the one before: tier 1 is reached with 2
            // points, tier 2 with 2 + 2 = 4 and tier 3 with 4 + 4 = 8, which is all crystals of
            // the world.
            Assert.Equal([0, 2, 2, 4], told.PlayerTierStateCalculator.ProgressionThresholds.Values.Select(
                tier => tier.GamePointRequirement));
            Take(ann, 0, 2);
            // Two crystals cause separate changes. After the first one, the player is still in
            // tier 0.
            Assert.Equal((1, GamePassTier.Tier0),
                (ann.Received<PlayerPlanetDataChanged>().First().Progress.HighScoreGamePoints, ann.Received<PlayerPlanetDataChanged>()
                    .First().Progress.GamePassTier));
            Assert.Equal(GamePassTier.Tier1, ann.Received<PlayerPlanetDataChanged>().Last().Progress.GamePassTier);
            Assert.Equal(GamePassTier.Tier1,
                bob.Await<PlayerPlanetDataRemoteChanged>(change => change.Progress.HighScoreGamePoints == 2).Progress.GamePassTier);
            // Her first reward, so the total and the gain are both 50.
            Assert.Equal(new(50, XPRewardType.TierUnlockedReward, 50, 0), ann.Await<XpRewarded>());

            Take(ann, 2, 4);
            // Also where she is building at the same time.
            foreach (var client in new[] { ann, twin })
            {
                // The second tier gives 100, so the total is 50 + 100 = 150 in both worlds.
                Assert.Equal((150, 100),
                    (client.Await<XpRewarded>(reward => reward.Gained == 100).Xp, client.Received<XpRewarded>().Last().Gained));
                // Neither client has asked for its gold. The server sends it after the level has
                // added 40 to the initial 500.
                client.Until(() =>
                    client.Responses.Any(answer => answer.Code == QBOperationCodes.UpdateGold && answer.Read<GoldAnswer>().Gold == 540));
                Assert.Equal(3, client.Await<NextLevelGoldReward>(next => next.Reward.Level == 3).Reward.Level);
            }
            Assert.Equal(40, ann.Await<GoldRewardedForLevel>().Rewards.LevelGoldRewards[2]);

            // Players who reset their progress reach the same tier again, without rewards.
            server.Server.Profiles.Find("Ann")!.Change(profile => profile.User.IsAdmin = true);
            bob.Send(new ResetPlayerPlanetData());
            ann.Send(new ResetPlayerPlanetData());
            // Waits until the reset has arrived, as the points of the next round must start at 0.
            ann.Await<PlayerPlanetDataChanged>(change => change.Progress is { HighScoreGamePoints: 0, GamePassTier: GamePassTier.Tier0 });
            server.StartRound();
            // The same four crystals as before, which take her from 0 to 4 points and thus to tier
            // 2 again.
            Take(ann, 0, 4);
            Assert.Equal(GamePassTier.Tier2, ann.Received<PlayerPlanetDataChanged>().Last().Progress.GamePassTier);
        }
        // Happens after all clients have left. What the next client sees must come from stored
        // data.
        server.Restart();
        using var again = SimulatedClient.Join(server.Server, "Ann");
        Assert.Equal(GamePassTier.Tier2, again.Await<GamePassProgressionSent>().Progression!.PlayerPlanetData.GamePassTier);
        Assert.Empty(again.Received<GoldRewardedForLevel>());
        var account = server.Server.Profiles.Find("Ann")!.Value;
        // Still the values from before the reset: 50 + 100 XP, level 2 and 500 + 40 gold.
        Assert.Equal((150, 2, 540), (account.Xp, account.Level, account.User.Gold));
    }

    [Fact]
    public void TierRewards_OwnGameOrWeeklyLimit_AreNotGiven()
    {
        using var server = new TestServer(options => options.SampleWorld = Game);
        // A game without an owner isn't the guest's own game.
        using var guest = Join(server, null);
        Assert.True(guest.Await<GamePassProgressionSent>().Progression!.PlayerPlanetData.EarnsExperience);
        // Changed only now, because the guest had to join while the game had no owner. Ann joins
        // afterwards and plays her own game.
        server.Server.Worlds.Find("sample")!.Change(world => world.Owner = server.Server.Profiles.FindOrCreate("Ann").Value.Id);
        using var ann = Join(server, "Ann");
        using var bob = Join(server, "Bob");
        var rewards = server.Server.Get<RewardStore>();
        // Brings Bob close to the weekly limit of 5000 before he collects anything.
        Assert.True(rewards.Give(server.Server.Profiles.Find("Bob")!, "hard work", 4900, 0));
        foreach (var player in new[] { ann, bob, guest })
            Take(player, 0, 8);
        // Her own game still lets her reach all tiers. Only the XP is missing.
        Assert.Equal(GamePassTier.Tier3, ann.Received<PlayerPlanetDataChanged>().Last().Progress.GamePassTier);
        // 50 for the first tier. The 100 for the second exceed the weekly limit.
        bob.Await<XpRewarded>();
        // Gives a second reward time to arrive, so that a wrong one would show up in the XP below.
        bob.Settle();
        Assert.Equal((0, 4950), (server.Server.Profiles.Find("Ann")!.Value.Xp, server.Server.Profiles.Find("Bob")!.Value.Xp));
        // Clients show this correctly.
        Assert.True(ann.Received<PlayerPlanetDataChanged>().Last().Progress is { EarnsExperience: false, RewardedTiers: [] });
        Assert.True(bob.Received<PlayerPlanetDataChanged>().Last().Progress is { EarnsExperience: true,
            RewardedTiers: [GamePassTier.Tier1] });
        // The daily reward is 50 XP. At 4950 it fits exactly into the 5000, and with one more XP
        // it no longer does.
        Assert.True(PlayTimeModule.IsDailyLeft(server.Server, server.Server.Profiles.Find("Bob")!.Value));
        Assert.True(rewards.Give(server.Server.Profiles.Find("Bob")!, "more work", 1, 0));
        Assert.False(PlayTimeModule.IsDailyLeft(server.Server, server.Server.Profiles.Find("Bob")!.Value));
        // The guest has collected all crystals too, but isn't told about any progress.
        Assert.Empty(guest.Received<PlayerPlanetDataChanged>());
    }

    /// <summary>The server's clock was a year ahead. Here, the reward gets a later time instead.</summary>
    [Fact]
    public void WeeklyLimit_ClockWasAheadForAWhile_IgnoresRewardsFromThen()
    {
        using var server = new TestServer();
        // Exactly the limit is still accepted. After that, not even 1 XP fits.
        Assert.True(server.Server.Get<RewardStore>().Give(server.Server.Profiles.FindOrCreate("Ann"), "work", 5000, 0));
        Assert.False(IsAnythingLeft());
        // The test writes to the database file itself, so the server has to let go of it first.
        server.Server.Dispose();
        using (var file = new Database(Path.Combine(server.Options.DataFolder, "server.db")))
        {
            // Moves all rewards a year ahead, which is how they would look after the clock was set
            // back.
            file.Execute("UPDATE rewards SET time = @0", DateTime.UtcNow.AddYears(1).ToString("O"));
            file.Commit();
        }
        server.Restart();
        Assert.True(IsAnythingLeft());

        // Only asks whether 1 XP would fit and gives nothing. It looks up the store and the
        // account on each call, as the server is restarted in between.
        bool IsAnythingLeft() => server.Server.Get<RewardStore>().IsLeft(server.Server.Profiles.Find("Ann")!.Value, "more work", 1);
    }

    /// <summary>Players who had once opened the editor on the island earned nothing there anymore.</summary>
    [Fact]
    public void TierRewards_IncludedWorld_AreAlsoGivenToFirstBuilder()
    {
        using var server = new TestServer(options => options.SampleWorld = Game);
        server.Server.Worlds.Find("sample")!.Change(world => world.Edition = new("", null));
        // Ann is the first to open the editor, which makes her the owner, as the answer to her
        // next join shows.
        SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit).Dispose();
        using var ann = Join(server, "Ann");
        Assert.Equal(PlanetOwnershipType.Owner, ann.JoinAnswer!.Ownership);
        Take(ann, 0, 8);
        ann.Settle();
        // All three tiers: 50 + 100 for the first two, which leaves 200 for the third.
        Assert.Equal(350, server.Server.Profiles.Find("Ann")!.Value.Xp);
        Assert.True(ann.Received<PlayerPlanetDataChanged>().Last().Progress.EarnsExperience);
    }

    [Fact]
    public void Tier_Bought_MustBeNextAndCostsLessWithCrystals()
    {
        using var server = new TestServer(options => options.SampleWorld = Game);
        using var owner = SimulatedClient.Join(server.Server, "Eve", QBGameMode.Edit);
        using var ann = Join(server, "Ann");
        using var twin = SimulatedClient.Join(server.Server, "Ann");
        // Tier 2 isn't offered to a player who is still in tier 0.
        Assert.Equal(QBPurchaseReturnCode.ProductSubtypeNotSold, Buy(ann, 2).Code);
        Take(ann, 0, 1);
        // Removes the change caused by the crystal, so that Single below finds just the one from
        // the purchase.
        ann.Events.Clear();
        // One of the two crystals for tier 1 is already collected. The rest costs 25 of the 500
        // gold, and the purchase raises the points from 1 to the 2 that the tier needs.
        Assert.Equal((QBPurchaseReturnCode.Success, 475), Buy(ann, 1));
        // Clients read the progress as soon as the player has paid.
        Assert.Equal((GamePassTier.Tier1, 2),
            (ann.Received<PlayerPlanetDataChanged>().Single().Progress.GamePassTier, ann.Received<PlayerPlanetDataChanged>()
                .Single().Progress.ProgressionGamePoints));
        Assert.Equal(QBPurchaseReturnCode.AlreadyPurchased, Buy(ann, 1).Code);
        Assert.Equal(QBPurchaseReturnCode.AlreadyPurchased, Buy(twin, 1).Code);
        twin.Await<PlayerPlanetDataChanged>(change => change.Progress.GamePassTier == GamePassTier.Tier1);
        // 257 would become 1 if it were cut to a byte, and the answer would then be that tier 1 is
        // already purchased.
        foreach (int none in new[] { 0, 4, 257, -1 })
            Assert.Equal(QBPurchaseReturnCode.ProductSubtypeNotSold, Buy(ann, none).Code);
        server.Server.Profiles.Find("Ann")!.Change(profile => profile.User.Gold = 99);
        Assert.Equal(QBPurchaseReturnCode.InsufficientFunds, Buy(ann, 2).Code);
        // Asks the room itself, since a failed payment must not have raised the tier there. Eve is
        // in the edit world, so the first player is Ann.
        Assert.Equal(GamePassTier.Tier1, server.Ask(QBGameMode.Play,
            room => room.Get<TierModule>().ProgressOf(room.Players[0]).GamePassTier));
        // Tiers are sold to players, not to someone who is building.
        Assert.Equal(QBPurchaseReturnCode.ProductSubtypeNotSold, Buy(owner, 1).Code);

        static (QBPurchaseReturnCode Code, int? Gold) Buy(SimulatedClient client, int tier)
        {
            var answer = client.Ask(new PurchaseProduct(QBProductType.GamePassTier, new(Choice: tier)));
            return ((QBPurchaseReturnCode)answer.ReturnCode, answer.Read<PurchaseAnswer>().Gold);
        }
    }

    [Fact]
    public void HighScores_Requested_ShowPlayersWithSimilarRank()
    {
        using var server = new TestServer(options => options.SampleWorld = Game);
        var (store, world) = (server.Server.Get<ProgressStore>(), server.Server.Worlds.Find("sample")!.Value);
        // Integer division gives pairs the same score: players 10 and 11 both have 5 points,
        // player 60 alone has 30, and player 1 has 0.
        for (int i = 1; i <= 60; i++)
            store.Change(server.Server.Profiles.FindOrCreate($"Player {i}").Value, world,
                progress => progress.Game.HighScoreGamePoints = i / 2);
        using var ann = Join(server, "Player 10");
        // Players 12 to 60 have more points, which are 49, so player 10 has rank 50. Player 11 has
        // the same score but was added later and comes after.
        Assert.Equal(50, ann.Await<GamePassProgressionSent>().Progression!.PlayerPlanetData.Rank);
        ann.Send(new GetHighScoreList());
        var scores = ann.Await<HighScoresSent>().Scores;
        // Clients compute all ranks from the player's position in the list.
        Assert.Equal((50, 20, 5),
            (scores.TopRank, scores.HighScores.FindIndex(score => score.Username == "Player 10"), scores.HighScores[20].GamePoints));
        Assert.Equal(scores.HighScores.OrderByDescending(score => score.GamePoints), scores.HighScores);
        // The other list starts at rank 1 regardless of who asks, and has 40 entries here.
        ann.Send(new GetTopHighScoreList());
        Assert.Equal((1, 40, "Player 60"),
            (ann.Await<TopHighScoresSent>().Scores.TopRank, ann.Received<TopHighScoresSent>().Last().Scores.HighScores.Count,
            ann.Received<TopHighScoresSent>().Last().Scores.HighScores[0].Username));
        // Zoe has no points yet. Player 1 has none either and isn't listed, which leaves 59
        // players, and the last 20 of them start at rank 40.
        using var newcomer = Join(server, "Zoe");
        newcomer.Send(new GetHighScoreList());
        // The last 20 of 59.
        Assert.Equal((40, 20), (newcomer.Await<HighScoresSent>().Scores.TopRank, newcomer.Received<HighScoresSent>()
            .Last().Scores.HighScores.Count));
        // The player is notified immediately of passing others.
        Take(newcomer, 0, 8);
        // With 8 points, Zoe equals players 16 and 17 but comes after them. Players 16 to 60 are
        // 45, so her rank is 46.
        Assert.Equal(46, newcomer.Received<PlayerPlanetDataChanged>().Last().Progress.Rank);
    }

    [Fact]
    public async Task PlayTime_InTwoWorlds_IsRewardedOnce()
    {
        using var server = new TestServer(options => options.Members = ["Mia"]);
        // Set before Ann opens the editor, so that the world belongs to another account. Her own
        // profile has the ID 2, as used in the requests below.
        server.Server.Worlds.Find("sample")!.Change(world => world.Owner = 1);
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var twin = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        using var web = new HttpClient();
        // Ends with the name of the token, so that a right or a wrong one can be appended.
        string question = $"{ann.Text("gameRewardDataURL")}?profile_id=2&planet_id=1&token=";
        Assert.Contains("\"rewardEnabled\":true,\"timeInSeconds\":600,\"xp\":50", await web.GetStringAsync(question + ann.Text("token")));
        // The token is the right one except for its last character.
        Assert.Equal(HttpStatusCode.NotFound, (await web.GetAsync(question + twin.Text("token")[..^1] + "x")).StatusCode);
        // Nothing has been played yet, so this claim and the next two must give nothing. The first
        // reward that Ann receives is therefore the one for play time.
        Assert.Equal("{\"rewarded\":false}", await Claim());
        Assert.True(ann.Received<ProfileMetaDataSent>().Single().GameRewardsGold);
        Assert.NotEqual(0, ann.Ask(new ClaimPlayingNewGameRewardedGold()).ReturnCode);
        ann.Send(new ClaimRewardedAdXp(true));
        Play(10);
        // Ten minutes were counted in both worlds, but the reward of 20 XP comes once.
        Assert.Equal(new(20, XPRewardType.PlayModeRepeatPlayTime, 20, 0), ann.Await<XpRewarded>());

        Assert.Equal("{\"rewarded\":true}", await Claim());
        Assert.Equal("{\"rewarded\":false}", await Claim());
        Assert.Equal(50, ann.Await<RewardReceived>().Amount);
        Assert.Contains("\"rewardEnabled\":false", await web.GetStringAsync(question + ann.Text("token")));
        ann.Await<XpRewardedAdReady>();
        for (int i = 0; i < 2; i++)
        {
            ann.Send(new ClaimRewardedAdXp(true));
            // The first claim succeeds with return code 0. The second one must be refused, which
            // counts as 1.
            Assert.Equal(i, ann.Ask(new ClaimPlayingNewGameRewardedGold()).ReturnCode == 0 ? 0 : 1);
        }
        // 20 XP for play time and 50 for the daily reward leave 10 for all claims of the ad. The
        // gold has grown by 2, from a single successful claim.
        Assert.Equal((80, 502), (server.Server.Profiles.Find("Ann")!.Value.Xp, server.Server.Profiles.Find("Ann")!.Value.User.Gold));
        // First-time rewards are only given once.
        for (int i = 0; i < 2; i++)
        {
            Assert.Equal(i == 0 ? XPRewardType.SmallFirstTimeReward : XPRewardType.None,
                ann.Ask(new SetFirstTimeEvent(FirstTimeEvent.PM_LobbyState)).Read<FirstTimeEventAnswer>().Reward);
            // Marks the event as not done. The second attempt must still give no reward.
            ann.Send(new OverrideFirstTimeEvent(FirstTimeEvent.PM_LobbyState, false));
        }

        // Events of building only count for builders.
        Assert.Equal(XPRewardType.None, Learn(ann));
        // The attempt in the play world has not used up the reward, so the builder still gets it.
        Assert.Equal(XPRewardType.HugeFirstTimeReward, Learn(twin));

        // Members increase the XP of other players in the same world.
        using var mia = SimulatedClient.Join(server.Server, "Mia");
        Play(10);
        // One member in the world adds 2 to the usual 20 XP.
        Assert.Equal((22, 1), (ann.Await<XpRewarded>(reward => reward.MemberCount > 0).Gained,
            ann.Received<XpRewarded>().Last().MemberCount));
        // The notice has the amount without the addition for members, so 20 instead of 22.
        Assert.Equal(20, ann.Received<NotificationPosted>().Last(notice =>
            notice.Type == NotificationType.XP).Data.Read<XpNotice>().Amount);

        // A membership lasts a month.
        server.Server.Profiles.Find("Mia")!.Change(
            profile => profile.User.SubscriptionData.SubscriptionActivateTime -= TimeSpan.FromDays(31));
        // The type is read from the answer to a new join. 31 days are at least as long as any
        // month.
        using var later = SimulatedClient.Join(server.Server, "Mia");
        Assert.Equal(SubscriptionType.None, later.JoinAnswer!.UserProfile.SubscriptionData.SubscriptionType);

        static XPRewardType Learn(SimulatedClient client) =>
            client.Ask(new SetFirstTimeEvent(FirstTimeEvent.BM_CubeTutorialOutro)).Read<FirstTimeEventAnswer>().Reward;

        // Passes the minutes as numbers instead of waiting for them. Each minute is counted in
        // both worlds before the next one begins, as if Ann played and built at the same time.
        void Play(int minutes)
        {
            for (int i = 0; i < minutes; i++, minute++)
                foreach (var mode in new[] { QBGameMode.Play, QBGameMode.Edit })
                    server.Ask(mode, room =>
                    {
                        room.Get<PlayTimeModule>().Count(room.Players.First(player => player.Profile.Name == "Ann"), minute);
                        return true;
                    });
        }

        // Sends the same form each time, so only the state of the server decides about the result.
        async Task<string> Claim() => await (await web.PostAsync(ann.Text("gameRewardURL"),
            new FormUrlEncodedContent(new Dictionary<string, string> { ["token"] = ann.Text("token"), ["profile_id"] = "2",
                ["planet_id"] = "1" }))).Content.ReadAsStringAsync();
    }

    [Fact]
    public async Task DailyReward_WorldIsPublishedMeanwhile_IsGiven()
    {
        using var server = new TestServer();
        using var owner = SimulatedClient.Join(server.Server, "Eve", QBGameMode.Edit);
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        // Sets the ten minutes directly. Last is the current time in whole minutes, so the play
        // time counts as recent and from today.
        server.Server.Profiles.Find("Ann")!.Change(profile => profile.PlayTime =
            new() { Today = $"{DateTime.UtcNow:yyyy-MM-dd}", MinutesToday = 10, Last = DateTime.UtcNow.Ticks / TimeSpan.TicksPerMinute });
        Assert.Equal(0, owner.Ask(new PublishPlanet(false)).ReturnCode);
        ann.Await<WorldRepublished>();
        using var web = new HttpClient();
        // Address and token are those that Ann's client already had. They must stay valid after
        // the world was published again.
        var answer = await web.PostAsync(ann.Text("gameRewardURL"), new FormUrlEncodedContent(new Dictionary<string, string>
            { ["token"] = ann.Text("token"), ["profile_id"] = $"{server.Server.Profiles.Find("Ann")!.Value.Id}", ["planet_id"] = "1" }));
        Assert.Equal("{\"rewarded\":true}", await answer.Content.ReadAsStringAsync());
        ann.Await<RewardReceived>();
    }

    /// <summary>The client started its countdown before midnight.</summary>
    [Theory]
    [InlineData(false, 1, true)]
    [InlineData(true, 1, false)]
    [InlineData(false, 60, false)]
    public void DailyReward_PlayerPlaysAtMidnight_IsGivenIfNotYesterday(bool hadYesterday, int minutesAgo, bool isGiven)
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        string yesterday = $"{DateTime.UtcNow.AddDays(-1):yyyy-MM-dd}";
        var account = server.Server.Profiles.Find("Ann")!;
        // The reason contains the date, so a reward without XP or gold is enough to mark
        // yesterday's as given.
        if (hadYesterday)
            Assert.True(server.Server.Get<RewardStore>().Give(account, $"daily {yesterday}", 0, 0));
        long now = DateTime.UtcNow.Ticks / TimeSpan.TicksPerMinute;
        // Nine of the ten minutes were played yesterday. They only carry over if the last one was
        // a moment ago, not an hour, and yesterday's reward is still open.
        account.Change(profile => profile.PlayTime = new() { Today = yesterday, MinutesToday = 9, Last = now - minutesAgo });
        // One minute is missing if the nine count, which makes 60 seconds. Otherwise the player
        // starts again with 600.
        Assert.Equal(isGiven ? 60 : 600, PlayTimeModule.SecondsToDaily(server.Server, account.Value));
        Assert.Equal(isGiven, server.Ask(QBGameMode.Play, room =>
        {
            // Counts the tenth minute, without which the claim would fail in all cases.
            room.Get<PlayTimeModule>().Count(room.Players[0], now);
            return room.Get<PlayTimeModule>().ClaimDaily(room.Players[0]);
        }));
    }

    [Fact]
    public void PricesAndRewards_NotByOwnerOrOutOfRange_AreRejected()
    {
        using var server = new TestServer();
        // Eve opens the editor first and may change the settings. Bob can't, although he is
        // building in the same world.
        using var eve = SimulatedClient.Join(server.Server, "Eve", QBGameMode.Edit);
        using var bob = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);
        var (rewards, options) = (Find(WorldObjectType.GamePassProgressionDataObject), Find(WorldObjectType.GameOptionsDataObject));
        const string Key = GamePassProgressionDataObjectShared.Key;
        // In order: too much XP, none, text that isn't valid JSON, and rewards for one tier only.
        foreach (string text in new[] { Rewards(51), Rewards(0), "{}x", """{"xpTierRewards":{"xpTierRewards":{"Tier1":50}}}""" })
            eve.Send(new UpdateWorldObjectDataPartial(rewards.Id, new() { [Key] = text }));
        eve.Send(new UpdateWorldObjectDataPartial(rewards.Id, new() { [GamePassProgressionDataObjectShared.EnabledKey] = true }));
        eve.Send(new UpdateWorldObjectDataPartial(options.Id, Price(51)));
        bob.Send(new UpdateWorldObjectDataPartial(rewards.Id, new() { [Key] = Rewards(10) }));
        bob.Send(new UpdateWorldObjectDataPartial(options.Id, Price(5)));
        eve.Settle();
        bob.Settle();
        // Bob would have been told about an accepted change by Eve. Both clients have settled, so
        // none is still on its way.
        Assert.Empty(bob.Received<WorldObjectDataChanged>());
        eve.Send(new UpdateWorldObjectDataPartial(rewards.Id, new() { [Key] = Rewards(30) }));
        eve.Send(new UpdateWorldObjectDataPartial(options.Id, Price(20)));
        bob.Await<WorldObjectDataChanged>(change => change.Object == options.Id);

        // Tiers are switched on when there is something to collect.
        Assert.Equal(false, rewards.Data![GamePassProgressionDataObjectShared.EnabledKey]);
        server.Ask(QBGameMode.Edit, room => room.World.Create(WorldObjectType.GamePointChest, room.World.Root.Id, here).Id);
        server.Clock.Pass(1000);
        // Skips the change of the reward text from above, which contains Key. The remaining one
        // has a single value, the switch.
        Assert.Equal(true, bob.Await<WorldObjectDataChanged>(
            change => change.Object == rewards.Id && !change.Data.ContainsKey(Key)).Data.Values.Single());
        Assert.Equal([0, 7, 8, 15], bob.Await<PlayerTierStateCalculatorChanged>().Calculator.ProgressionThresholds.Values.Select(
            tier => tier.GamePointRequirement));

        using var ann = SimulatedClient.Join(server.Server, "Ann");
        // Costs 20 of the initial 500 gold. The repeated purchases below still show 480, so they
        // are accepted without taking gold again.
        Assert.Equal(0, Buy("Speed").ReturnCode);
        // The first response was late, so the player has bought it again, also in another window.
        Assert.Equal(480, Buy("Speed").Read<PurchaseAnswer>().Gold);
        using (var second = SimulatedClient.Join(server.Server, "Ann"))
            Assert.Equal(480, Buy("Speed", second).Read<PurchaseAnswer>().Gold);
        // The world has a price for Speed only.
        Assert.Equal((int)QBPurchaseReturnCode.ProductSubtypeNotSold, Buy("Health").ReturnCode);

        // Boosters last for one life, even with interruptions, unless the player keeps them on death.
        using (var again = SimulatedClient.Join(server.Server, "Ann"))
        {
            Assert.Equal(["Speed"], ((PlayModeSetup)again.Setup!).Boosters!);
            // Dying alone doesn't remove the booster, as the next client still has it. It is lost
            // when a client sends LoseBoosters.
            again.Die(ann);
        }
        using (var kept = SimulatedClient.Join(server.Server, "Ann"))
        {
            Assert.Equal(["Speed"], ((PlayModeSetup)kept.Setup!).Boosters!);
            // The player has died, and bought it again before they continued.
            kept.Send(new LoseBoosters(["Speed"]));
            kept.Settle();
        }
        using (var lost = SimulatedClient.Join(server.Server, "Ann"))
        {
            Assert.Equal(["Speed"], ((PlayModeSetup)lost.Setup!).Boosters!);
            lost.Send(new LoseBoosters());
            lost.Settle();
        }
        using var later = SimulatedClient.Join(server.Server, "Ann");
        Assert.Empty(((PlayModeSetup)later.Setup!).Boosters!);
        // Now the booster is really gone, so buying it takes another 20 gold.
        Assert.Equal(460, Buy("Speed").Read<PurchaseAnswer>().Gold);

        ReceivedResponse Buy(string booster, SimulatedClient? buyer = null) =>
            (buyer ?? ann).Ask(new PurchaseProduct(QBProductType.GameBooster, new(Choice: booster)));

        // Fails unless the world has exactly one object of the type.
        QBWorldObject Find(WorldObjectType type) => bob.World.WorldObjects.Values.Single(thing => thing.WorldObjectType == type);

        // Replaces the digits 50 wherever they occur in the default settings, so 30 gives a valid
        // text and 51 one that is just too high.
        static string Rewards(int first) => JsonText.Of(new GamePassProgressionDataObjectShared()).Replace("50", $"{first}");

        // Only the value of gsk differs between calls, and it is what the purchase costs.
        static DataDictionary Price(int gold) => new()
        {
            [GameBoosterPrototypeSettingsManager.Root] =
                new DataDictionary { ["Speed"] = new DataDictionary { ["sk"] = 10, ["gsk"] = gold, ["tsk"] = 600 } },
        };
    }

    [Fact]
    public void Booster_PlayerLosesConnectionOrServerStopsAfterLongLife_IsKeptForAWhile()
    {
        using var server = new TestServer(options => options.SampleWorld = () =>
        {
            var world = SmallIsland.Create();
            world.SetData(world.FindOrCreate(WorldObjectType.GameOptionsDataObject), new() { [GameBoosterPrototypeSettingsManager.Root] =
                new DataDictionary { ["Speed"] = new DataDictionary { ["sk"] = 10, ["gsk"] = 20, ["tsk"] = 600 } } });
            return world;
        });
        // Stays in the world to notice when Ann has left.
        using var bob = SimulatedClient.Join(server.Server, "Bob");
        Play(client => Assert.Equal(0, client.Ask(new PurchaseProduct(QBProductType.GameBooster, new(Choice: "Speed"))).ReturnCode),
            isLong: true);
        // Eleven minutes passed while Ann was connected, and the booster is still there when she
        // returns.
        Play(client => Assert.Equal(["Speed"], ((PlayModeSetup)client.Setup!).Boosters!), isLong: false);
        // This time the eleven minutes pass while she is away, so the booster ends. The second
        // visit makes sure that the first hasn't brought it back.
        PassTime();
        for (int i = 0; i < 2; i++)
            Play(client => Assert.Empty(((PlayModeSetup)client.Setup!).Boosters!), isLong: false);

        // The host restarts the server.
        using (var ann = SimulatedClient.Join(server.Server, "Ann"))
        {
            Assert.Equal(0, ann.Ask(new PurchaseProduct(QBProductType.GameBooster, new(Choice: "Speed"))).ReturnCode);
            // The stored time is moved back while Ann is connected. A minute on the server's clock
            // follows before the restart, and she must still have the booster afterwards.
            PassTime();
            server.Clock.Pass(60_000);
            ann.Settle();
            server.Restart();
        }
        using var again = SimulatedClient.Join(server.Server, "Ann");
        Assert.Equal(["Speed"], ((PlayModeSetup)again.Setup!).Boosters!);

        void Play(Action<SimulatedClient> act, bool isLong)
        {
            using (var ann = SimulatedClient.Join(server.Server, "Ann"))
            {
                act(ann);
                if (isLong)
                    PassTime();
                // Removes earlier departures, so that the wait below ends with the one of this
                // visit. It has to happen before Ann leaves.
                bob.Events.Clear();
            }
            bob.Await<PlayerLeft>();
        }

        // Shifts the stored time of the booster back by eleven minutes instead of waiting. Ann
        // must have bought it before, as reading a missing entry fails.
        void PassTime() => server.Server.Get<ProgressStore>().Change(server.Server.Profiles.Find("Ann")!.Value,
            server.Server.Worlds.Find("sample")!.Value, progress => progress.Boosters["Speed"] -= TimeSpan.FromMinutes(11));
    }

    /// <summary>
    /// A name of null joins as a guest. The server has processed the position when this returns, so
    /// the player can collect crystals immediately.
    /// </summary>
    static SimulatedClient Join(TestServer server, string? name)
    {
        var client = SimulatedClient.Join(server.Server, name);
        client.ReportPose(here, TransformPackageType.Stop);
        client.Settle();
        return client;
    }

    /// <summary>
    /// Collects the crystals from first up to but not including end, so 0 and 2 stand for two of
    /// them.
    /// </summary>
    void Take(SimulatedClient client, int first, int end)
    {
        for (int i = first; i < end; i++)
            client.Send(new EnterTriggerBox([crystals[i], client.AvatarId]));
        client.Settle();
    }

    /// <summary>A world with eight crystals.</summary>
    World Game()
    {
        // Runs when the server needs its sample world, not when the test passes it as an option.
        var world = SmallIsland.Create();
        for (int i = 0; i < 8; i++)
            crystals.Add(world.Create(WorldObjectType.GamePoint, world.Root.Id, here).Id);
        return world;
    }
}
