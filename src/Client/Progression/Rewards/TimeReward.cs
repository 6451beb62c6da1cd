using Pavuro.Client.Session;

namespace Pavuro.Client.Progression;

/// <summary>Gold for playing a while: asks whether there is any, counts down, and claims it by itself.</summary>
public sealed class TimeReward : IUpdatecontrollerSubscriberUpdate
{
    WaitForTicks countdown;
    bool isCounting;
    int questions;

    /// <summary>The countdown begins.</summary>
    public event EventHandler<RewardStateDataEventArgs>? RewardStateChanged;

    public void Init()
    {
        int question = ++questions;
        if (!QBGameControllerBase.UsingDevSessionData)
            GameRewardService.Ask(reward =>
            {
                if (question == questions)
                    OnAnswer(reward);
            });
    }

    /// <summary>Whatever the service answers, it isn't wanted any more. What counts down already goes on.</summary>
    public void DestroyRewardRequest() => questions++;

    void OnAnswer(GameRewardData? reward)
    {
        if (reward is not { rewardEnabled: true })
            return;
        Log.Info("Time is started");
        (countdown, isCounting) = (new(reward.timeInSeconds * 1000), true);
        UpdateController.AddUpdateObject(this);
        RewardStateChanged?.Invoke(this, new(TimeSpan.FromSeconds(reward.timeInSeconds), reward.gold));
    }

    void IUpdatecontrollerSubscriberUpdate.UpdateControllerUpdate()
    {
        if (!isCounting || !countdown.TimeIsUp)
            return;
        Log.Info("Time is up");
        isCounting = false;
        UpdateController.RemoveUpdateObject(this);
        GameRewardService.Claim(static _ => { });
    }
}

public sealed class RewardStateDataEventArgs(TimeSpan timeSpan, int amountGold) : EventArgs
{
    public TimeSpan TimeSpan { get; } = timeSpan;

    public int AmountGold { get; } = amountGold;
}
