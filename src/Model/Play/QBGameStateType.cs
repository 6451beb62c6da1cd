namespace Pavuro.Model;

/// <summary>Where a game stands between two rounds.</summary>
public enum QBGameStateType
{
    None = 0,
    Round = 1,
    RoundEnded = 2,
}
