namespace Pavuro.Stage;

/// <summary>A step of a script that failed, with a message for the script's author.</summary>
sealed class StageException(string message) : Exception(message);
