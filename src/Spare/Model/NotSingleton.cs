namespace Pavuro.Spare;

/// <summary>There is more than one world object of a kind of which there should be one.</summary>
public sealed class NotSingleton : Exception;
