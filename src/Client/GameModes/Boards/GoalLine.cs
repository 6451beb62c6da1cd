/*
 * Puts the goal of a winning condition on screen as an icon and a sentence. The icon follows the
 * condition's counter type, while the sentence comes from a static function that needs no
 * component.
 */
using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>Explains in one line how to win the round, with the required amount.</summary>
public sealed class GoalLine : Component
{
    public required ScoreIcons Icon { get; set; }

    public required Text Text { get; set; }

    public void Show(WinningCondition condition)
    {
        Icon.Show(condition.GameStatCounterType);
        Text.Value = Describe(condition);
    }

    /// <summary>
    /// The first matching arm wins, so the priced flag has to stand before the plain one. A price
    /// of 0 falls through to the second arm.
    /// </summary>
    public static string Describe(WinningCondition condition) => condition switch
    {
        FlagReached when FlagPrice.Of(QBGameControllerBase.LocalPlayer.Team) is > 0 and var price =>
            TM.GetTextWithValues("Collect {0} coins and buy the flag", price),
        FlagReached => TM._("Whoever reaches the flag first wins"),
        TimeAttackFlagReached => TM._("The quickest run to the flag wins"),
        AllCollectiblesCollected => TM.GetTextWithValues("Stars to find: {0}", condition.Limit),
        OculusKillLimit => TM.GetTextWithValues("Oculi to defeat: {0}", condition.Limit),
        { IsTeamMode: true } => TM.GetTextWithValues("Enemies for your team to defeat: {0}", condition.Limit),
        _ => TM.GetTextWithValues("Enemies to defeat: {0}", condition.Limit),
    };
}
