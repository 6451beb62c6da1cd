using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;

namespace Pavuro.Client.Ranks;

/// <summary>The player has reached a tier while he plays: he sees its sign for a moment, and goes on.</summary>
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
        // He may have bought it in a window that lay over this, and seen it celebrated. Who has died is about to see that.
        if (tier <= TierUnlockedPopupController.HighestTierRewardShown
            || QBGameControllerBase.SpawnRoleDataMediatorLocal.SpawnRoleModeTypeWrapper.IsInMode(SpawnRoleModeType.Dead))
            Close();
        base.Update();
    }
}
