namespace Pavuro.Client.GameModes;

/// <summary>How a round is won.</summary>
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
