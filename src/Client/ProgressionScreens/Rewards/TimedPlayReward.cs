using Pavuro.Client.Flow;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Model;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>
/// XP for playing for some time today. The countdown runs everywhere, but pauses while the player is idle. Players collect the reward in the
/// menu, by clicking the notification or by continuing to play.
/// </summary>
public sealed class TimedPlayReward
{
    /// <summary>In seconds. The server only counts minutes in which the player is active.</summary>
    const int MaxIdleTime = 60;

    /// <summary>In ms. Shorter than the idle time after which the server doesn't count a minute.</summary>
    const int SignInterval = 30_000;

    int startTicks, lastTicks, signTicks, seconds;

    /// <summary>Whether there is a reward, even if the countdown is still running.</summary>
    public bool RewardAvailable { get; private set; }

    /// <summary>Whether the reward can be collected now.</summary>
    public bool IsClaimable { get; private set; }

    public int RewardXP { get; private set; }

    /// <summary>In seconds.</summary>
    public int TimeLeft => Math.Max(0, seconds - WaitForTicks.Diff(startTicks) / 1000);

    /// <summary>The elapsed fraction of the countdown.</summary>
    public float Progress => IsClaimable || seconds == 0 ? 1 : Math.Clamp(WaitForTicks.Diff(startTicks) / (seconds * 1000f), 0, 1);

    internal void Initialize()
    {
        RewardTracker.CollectedChanged += Collect;
        Ask();
    }

    internal void Update()
    {
        if (!RewardAvailable || IsClaimable)
            return;
        int now = WaitForTicks.GetEnvironmentTick(0);
        if (QBGameControllerBase.GetModule<FlowModule>().AwayMonitor is { IdleSeconds: > MaxIdleTime })
            startTicks = unchecked(startTicks + now - lastTicks);
        else if (WaitForTicks.Diff(signTicks) > SignInterval)
            ShowActivity();
        lastTicks = now;
        if (TimeLeft > 0)
            return;
        IsClaimable = true;
        NotificationController.PushNotification(NotificationType.GoldRewardReady, NotificationLifetime.High);
    }

    /// <summary>
    /// Sends any request. In lobby and menus, clients usually send nothing, so the server would consider the player idle.
    /// </summary>
    void ShowActivity()
    {
        signTicks = WaitForTicks.GetEnvironmentTick(0);
        QBGameControllerBase.OperationRequests.Send(new UpdateGold());
    }

    void Ask() => GameRewardService.Ask(reward =>
    {
        RewardTracker.IsCollected = !(RewardAvailable = reward is { rewardEnabled: true });
        if (!RewardAvailable)
        {
            Log.Info("no gold reward available");
            return;
        }
        (RewardXP, seconds) = (reward!.xp, reward.timeInSeconds);
        startTicks = lastTicks = signTicks = WaitForTicks.GetEnvironmentTick(0);
    });

    void Collect()
    {
        if (!IsClaimable)
            return;
        RewardAvailable = IsClaimable = false;
        RewardTracker.IsCollected = true;
        NotificationController.Withdraw(NotificationType.GoldRewardReady);
        GameRewardService.Claim(isRewarded =>
        {
            NotificationController.Answer(isRewarded
                ? TM.GetTextWithValues("Thank you for playing this NEW game! Received {0} XP!", RewardXP)
                : TM._("Failed to get reward. Try again later."), null, 5);
            Ask();
        });
    }
}

/// <summary>A button in the menu that shows the countdown and then collects the reward.</summary>
public sealed class TimedPlayRewardButton : Component, IConditionalButton
{
    static readonly Color waits = ButtonLook.Normal.Color, gives = ButtonLook.Confirm.Color;

    int? shownTime;

    public required Button Button { get; set; }

    public required Image RadialFill { get; set; }

    public required Text Label { get; set; }

    public bool IsAvailable => Reward.RewardAvailable;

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

/// <summary>The reward is available. Clicking the notification collects it.</summary>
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
