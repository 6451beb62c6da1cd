/*
 * Requires a number of collected stars for using an object, with 0 meaning none. The base class
 * reads the amount from the settings, and the current count is fetched at each query.
 */
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>A thing can be used by who has found enough stars; where teams play, they count together.</summary>
public sealed class StarRequirement() : UseRequirement("starAmount", 0, ShowUseOption.UsingStars)
{
    public override UseRequirementType Type => UseRequirementType.Star;

    protected override bool IsMet => Stars >= Value;

    protected override float LabelScale => 0.5f;

    /// <summary>
    /// With zero or one team the player's own count applies; from two teams on, it is the count of
    /// the player's team.
    /// </summary>
    static int Stars => QBGameControllerBase.Game.TeamManager.TeamCount < 2
        ? QBGameControllerBase.LocalPlayer.GetGameStat(GameStatCounterType.Collectible)
        : QBGameControllerBase.Game.GameStatCounterManager.GetTeamCount(GameStatCounterType.Collectible, QBGameControllerBase.LocalPlayer.Team);

    protected override SceneObject CreateLabel() => TemplatePool.Instance.StarDisplayTemplate.Object;

    protected override void Show(SceneObject label) => label.Get<StarDisplayObject>()!.SetAmount(Value);
}
