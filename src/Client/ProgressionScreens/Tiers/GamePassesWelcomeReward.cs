using Pavuro.Client.Avatars;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>Welcomes players with some crystals, once per day in each game.</summary>
public sealed class GamePassesWelcomeReward : Component
{
    bool isDone;

    /// <summary>The last claim before the one that the server hasn't confirmed yet. It refuses when this machine's date is wrong.</summary>
    DateTime? claimBefore;

    public required Sprite CrystalIcon { get; set; }

    static DateTime? LastClaim => GamePassesManager.PlayerPlanetData?.PlayerPlanetMetaData.LastDailyWelcomeRewardClaim;

    protected override void Update()
    {
        if (claimBefore != null && LastClaim != claimBefore)
        {
            claimBefore = null;
            NotificationController.PushNotification(TM.GetTextWithValues("Welcome! Crystals for today: {0}",
                GamePassesManager.PlayerTierStateCalculator!.WelcomeReward), CrystalIcon, 5);
        }
        if (isDone || QBGameControllerBase.JoinState != QBJoinState.Playing
            || QBGameControllerBase.LocalPlayer.PlayAvatar is null or { IsArriving: true }
            // New players have just received another reward, and need time to read its notification.
            || QBGameControllerBase.PlayModeUI is { InLobbyState: true } && NotificationController.IsShowing)
            return;
        isDone = true;
        if (QBGameControllerBase.IsTouristSession || !GameTierProgressBar.IsLeading
            || GamePassesManager.PlayerTierStateCalculator is not { WelcomeReward: > 0 }
            || GamePassesManager.PlayerPlanetData?.PlayerPlanetMetaData.DailyWelcomeRewardClaimedToday() != false)
            return;
        claimBefore = LastClaim;
        QBGameControllerBase.OperationRequests.ClaimGamePointWelcomeReward();
    }
}
