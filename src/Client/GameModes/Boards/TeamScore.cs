using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.GameModes;

/// <summary>Shows a team's score in the team's color.</summary>
public sealed class TeamScore : Component
{
    QBTeam? team;
    int shown = -1;

    public required Image Background { get; set; }

    /// <summary>Null if the color is sufficient.</summary>
    public Text? Name { get; set; }

    public required Text Score { get; set; }

    /// <summary>White text isn't readable on bright colors with much red and green.</summary>
    internal static Color TextColorOn(Color background) => background.R + background.G > 1.5f ? Look.OnAccent : Look.Text;

    /// <summary>Returns whether the score has changed.</summary>
    public bool Show(QBTeam team, int score)
    {
        if (this.team != team)
        {
            this.team = team;
            Background.Color = Styles.GetTeamColor(team, dark: false);
            Score.Color = TextColorOn(Background.Color);
            Name.OrNull()?.Color = Score.Color;
        }
        Name.OrNull()?.Value = QBGameControllerBase.Game.TeamManager.GetTeamName(team);
        if (shown == score)
            return false;
        shown = score;
        Span<char> text = stackalloc char[12];
        Score.Write(text[..Digits.Write(text, 0, score, "0")]);
        return true;
    }
}
