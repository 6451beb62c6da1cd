namespace Pavuro.Foundation;

/// <summary>One error with everything that may explain it.</summary>
public sealed record ErrorReport(string Message, string StackTrace, LogType LogType, DataDictionary Extra, DataDictionary Tags);

/// <param name="Dns">Address of the error-report service. Without one, reports are kept on this machine.</param>
public sealed record ErrorReportConfig(string Dns = "", bool IsEnabled = true);

/// <summary>Takes reports to those who mend the game. Disposing sends what is still on its way, for a moment.</summary>
public interface IErrorReportClient : IDisposable
{
    void Send(ErrorReport report);
}
