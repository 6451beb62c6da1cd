namespace Pavuro.Client.Logic;

/// <summary>What an input gets, compared with the frame before.</summary>
public enum LogicInputState
{
    FromColdToHot,
    Hot,
    FromHotToCold,
    Cold,
}
