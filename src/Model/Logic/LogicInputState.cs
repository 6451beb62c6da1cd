namespace Pavuro.Model;

/// <summary>The current and previous input of an object.</summary>
public enum LogicInputState
{
    FromColdToHot,
    Hot,
    FromHotToCold,
    Cold,
}
