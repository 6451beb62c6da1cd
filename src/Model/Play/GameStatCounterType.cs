namespace Pavuro.Model;

/// <summary>What is counted in a round.</summary>
public enum GameStatCounterType : byte
{
    None = 0,
    Kill = 1,
    /// <summary>A time in ms: the lower the better.</summary>
    Flag = 2,
    Collectible = 3,
    Time = 4,
    FlagCaptured = 5,
    OculusKill = 6,
    GameCoin = 7,
    /// <inheritdoc cref="Flag"/>
    TimeAttackFlag = 8,
}
