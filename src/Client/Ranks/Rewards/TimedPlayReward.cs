using Pavuro.Client.Progression;
using Pavuro.Client.UI;

namespace Pavuro.Client.Ranks;

/// <summary>
/// Experience for who plays a while today. It counts down wherever the player is, and is collected in the menu, by its notice or by going
/// on playing.
/// </summary>
public sealed class TimedPlayReward
{
    WaitForTicks countdown;
    int startTicks, seconds;

    /// <summary>The player can get it, sooner or later.</summary>
    public bool RewardAvailable { get; private set; }

    /// <summary>Now.</summary>
    public bool IsClaimable { get; private set; }

    public int RewardXP { get; private set; }

    /// <summary>In seconds.</summary>
    public int TimeLeft => Math.Max(0, seconds - WaitForTicks.Diff(startTicks) / 1000);

    /// <summary>How much of the time has passed.</summary>
    public float Progress => IsClaimable || seconds == 0 ? 1 : Math.Clamp(WaitForTicks.Diff(startTicks) / (seconds * 1000f), 0, 1);

    internal void Initialize()
    {
        RewardTracker.CollectedChanged += Collect;
        Ask();
    }

    internal void Update()
    {
        if (!RewardAvailable || IsClaimable || !countdown.TimeIsUp)
            return;
        IsClaimable = true;
        NotificationController.PushNotification(NotificationType.GoldRewardReady, NotificationLifetime.High);
    }

    void Ask() => GameRewardService.Ask(reward =>
    {
        RewardTracker.IsCollected = !(RewardAvailable = reward is { rewardEnabled: true });
        if (!RewardAvailable)
        {
            Log.Info("no gold reward available");
            return;
        }
        (RewardXP, seconds, startTicks) = (reward!.xp, reward.timeInSeconds, WaitForTicks.GetEnvironmentTick(0));
        countdown = new(seconds * 1000);
    });

    void Collect()
    {
        if (!IsClaimable)
            return;
        RewardAvailable = IsClaimable = false;
        RewardTracker.IsCollected = true;
        GameRewardService.Claim(isRewarded =>
        {
            NotificationController.Answer(isRewarded
                ? TM.GetTextWithValues("Thank you for playing this NEW game! Received {0} XP!", RewardXP)
                : TM._("Failed to get reward. Try again later."), null, 5);
            Ask();
        });
    }
}

/// <summary>In the menu: fills while the player has to wait for his reward, and then gives it.</summary>
public sealed class TimedPlayRewardButton : Component, IOffered
{
    static readonly Color waits = ButtonLook.Normal.Color, gives = ButtonLook.Confirm.Color;

    int? shownTime;

    public required Button Button { get; set; }

    public required Image RadialFill { get; set; }

    public required Text Label { get; set; }

    public bool IsOffered => Reward.RewardAvailable;

    static TimedPlayReward Reward => SessionState.Get<TimedPlayReward>();

    protected override void OnCreate() => Button.Clicked += RewardTracker.Collect;

    protected override void Update()
    {
        bool isClaimable = Reward.IsClaimable;
        RadialFill.FillAmount = Reward.Progress;
        Button.Interactable = isClaimable;
        Button.Get<Graphic>()!.Color = isClaimable ? gives : waits;
        Label.Color = RadialFill.EdgeColor = isClaimable ? ButtonLook.Confirm.TextColor : ButtonLook.Normal.TextColor;
        int left = isClaimable ? -1 : Reward.TimeLeft;
        if (left == shownTime)
            return;
        shownTime = left;
        Label.Value = isClaimable ? TM.GetTextWithValues("Claim {0} XP", Reward.RewardXP)
            : TM.GetTextWithValues("{0} XP in {1}", Reward.RewardXP, $"{left / 60}:{left % 60:00}");
    }
}

/// <summary>A reward waits. A click collects it.</summary>
public sealed class GoldRewardNotification : TimedNotification
{
    public void RewardClicked()
    {
        if (RewardTracker.IsCollected)
            return;
        RewardTracker.Collect();
        Close();
    }
}
