namespace Pavuro.Client.GameModes;

/// <summary>By what a round is won.</summary>
public enum WinningConditionType
{
    Collectible,
    Flag,
    Kill,
    Oculus,
    Time,
    TimeAttackFlag,
    None,
}
