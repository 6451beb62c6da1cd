namespace Pavuro.Model;

/// <summary>A parameter is missing, or has another type than the one asked for.</summary>
public sealed class ParameterException(string message) : Exception(message);
