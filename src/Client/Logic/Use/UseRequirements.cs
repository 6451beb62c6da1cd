using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Requires a minimum level.</summary>
public sealed class LevelBasedUseRequirement() : UseRequirement("levelAmount", 0, ShowUseOption.UsingLevels)
{
    public override UseRequirementType Type => UseRequirementType.Level;

    protected override bool IsMet => QBGameControllerBase.LocalPlayer.Level >= Value;

    protected override float LabelScale => 0.5f;

    protected override SceneObject CreateLabel() => TemplatePool.Instance.LevelDisplayTemplate.Object;

    protected override void Show(SceneObject label) => label.Get<LevelDisplayCube>()!.SetAmount(Value);
}

/// <summary>Requires a number of collected stars. In team games, the stars of the whole team count.</summary>
public sealed class StarRequirement() : UseRequirement("starAmount", 0, ShowUseOption.UsingStars)
{
    public override UseRequirementType Type => UseRequirementType.Star;

    protected override bool IsMet => Stars >= Value;

    protected override float LabelScale => 0.5f;

    /// <summary>The stars that count for the local player.</summary>
    public static int Stars => QBGameControllerBase.Game.TeamManager.TeamCount < 2
        ? QBGameControllerBase.LocalPlayer.GetGameStat(GameStatCounterType.Collectible)
        : QBGameControllerBase.Game.GameStatCounterManager.GetTeamCount(GameStatCounterType.Collectible,
            QBGameControllerBase.LocalPlayer.Team);

    protected override SceneObject CreateLabel() => TemplatePool.Instance.StarDisplayTemplate.Object;

    protected override void Show(SceneObject label) => label.Get<StarDisplayObject>()!.SetAmount(Value);
}

/// <summary>Restricts an object to one team, and shows the team's color. In a world with only one team, no player can use it.</summary>
/// <param name="tintObject">Receives the team color.</param>
public sealed class TeamRequirement(TintObject tintObject) : UseRequirement("team", (int)QBTeam.None, ShowUseOption.UsingTeam)
{
    public override UseRequirementType Type => UseRequirementType.Team;

    protected override bool IsMet =>
        QBGameControllerBase.LocalPlayer.Team == (QBTeam)Value && QBGameControllerBase.Game.TeamManager.TeamCount != 1;

    protected override void OnChanged(int before) => tintObject.TeamTint((QBTeam)Value);
}

/// <summary>Using the object costs coins.</summary>
public sealed class GameCoinLogic() : UseRequirement("gameCoinAmount", 0, ShowUseOption.UsingGameCoins)
{
    public override UseRequirementType Type => UseRequirementType.GameCoin;

    protected override bool IsMet => Coins.GameCoinAmount >= Value;

    static QBGameCoinManager Coins => QBGameControllerBase.Game.GameCoinManager;

    public override UseGUIResult GetCanUseGUIResult() => IsSet && IsMet ? UseGUIResult.CanAfford : base.GetCanUseGUIResult();

    public override void PayUseCost() => Coins.Consume(Value);

    public override void ReturnUseCost() => Coins.Return(Value);

    public override void DestroyRequirement()
    {
        base.DestroyRequirement();
        if (QBGameControllerBase.GameOrNull is not null)
            Coins.ReportPurchaseAmountInEditor(-Value);
    }

    protected override void OnChanged(int before) => Coins.ReportPurchaseAmountInEditor(Value - before);

    protected override SceneObject CreateLabel() => TemplatePool.Instance.GameCoinDisplayTemplate.Object;

    protected override void Show(SceneObject label) => label.Get<GameCoinDisplayObject>()!.SetAmount(Value);
}

/// <summary>Requires a tier of the game's pass, which the player has or previews. The tier's page lists the object as a reward.</summary>
/// <param name="owner">The object with this requirement.</param>
public sealed class GameRankRequirement(QBWorldObjectClient owner)
    : UseRequirement("RequiredRank", (int)GamePassTier.Tier0, ShowUseOption.UsingGameRank)
{
    public override UseRequirementType Type => UseRequirementType.GameRank;

    protected override bool IsMet => IsShownAsMet || (int?)GamePassesManager.PlayerPlanetData?.PreviewGamePassTier >= Value;

    /// <summary>False for players who only preview the tier.</summary>
    protected override bool IsShownAsMet => (int?)GamePassesManager.PlayerPlanetData?.GamePassTier >= Value;

    static GameTierShopRepository? Rewards => QBGameControllerBase.GameOrNull?.GameTierShopRepository;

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
