using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Spare;

/// <summary>A quarter of the team menu for four teams: number of players, score, and a button to join.</summary>
public sealed class TeamMenuQuadrant : Component
{
    QBTeam team;

    public required Text PlayerCount { get; set; }

    public required Text Score { get; set; }

    public required Image Header { get; set; }

    public required Image Face { get; set; }

    public required Image TeamIcon { get; set; }

    public void Initialize(TeamData data)
    {
        team = data.Team;
        (PlayerCount.Value, Score.Value) = ($"{data.PlayersCount}", $"{data.Score}");
        Styles.SetStyle(Header, team);
        Styles.SetStyle(Face, team);
        Styles.TeamToSprite(TeamIcon, team);
    }

    /// <summary>Called when the player presses the quarter.</summary>
    public void TeamSelected()
    {
        TeamMenu.Join(QBGameControllerBase.LocalPlayer, team);
        FindAbove<IUIStack>()?.Close(Object);
    }
}
