namespace Pavuro.Model;

public enum QBTeam
{
    Blue = 0,
    Red = 1,
    Green = 2,
    Yellow = 3,
    Server = 4,
    None = 5,
    /// <summary>The number of values before it.</summary>
    Size = 6,
}

/// <summary>The team that was added or removed.</summary>
public sealed class TeamEventArgs(QBTeam team) : EventArgs
{
    public QBTeam Team { get; } = team;
}
