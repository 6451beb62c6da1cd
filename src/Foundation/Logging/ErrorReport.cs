namespace Pavuro.Foundation;

/// <summary>One error with everything that may explain it.</summary>
public sealed record ErrorReport(string Message, string StackTrace, LogType LogType, DataDictionary Extra, DataDictionary Tags);
