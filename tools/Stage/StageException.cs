namespace Pavuro.Stage;

/// <summary>A step of a script that can't be done, told to whoever wrote it.</summary>
sealed class StageException(string message) : Exception(message);
