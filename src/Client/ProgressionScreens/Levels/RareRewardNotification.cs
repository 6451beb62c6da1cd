/*
 * Builds one sentence from the actor, amount and reward type in the notification data. A reward
 * type without a case throws before the text is set.
 */
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>A player has won a rare reward.</summary>
public sealed class RareRewardNotification : Notification
{
    public required Text Text { get; set; }

    public override NotificationLifetime Lifetime => NotificationLifetime.High;

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        // Each word starts with a space because the format puts {2} directly after the number: 50
        // and " gold" become "50 gold".
        string what = data.Get<RewardType>(NotificationKey.Reward) switch
        {
            RewardType.XPReward => TM._(" xp"),
            RewardType.GoldReward => TM._(" gold"),
            RewardType.TestReward => " test",
            _ => throw new ParameterException("Unknown kind of reward"),
        };
        Text.Value = TM.GetTextWithValues("{0} won {1}{2} from spins!", FindPlayer(data, NotificationKey.Actor).Name,
            data.Get<int>(NotificationKey.Amount), what);
    }
}
