using System.Globalization;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>Shows that the player has gained XP. A separate style is used if members in the game have increased it.</summary>
public sealed class XPNotification : Notification
{
    const int PlainSeconds = 5;

    bool isBoosted;

    public required Text Amount { get; set; }

    /// <summary>The reason, if there is a text for it.</summary>
    public required Text Reason { get; set; }

    public required SceneObject DefaultLook { get; set; }

    public required XPNotificationBoostedBehaviour BoostedLook { get; set; }

    public override NotificationLifetime Lifetime => isBoosted ? NotificationLifetime.High : (NotificationLifetime)PlainSeconds;

    public override float SecondsNeeded => isBoosted ? 4 : 2;

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        if (!int.TryParse(data[NotificationKey.Amount]?.ToString(), CultureInfo.InvariantCulture, out int xp))
            throw new ParameterException("There is no amount");
        var player = QBGameControllerBase.LocalPlayer;
        int boosted = player.SubscriptionRules.GetRule<XpBooster>(SubscriptionBenefit.XPBoost)
            .GetBoostedXp(xp, data.Get<int>(NotificationKey.Members));
        isBoosted = boosted > xp;
        DefaultLook.SetActive(!isBoosted);
        BoostedLook.Object.SetActive(isBoosted);
        Amount.Value = TM.GetTextWithValues("{0} XP!", boosted);
        BoostedLook.Initialize(boosted, xp);
        // The server has sent this shortly before the notification.
        var last = player.XPProgressData;
        bool hasReason = last?.XpID is not (null or XPRewardType.None or XPRewardType.TierUnlockedReward);
        Reason.Object.SetActive(hasReason);
        if (hasReason)
            Reason.Value = last!.XPString;
        // Tiers have their own music.
        if (last?.XpID != XPRewardType.TierUnlockedReward)
            Styles.PlayUISound(SoundStyle.ExperienceGained);
    }
}
