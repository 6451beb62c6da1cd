using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.GameModes;

/// <summary>Who has won, with how much, and what he looks like.</summary>
public sealed class DebriefingWinnerGUI : Component
{
    /// <summary>How much brighter the background becomes and fades again.</summary>
    const float Glow = 1.25f;

    // The template names these.

    public Text? WinnerText { get; set; }

    public Text? WinValueText { get; set; }

    /// <summary>With the value and its picture.</summary>
    public SceneObject? Score { get; set; }

    public Text? TimerText { get; set; }

    public RawImage? WinnerImage { get; set; }

    public ImageAnimator? Background { get; set; }

    public ScoreIcons? ScoreImages { get; set; }

    /// <param name="picture">Of the winners.</param>
    public void Show(RoundResult result, Texture? picture)
    {
        var color = result.Teams is [var team] ? Styles.GetTeamColor(team, dark: false)
            : Styles.GetColor(result.HasWinner ? ColorStyle.TeamBlue : ColorStyle.BackgroundBlue);
        Background!.SetColor(color, (color * Glow).WithAlpha(1));
        (WinnerText!.Value, WinValueText!.Value, TimerText!.Value) = (result.WinnerText, result.HasWinner ? result.ScoreText : "", "");
        Score!.SetActive(result.HasWinner);
        ScoreImages!.Show(result.Counts);
        WinnerImage!.Texture = picture;
        Styles.PlayFanfare(result.Players.Contains(QBGameControllerBase.LocalPlayer) ? SoundStyle.RoundWon : SoundStyle.RoundLost);
    }
}
