namespace Pavuro.Model;

/// <summary>The team that came or went.</summary>
public sealed class TeamEventArgs(QBTeam team) : EventArgs
{
    public QBTeam Team { get; } = team;
}
