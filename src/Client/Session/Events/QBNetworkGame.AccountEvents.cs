/*
 * Connects the server's account events with the parts of the client that use them: experience,
 * rewards, progress, high scores, and texts to show. RegisterAccountEvents gives each event code a
 * handler that reads values from the parameter table and passes them to a manager, the local
 * player or the user interface. Whole records are read by ReadRecord, or by ReadAndLog if they
 * should also appear in the log. The two events whose JSON text is parsed here have methods of
 * their own.
 */
using Pavuro.Client.Cosmetics;
using Pavuro.Client.Onboarding;
using Pavuro.Client.Progression;
using Pavuro.Client.Social;

namespace Pavuro.Client.Session;

/// <summary>What the player earns and what the account remembers; messages and notices.</summary>
public sealed partial class QBNetworkGame
{
    /// <summary>The page around the game shows the player's gold.</summary>
    static void RefreshCredentials() => BrowserComm.ToJavaScript.ExternalCall("refreshCredentials");

    /// <summary>
    /// The handlers look up LocalPlayer and QBPlayerContainer when an event arrives, so neither
    /// needs to exist at registration.
    /// </summary>
    void RegisterAccountEvents()
    {
        eventHandling.On(QBEventCodes.SyncronizePing, _ => OperationRequestSender.SyncronizePing());
        eventHandling.On(QBEventCodes.PostGameMsgEvent, data =>
            QBGameControllerBase.PostGameMsg(data.Get<QBGameMsgType>(Param.MessageType), data.Get<ParameterTable>(Param.Message)));
        eventHandling.On(QBEventCodes.NotificationEvent, data =>
            QBGameControllerBase.PostNotification(data.Get<NotificationType>(Param.NotificationType), data.Get<ParameterTable>(Param.Notification)));
        eventHandling.On(QBEventCodes.ServerError, data =>
            QBGameControllerBase.PostGameMsg(QBGameMsgType.Warning, $"Server error: {data.Get<string>(Param.Payload)}"));
        eventHandling.On(QBEventCodes.SetSayChatBubbleVisible, data =>
            SayChatBubbleVisibilityManager.Notify(data.Get<int>(Param.Actor), data.Get<DataDictionary>(Param.Payload).GetDataValue<bool>("V")));

        eventHandling.On(QBEventCodes.GetProfileMetaData, OnProfileMetaData);
        // Only leaves a line in the log; the handler of XPReward is the one that calls AddXp.
        eventHandling.On(QBEventCodes.XPReceivedEvent, _ => Log.Info("QBEventCodes.XPReceivedEvent"));
        eventHandling.On(QBEventCodes.XPReward, data => LocalPlayer.AddXp(
            data.Get<int>(Param.Xp), data.Get<XPRewardType>(Param.XpRewardType), data.Get<int>(Param.XpGained), data.Get<int>(Param.MemberCount)));
        eventHandling.On(QBEventCodes.AchievementUnlockedEvent, data =>
            Log.Info($"Profile with ID {data.Get<int>(Param.ProfileId)} unlocked Achievement {data.Get<AchievementType>(Param.Achievement)}"));
        eventHandling.On(QBEventCodes.Reward, data =>
        {
            Log.Info($"Amount {data.Get<int>(Param.Amount)}, rewardReason {data.Get<RewardReason>(Param.RewardReason)}, "
                + $"rewardType {data.Get<RewardType>(Param.RewardType)} ");
            // The amount isn't added to anything here. The page is asked to refresh its display
            // instead.
            RefreshCredentials();
        });

        eventHandling.On(QBEventCodes.GetPublishedPlanetProfileData, OnPublishedPlanetProfileData);
        eventHandling.On(QBEventCodes.PlayerPlanetData, data =>
        {
            // The manager and the local player share this one record, and the manager is updated
            // first.
            var progress = ReadAndLog<PlayerPlanetData>(data);
            GamePassesManager.UpdatePlayerPlanetData(progress);
            LocalPlayer.PlayerPlanetData = progress;
        });
        eventHandling.On(QBEventCodes.PlayerPlanetRemote, data =>
            QBPlayerContainer[data.Get<int>(Param.Actor)].PlayerPlanetDataRemote = ReadAndLog<PlayerPlanetDataRemote>(data));
        eventHandling.On(QBEventCodes.PlayerTierStateCalculatorChanged, data =>
            GamePassesManager.PlayerTierStateCalculator = ReadAndLog<PlayerTierStateCalculator>(data));
        eventHandling.On(QBEventCodes.HighScores, data => GamePassesHighScoreUpdateManager.UpdateHigscore(ReadAndLog<HighScoreDatas>(data)));
        // Handled exactly like HighScores, so the manager can't tell from the call which of the
        // two events brought the scores.
        eventHandling.On(QBEventCodes.TopHighScores, data => GamePassesHighScoreUpdateManager.UpdateHigscore(ReadAndLog<HighScoreDatas>(data)));
        eventHandling.On(QBEventCodes.GetProjectEarnings, data =>
            GamePassesProjectEarningsManager.UpdateProjectEarningReport(ReadRecord<ProjectEarningsReport>(data)));
        eventHandling.On(QBEventCodes.GetPavuroVat, data => SubscriberRewardDataManager.VatValues = ReadRecord<PavuroVatValues>(data));
        eventHandling.On(QBEventCodes.GetSubscriptionPerksData, data => SubscriberRewardDataManager.SetBaseXPBonus(data.Get<int>(Param.Payload)));
        eventHandling.On(QBEventCodes.GoldRewardedForLevel, data =>
            LevelRewardsManager.AddClaimedLevelRewards(ReadRecord<GoldRewardedForLevelCollection>(data).LevelGoldRewards));
        eventHandling.On(QBEventCodes.NextLevelGoldReward, data =>
        {
            var next = ReadRecord<GoldRewardedForLevelData>(data);
            LevelRewardsManager.SetNextLevelReward(next.Level, next.GoldReward);
        });
    }

    /// <summary>
    /// Interpolation turns a null record into an empty text, so logging it doesn't throw. The
    /// record is returned so that callers can read, log and assign in one expression.
    /// </summary>
    static T ReadAndLog<T>(ParameterTable data)
    {
        var record = ReadRecord<T>(data);
        Log.Info($"{record}");
        return record;
    }

    static void OnProfileMetaData(ParameterTable data)
    {
        // The flag is stored before it is checked, so that a failed request is remembered as well.
        // In that case no other value is read and the managers below stay uninitialized by this
        // event.
        FirstTimeEventManager.GetProfileMetaDataOk = data.Get<bool>(Param.Flag);
        if (!FirstTimeEventManager.GetProfileMetaDataOk)
            return;
        // Parsing comes before the success count and the managers. If the text can't be parsed,
        // the exception leaves those untouched, although the flag is already true.
        var profile = JsonText.Read<ProfileMetaData>(data.Get<string>(Param.MetaData));
        StatsWrapper.Count("FirstTime.Success", 1);
        FirstTimeEventManager.Initialize(profile.FirstTimeState);
        HighlightManager.Init(data.Get<string>(Param.Payload));
        QBInputWrapper.MouseSensitivityModifier = profile.MS;
        bool gameRewardsGold = data.Get<bool>(Param.RewardsGold);
        QBGameControllerBase.GoldRewardManager.Initialize(gameRewardsGold);
        Log.Info($"Gold rewarded game: {gameRewardsGold}");
    }

    static void OnPublishedPlanetProfileData(ParameterTable data)
    {
        // A missing, null or empty payload keeps the progress that the manager already has; it
        // doesn't reset it.
        if (data.GetOr<string?>(Param.Payload, null) is not { Length: > 0 } json)
            return;
        var package = JsonText.Read<PlayerGamePassProgressionPackage>(json);
        GamePassesManager.PlayerPlanetData = package.PlayerPlanetData;
        GamePassesManager.PlayerTierStateCalculator = package.PlayerTierStateCalculator;
    }
}
