namespace Pavuro.Model;

/// <summary>A double that has to be a finite number is infinite or not a number.</summary>
public sealed class InvalidDoubleException : Exception;
