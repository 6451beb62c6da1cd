using Pavuro.Client.Avatar;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Ranks;

/// <summary>Welcomes players with some crystals, once per day in each game.</summary>
public sealed class GamePassesWelcomeReward : Component
{
    bool isDone;

    public required Sprite CrystalIcon { get; set; }

    protected override void Update()
    {
        if (isDone || QBGameControllerBase.JoinState != QBJoinState.Playing
            || QBGameControllerBase.LocalPlayer.PlayAvatar is null or { IsArriving: true }
            // New players have just received another reward, and need time to read its notification.
            || QBGameControllerBase.PlayModeUI is { InLobbyState: true } && NotificationController.IsShowing)
            return;
        isDone = true;
        if (QBGameControllerBase.IsTouristSession || !GameTierProgressBar.IsLeading
            || GamePassesManager.PlayerTierStateCalculator is not { WelcomeReward: > 0 and var crystals }
            || GamePassesManager.PlayerPlanetData?.PlayerPlanetMetaData.DailyWelcomeRewardClaimedToday() != false)
            return;
        QBGameControllerBase.OperationRequests.ClaimGamePointWelcomeReward();
        NotificationController.PushNotification(TM.GetTextWithValues("Welcome! Crystals for today: {0}", crystals), CrystalIcon, 5);
    }
}
