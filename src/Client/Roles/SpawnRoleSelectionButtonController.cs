using Pavuro.Client.Flow;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;

namespace Pavuro.Client.Roles;

/// <summary>What can be done with the role in the middle: play as it, try its tier, or learn why neither.</summary>
public sealed class SpawnRoleSelectionButtonController : Component
{
    public required Button SelectButton { get; set; }

    public required SceneObject FreeTryButton { get; set; }

    public required AdSign FreeTrySign { get; set; }

    /// <summary>Tells what the tier takes.</summary>
    public required SceneObject LockedTierButton { get; set; }

    public required Text LockedTierButtonText { get; set; }

    /// <summary>The player tries this tier at the moment.</summary>
    public required SceneObject FreeTryUI { get; set; }

    /// <summary>The tier is his, or he tries it.</summary>
    public bool IsReached { get; private set; }

    /// <param name="tier">That the role takes.</param>
    public void OnNewSelectedSpawnRole(GamePassTier tier)
    {
        var own = GamePassesManager.PlayerPlanetData;
        // Where nobody tells of tiers, none is in the way.
        IsReached = own is null || tier <= GamePassesManager.UsableTier;
        SelectButton.Object.SetActive(IsReached);
        FreeTryButton.SetActive(!IsReached && FreeTry.IsOfferedFor(tier));
        FreeTrySign.Show(FreeTry.TakesAd);
        LockedTierButton.SetActive(!IsReached);
        // Guests can't keep a tier.
        bool isNext = (int)tier == (int?)own?.GamePassTier + 1 && !QBGameControllerBase.IsTouristSession;
        LockedTierButtonText.Value = TM.GetTextWithValues(isNext ? "Unlock Tier {0}" : "Tier {0} Locked", (int)tier);
        FreeTryUI.SetActive(tier != GamePassTier.Tier0 && own?.PreviewGamePassTier == tier);
    }
}
