using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>A thing can be used by those who have a tier of the game's pass, or who are trying it out. The tier's page names it as a reward.</summary>
/// <param name="owner">The thing.</param>
public sealed class GameRankRequirement(QBWorldObjectClient owner) : UseRequirement("RequiredRank", (int)GamePassTier.Tier0, ShowUseOption.UsingGameRank)
{
    public override UseRequirementType Type => UseRequirementType.GameRank;

    protected override bool IsMet => IsShownAsMet || (int?)GamePassesManager.PlayerPlanetData?.PreviewGamePassTier >= Value;

    /// <summary>Who only tries a tier out still lacks it.</summary>
    protected override bool IsShownAsMet => (int?)GamePassesManager.PlayerPlanetData?.GamePassTier >= Value;

    static GameTierShopRepository? Rewards => QBGameControllerBase.Game?.GameTierShopRepository;

    public override void DestroyRequirement()
    {
        base.DestroyRequirement();
        if (IsSet)
            Rewards?.RemoveItemToTierShop((GamePassTier)Value, owner.DocumentationType, owner.Id);
    }

    protected override void OnChanged(int before)
    {
        if (before != (int)GamePassTier.Tier0)
            Rewards?.RemoveItemToTierShop((GamePassTier)before, owner.DocumentationType, owner.Id);
        if (IsSet)
            Rewards?.AddItemToTierShop((GamePassTier)Value, owner.DocumentationType, owner);
    }

    protected override SceneObject CreateLabel() => TemplatePool.Instance.GameRankDisplayTemplate.Object;

    protected override void Show(SceneObject label) => label.Get<GameRankDisplayObject>()!.SetAmount(Value);
}
