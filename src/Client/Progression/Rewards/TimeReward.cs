using Pavuro.Client.Session;

namespace Pavuro.Client.Progression;

/// <summary>Gold for playing for some time: requests the reward, counts down, and claims it automatically.</summary>
public sealed class TimeReward : IUpdatecontrollerSubscriberUpdate
{
    WaitForTicks countdown;
    bool isCounting;
    int requests;

    /// <summary>Called when the countdown starts.</summary>
    public event EventHandler<RewardStateDataEventArgs>? RewardStateChanged;

    public void Init()
    {
        int request = ++requests;
        if (!QBGameControllerBase.UsingDevSessionData)
            GameRewardService.Ask(reward =>
            {
                if (request == requests)
                    OnAnswer(reward);
            });
    }

    /// <summary>Ignores the response of a pending request. A countdown that is already running continues.</summary>
    public void DestroyRewardRequest() => requests++;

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
