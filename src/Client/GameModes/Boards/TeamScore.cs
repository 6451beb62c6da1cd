using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.GameModes;

/// <summary>What a team has, in its colour.</summary>
public sealed class TeamScore : Component
{
    QBTeam? team;
    int shown = -1;

    public required Image Background { get; set; }

    /// <summary>None where the colour says enough.</summary>
    public Text? Name { get; set; }

    public required Text Score { get; set; }

    /// <summary>True when it is another one than before.</summary>
    public bool Show(QBTeam team, int score)
    {
        if (this.team != team)
        {
            this.team = team;
            Background.Color = Styles.GetTeamColor(team, dark: false);
            // White can't be read on bright colours, of much red and green.
            Score.Color = Background.Color.R + Background.Color.G > 1.5f ? Look.OnAccent : Look.Text;
            Name.OrNone()?.Color = Score.Color;
        }
        Name.OrNone()?.Value = QBGameControllerBase.Game.TeamManager.GetTeamName(team);
        if (shown == score)
            return false;
        shown = score;
        Span<char> text = stackalloc char[12];
        Score.Write(text[..Digits.Write(text, 0, score, "0")]);
        return true;
    }
}
