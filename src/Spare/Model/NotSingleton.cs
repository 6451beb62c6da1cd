namespace Pavuro.Spare;

/// <summary>Thrown if there are several world objects of a kind that should be unique.</summary>
public sealed class NotSingleton : Exception;
