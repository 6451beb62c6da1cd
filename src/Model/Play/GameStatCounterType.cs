namespace Pavuro.Model;

/// <summary>The statistics of a round.</summary>
public enum GameStatCounterType : byte
{
    None = 0,
    Kill = 1,
    /// <summary>A time in ms; lower is better.</summary>
    Flag = 2,
    Collectible = 3,
    Time = 4,
    FlagCaptured = 5,
    OculusKill = 6,
    GameCoin = 7,
    /// <inheritdoc cref="Flag"/>
    TimeAttackFlag = 8,
}
