namespace Pavuro.Client.Progression;

/// <param name="Value">How much more, in percent; 0 for those that only are or aren't.</param>
public sealed record Boost(BoostType Type, int Value);
