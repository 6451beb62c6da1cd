using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>Briefly shows the emblem of a tier that the player has reached during play.</summary>
public sealed class TierUnlockedNotification : Notification
{
    GamePassTier tier;

    public required TierEmblem Emblem { get; set; }

    public required Text TierUnlockedText { get; set; }

    public override NotificationLifetime Lifetime => NotificationLifetime.Low;

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        tier = (GamePassTier)data.Get<int>(NotificationKey.Amount);
        Emblem.Show(tier);
        TierUnlockedText.Value = TM.GetTextWithValues("YOU HAVE UNLOCKED TIER {0}!", (int)tier);
    }

    protected override void Update()
    {
        // The player may have bought the tier in a window that hid this notification, and already seen its celebration. Dead players are
        // about to see it.
        if (tier <= TierUnlockedPopupController.HighestTierRewardShown || QBGameControllerBase.LocalPlayer.IsDead)
            Close();
        base.Update();
    }
}
