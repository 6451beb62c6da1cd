namespace Pavuro.Foundation;

/// <summary>An error with its context.</summary>
public sealed record ErrorReport(string Message, string StackTrace, LogType LogType, DataDictionary Extra, DataDictionary Tags);

/// <param name="Dsn">The address of the error reporting service. If empty, reports are saved on this machine.</param>
public sealed record ErrorReportConfig(string Dsn = "", bool IsEnabled = true);

/// <summary>Sends error reports to the developers. Disposing it waits briefly for reports that are still being sent.</summary>
public interface IErrorReportClient : IDisposable
{
    void Send(ErrorReport report);
}
