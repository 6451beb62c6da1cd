namespace Pavuro.Model;

/// <summary>A float that has to be a finite number is infinite or not a number.</summary>
public sealed class InvalidFloatException : Exception;
