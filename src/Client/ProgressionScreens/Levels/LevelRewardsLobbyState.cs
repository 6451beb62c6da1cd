using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>
/// Attached to the player's level in lobby and menu. Shows the rewards for new levels there, and a notification about the reward for the
/// next level.
/// </summary>
public sealed class LevelRewardsLobbyState : Component
{
    /// <summary>Has a <see cref="LevelRewardAnimation"/>.</summary>
    public required SceneObject RewardTemplate { get; set; }

    static LevelRewardsManager Rewards => QBGameControllerBase.Game.LevelRewardsManager;

    /// <summary>Shows the notification only once for each level.</summary>
    public void TellNextReward()
    {
        ref int told = ref SessionState.Get<PerSession>().Told;
        int level = Rewards.NextReward.Level;
        if (level == told)
            return;
        told = level;
        NotificationController.PushNotification(NotificationType.NextLevelReward, NotificationLifetime.SuperHigh);
    }

    // Rewards can arrive at any time, even before the badges are loaded or while another window is open.
    protected override void Update()
    {
        if (Rewards.RewardsToShow.Count == 0 || !LevelingManager.IsInitialized || FindAbove<IUIStack>() is not { StackReady: true } stack
            || stack.IsUIElementBlocked(Object))
            return;
        var reward = RewardTemplate.Copy();
        stack.Push(reward, UIPushOption.Blocking | UIPushOption.HideAll, null, UIGroupFlags.Popup);
        reward.Get<LevelRewardAnimation>()!.Initialize(Rewards.RewardsToShow);
        Rewards.ClearRewards();
    }

    sealed class PerSession
    {
        public int Told;
    }
}
