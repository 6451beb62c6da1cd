namespace Pavuro.Model;

/// <summary>What an object gets now, and got before.</summary>
public enum LogicInputState
{
    FromColdToHot,
    Hot,
    FromHotToCold,
    Cold,
}
