using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>Says in a line by what a round is won, and how much of it that takes.</summary>
public sealed class GoalLine : Component
{
    // The template names these.

    public ScoreIcons? Icon { get; set; }

    public Text? Text { get; set; }

    public void Show(WinningCondition condition)
    {
        Icon!.Show(condition.GameStatCounterType);
        Text!.Value = condition switch
        {
            FlagReached when FlagPrice.Of(QBGameControllerBase.LocalPlayer.Team) is > 0 and var price =>
                TM.GetTextWithValues("Gather {0} coins and buy the flag", price),
            FlagReached => TM._("Who reaches the flag first wins"),
            TimeAttackFlagReached => TM._("The quickest run to the flag wins"),
            AllCollectiblesCollected => TM.GetTextWithValues("Find {0} stars", condition.Limit),
            OculusKillLimit => TM.GetTextWithValues("Defeat {0} oculi", condition.Limit),
            { IsTeamMode: true } => TM.GetTextWithValues("Defeat {0} enemies, all together", condition.Limit),
            _ => TM.GetTextWithValues("Defeat {0} enemies", condition.Limit),
        };
    }
}
