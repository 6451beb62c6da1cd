using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Ranks;

/// <summary>
/// Sits where the player sees his level between times: shows there what levels have brought him meanwhile, and tells what the next will
/// bring.
/// </summary>
public sealed class LevelRewardsLobbyState : Component
{
    /// <summary>With a <see cref="LevelRewardAnimation"/>.</summary>
    public required SceneObject RewardTemplate { get; set; }

    static LevelRewardsManager Rewards => QBGameControllerBase.Game.LevelRewardsManager;

    /// <summary>Once for each level.</summary>
    public void TellNextReward()
    {
        ref int told = ref SessionState.Get<Kept>().Told;
        int level = Rewards.NextReward.Level;
        if (level == told)
            return;
        told = level;
        NotificationController.PushNotification(NotificationType.NextLevelReward, NotificationLifetime.SuperHigh);
    }

    // They come at any time: before badges are known, and while he reads something else.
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

    sealed class Kept
    {
        public int Told;
    }
}
