/*
 * Connects progression to the server's messages and to the stages of a session. Register routes
 * messages to the managers and players that hold the state, so the module keeps none itself. The
 * stage methods do the rest: OnJoined sets the prices and attaches PlayerLeveling to the local
 * player, OnSetup activates bought boosts, and OnEntered requests the level. PlayerLeveling must
 * be attached before that request is answered, because the answer initializes it.
 */
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Progression;

/// <summary>Experience, levels, tiers and rewards.</summary>
public sealed class ProgressionModule : GameModule
{
    public override void Register(MessageDispatcher messages)
    {
        messages.On<XpReceived>(_ => Log.Info("QBEventCodes.XPReceivedEvent"));
        // AddXp ignores gains that arrive before the level has been loaded, since there is no
        // XPProgress to update until then.
        messages.On<XpRewarded>(reward => Game.LocalPlayer.AddXp(reward.Xp, reward.Type, reward.Gained, reward.MemberCount));
        messages.Open<XpRewardedAdReady>();
        messages.On<AchievementUnlocked>(unlocked =>
            Log.Info($"Profile with ID {unlocked.ProfileId} unlocked Achievement {unlocked.Achievement}"));
        messages.On<RewardReceived>(reward =>
        {
            Log.Info($"Amount {reward.Amount}, rewardReason {reward.Reason}, rewardType {reward.Type} ");
            BrowserComm.ToJavaScript.RefreshCredentials();
        });
        messages.OnAnswer<ClaimPlayingNewGameRewardedGold>(answer => QBGameControllerBase.GoldRewardManager.OnClaimAnswered(answer.IsDone));

        messages.On<GamePassProgressionSent>(told =>
        {
            // A message without a progression leaves the present data and calculator as they are.
            if (told.Progression is not { } progression)
                return;
            GamePassesManager.PlayerPlanetData = progression.PlayerPlanetData;
            GamePassesManager.PlayerTierStateCalculator = progression.PlayerTierStateCalculator;
        });
        messages.On<PlayerPlanetDataChanged>(change =>
        {
            Log.Info($"{change.Progress}");
            // This must come before the update below, which replaces the tier it compares with.
            // Without earlier data the right side is null and the comparison false, so the first
            // data plays no fanfare, whatever its tier.
            if (change.Progress.GamePassTier > GamePassesManager.PlayerPlanetData?.GamePassTier)
                Styles.PlayFanfare(SoundStyle.TierReached);
            GamePassesManager.UpdatePlayerPlanetData(change.Progress);
            Game.LocalPlayer.PlayerPlanetData = change.Progress;
        });
        messages.On<PlayerPlanetDataRemoteChanged>(change =>
        {
            Log.Info($"{change.Progress}");
            Game.QBPlayerContainer[change.Actor].PlayerPlanetDataRemote = change.Progress;
        });
        messages.On<PlayerTierStateCalculatorChanged>(change =>
        {
            Log.Info($"{change.Calculator}");
            GamePassesManager.PlayerTierStateCalculator = change.Calculator;
        });
        messages.On<HighScoresSent>(told => UpdateHighScores(told.Scores));
        messages.On<TopHighScoresSent>(told => UpdateHighScores(told.Scores));
        messages.On<ProjectEarningsSent>(told => GamePassesProjectEarningsManager.UpdateProjectEarningReport(told.Report));
        messages.On<PavuroVatSent>(told => SubscriberRewardDataManager.VatValues = told.Values);
        messages.On<SubscriptionPerksSent>(told => SubscriberRewardDataManager.SetBaseXPBonus(told.BaseXpBonus));
        // A level that is still waiting to be shown keeps its first amount, so receiving the same
        // reward twice doesn't double it.
        messages.On<GoldRewardedForLevel>(told => Game.LevelRewardsManager.AddClaimedLevelRewards(told.Rewards.LevelGoldRewards));
        messages.On<NextLevelGoldReward>(next => Game.LevelRewardsManager.SetNextLevelReward(next.Reward.Level, next.Reward.GoldReward));
    }

    public override void OnJoined(JoinAnswer answer)
    {
        PricesManager.Init(answer.Prices);
        Game.LocalPlayer.Set(new PlayerLeveling(Game.LocalPlayer));
    }

    public override void OnSetup(ModeSetup setup)
    {
        // Other kinds of setup, and those whose Boosters are null, activate nothing. Bought keys
        // that match no known boost are ignored, as the loop goes through the known boosts.
        if (setup is not PlayModeSetup { Boosters: { } bought })
            return;
        var boosts = Game.LocalPlayer.BoostController;
        foreach (var boost in boosts.GetAllBoosts().Where(boost => bought.Contains(boost.BoostKey)))
            boosts.ActivateBoost(boost.Type);
    }

    public override void OnPlayerFound(QBPlayer player, PlayerRecord record) => player.PlayerPlanetDataRemote = record.PlanetData;

    public override void OnProfile(ProfileMetaDataSent profile)
    {
        QBGameControllerBase.GoldRewardManager.Initialize(profile.GameRewardsGold!.Value);
        Log.Info($"Gold rewarded game: {profile.GameRewardsGold}");
    }

    public override void OnRound(QBGameStateType state)
    {
        if (state == QBGameStateType.Round)
            GamePassesManager.BeginRound();
    }

    public override void OnEntered() => LevelingManager.Initialize(Game.LocalPlayer.ProfileID);

    static void UpdateHighScores(HighScoreDatas scores)
    {
        Log.Info($"{scores}");
        GamePassesHighScoreUpdateManager.UpdateHigscore(scores);
    }
}
