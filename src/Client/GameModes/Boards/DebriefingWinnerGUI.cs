using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.GameModes;

/// <summary>Who has won, with how much, and what he looks like.</summary>
public sealed class DebriefingWinnerGUI : Component
{
    /// <summary>How much brighter the background becomes and fades again.</summary>
    const float Glow = 1.25f;

    RoundResult? shown;

    // The template names these.

    public Text? WinnerText { get; set; }

    public Text? WinValueText { get; set; }

    /// <summary>With the value and its picture.</summary>
    public SceneObject? Score { get; set; }

    public Text? TimerText { get; set; }

    public ImageAnimator? Background { get; set; }

    public ScoreIcons? ScoreImages { get; set; }

    /// <summary>For what each team had, in place of <see cref="WinValueText"/>.</summary>
    public List<TeamScore> TeamScores { get; set; } = [];

    public void Show(RoundResult result)
    {
        bool hasWon = result.Players.Contains(QBGameControllerBase.LocalPlayer),
            showsTeams = result is { IsTeamMode: true, IsTimed: false };
        var color = result.Teams is [var team] ? Styles.GetTeamColor(team, dark: false)
            : Styles.GetColor(result.HasWinner ? ColorStyle.TeamBlue : ColorStyle.BackgroundBlue);
        Background!.SetColor(color, (color * Glow).WithAlpha(1));
        (WinnerText!.Value, WinValueText!.Value, TimerText!.Value) = (hasWon && result.HasWinner ? TM._("You won!") : result.WinnerText,
            result.HasWinner && !showsTeams ? result.ScoreText : "", "");
        Score!.SetActive(result.HasWinner);
        ScoreImages!.Show(result.Counts);
        for (int i = 0; i < TeamScores.Count; i++)
        {
            bool isShown = showsTeams && i < result.TeamScores.Count;
            TeamScores[i].Object.SetActive(isShown);
            if (isShown)
                TeamScores[i].Show(result.TeamScores[i].Team, result.TeamScores[i].Score);
        }
        // Not again for who has had a look at something else.
        if (shown != result)
            Styles.PlayFanfare(hasWon ? SoundStyle.RoundWon : SoundStyle.RoundLost);
        shown = result;
    }
}
