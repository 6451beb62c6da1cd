/*
 * Shows how much XP a tier gives, what members get on top, and whether the player has received it.
 * Initialize sets the tier and shows it once, and while the element is enabled, changes of the
 * progression or the player's data call Show again.
 */
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>The XP reward of a tier.</summary>
public sealed class GamePassesXpRewardInfo : Component, IGamePassShopContent
{
    GamePassTier tier;

    public required Text Amount { get; set; }

    /// <summary>Members get more, and owners get none in their own game.</summary>
    public required Text BonusAmount { get; set; }

    /// <summary>Visible if the player has received it.</summary>
    public required SceneObject Claimed { get; set; }

    /// <summary>For the owner, who sets the amount.</summary>
    public required SceneObject OptionsButton { get; set; }

    public void Initialize(GamePassTier tier)
    {
        this.tier = tier;
        Show();
    }

    public void OnOptionsButtonPress() => FindAbove<SharedWindows>()?.Open<TierRewardOption>(option => option.Initialize(tier));

    /// <summary>
    /// Empty, like Deactivate, because the interface requires both but nothing here is switched
    /// while scrolling.
    /// </summary>
    public void Activate()
    {
    }

    public void Deactivate()
    {
    }

    protected override void OnEnable()
    {
        GamePassProgressionController.OnGamePassesProgressionUpdate += Show;
        GamePassesManager.OnPlayerPlanetDataUpdated += Show;
    }

    protected override void OnDisable()
    {
        GamePassProgressionController.OnGamePassesProgressionUpdate -= Show;
        GamePassesManager.OnPlayerPlanetDataUpdated -= Show;
    }

    void Show()
    {
        int xp = GamePassProgressionController.GetXPReward(tier);
        bool isBuilding = QBGameControllerBase.GameMode == QBGameMode.Edit;
        // Null for builders and before the data has loaded. The comparisons below then yield
        // false, so neither the owner's note nor the claimed mark appears.
        var own = isBuilding ? null : GamePassesManager.PlayerPlanetData;
        Amount.Value = $"{xp}";
        bool isForOthers = own?.EarnsExperience == false;
        BonusAmount.Value = isForOthers ? TM._("Not in your own game") : TierRewardOption.WriteForMembers(xp);
        // The note for owners is visible regardless of the tier. The members' bonus is hidden once
        // the player has reached the tier, or if the base amount is 0. Without player data it can
        // be visible, since the negated comparison is then true.
        BonusAmount.Object.SetActive(isForOthers || !(own?.GamePassTier >= tier) && SubscriberRewardDataManager.GetBaseXpAmount() > 0);
        Claimed.SetActive(own?.IsRewarded(tier) == true);
        // Hidden during a playtest, and from builders who don't own the game.
        OptionsButton.SetActive(QBGameControllerBase.EditModeUI is { IsInPlayInEditMode: false }
            && QBGameControllerBase.LocalPlayer.PlanetOwnership == PlanetOwnershipType.Owner);
    }
}
