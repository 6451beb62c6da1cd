using Pavuro.Client.Inventory;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>
/// For builders who want to use something during a playtest that requires a tier: shows the price for players, and gives them the tier for
/// free.
/// </summary>
public sealed class TierTestDetailsPopup : Component
{
    GamePassTier tier;

    public required TierEmblem Emblem { get; set; }

    public required Text Header { get; set; }

    public required PriceLine Price { get; set; }

    public void Initialize(GamePassTier tier)
    {
        this.tier = tier;
        Emblem.Show(tier);
        Header.Value = TM.GetTextWithValues("Game Tier {0}", (int)tier);
        Price.Show(GamePassesManager.TierStates[tier].RemainingGoldPriceRequired);
    }

    public void ShowTier() => GamePassesShop.Open(this, tier);

    public void Test() => QBGameControllerBase.OperationRequests.SetTier(tier);

    /// <summary>Closes when the builder has the tier, from here or from its page.</summary>
    protected override void Update()
    {
        if (GamePassesManager.PlayerPlanetData?.GamePassTier >= tier)
            FindAbove<IUIStack>()?.Close(Object);
    }
}
