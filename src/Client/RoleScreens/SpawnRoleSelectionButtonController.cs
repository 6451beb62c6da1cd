using Pavuro.Client.Flow;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;

namespace Pavuro.Client.RoleScreens;

/// <summary>The buttons for the selected class: playing as it, trying its tier, or showing why it is locked.</summary>
public sealed class SpawnRoleSelectionButtonController : Component
{
    public required Button SelectButton { get; set; }

    public required SceneObject FreeTryButton { get; set; }

    public required AdLabel FreeTrySign { get; set; }

    /// <summary>Shows the requirements of the tier.</summary>
    public required SceneObject LockedTierButton { get; set; }

    public required Text LockedTierButtonText { get; set; }

    /// <summary>Visible while the player is trying this tier.</summary>
    public required SceneObject FreeTryUI { get; set; }

    /// <summary>Whether the player owns the tier or is trying it.</summary>
    public bool IsReached { get; private set; }

    /// <param name="tier">The tier that the class requires.</param>
    public void OnNewSelectedSpawnRole(GamePassTier tier)
    {
        var own = GamePassesManager.PlayerPlanetData;
        // Without tier data, all classes are available.
        IsReached = own is null || tier <= GamePassesManager.UsableTier;
        SelectButton.Object.SetActive(IsReached);
        FreeTryButton.SetActive(!IsReached && TierTrial.IsOfferedFor(tier));
        FreeTrySign.Show(TierTrial.TakesAd);
        LockedTierButton.SetActive(!IsReached);
        // Guests can't keep tiers.
        bool isNext = (int)tier == (int?)own?.GamePassTier + 1 && !QBGameControllerBase.IsTouristSession;
        LockedTierButtonText.Value = TM.GetTextWithValues(isNext ? "Unlock Tier {0}" : "Tier {0} Locked", (int)tier);
        FreeTryUI.SetActive(tier != GamePassTier.Tier0 && own?.PreviewGamePassTier == tier);
    }
}
