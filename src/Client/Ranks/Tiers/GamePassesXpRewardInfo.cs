/*
 * Fills in the experience display of one tier from the progression state. Initialize stores the
 * tier and draws at once; after that, the two static events redraw it for as long as the component
 * is enabled.
 */
using Pavuro.Client.Progression;

namespace Pavuro.Client.Ranks;

/// <summary>The experience that a tier brings.</summary>
public sealed class GamePassesXpRewardInfo : Component, IGamePassShopContent
{
    GamePassTier tier;

    // The template names these.

    public Text? Amount { get; set; }

    /// <summary>Members get more.</summary>
    public Text? BonusAmount { get; set; }

    /// <summary>He has it already.</summary>
    public SceneObject? Claimed { get; set; }

    /// <summary>What there is of so much experience for members.</summary>
    public static int WithBonus(int xp) => (int)MathF.Floor((SubscriberRewardDataManager.GetBaseXpAmount() / 100f + 1) * xp);

    public void Initialize(GamePassTier tier)
    {
        this.tier = tier;
        Show();
    }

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
        // Without player data the comparison with null is false, so the tier counts as not
        // reached.
        bool isReached = GamePassesManager.PlayerPlanetData?.GamePassTier >= tier;
        Amount!.Value = $"{xp}";
        BonusAmount!.Value = TM.GetTextWithValues("{0} XP for members", WithBonus(xp));
        // Rounding down can swallow a small bonus: at a base of 25, 50 becomes 62, but 3 stays 3
        // and the line is hidden.
        BonusAmount.Object.SetActive(!isReached && WithBonus(xp) > xp);
        Claimed!.SetActive(isReached);
    }
}
