namespace Pavuro.Foundation;

/// <summary>Sends error reports to the configured service.</summary>
public sealed class ErrorReportService(string address) : IErrorReportClient
{
    // A separate client: it installs no global hooks, and only sends the reports passed to it.
    readonly SentryClient client = new(new SentryOptions
    {
        Dsn = address,
        SendDefaultPii = false,
        AutoSessionTracking = false,
        ServerName = "player",
        ShutdownTimeout = TimeSpan.FromSeconds(2),
    });

    public void Send(ErrorReport report)
    {
        var sent = new SentryEvent
        {
            Message = report.Message,
            Level = report.LogType == LogType.Exception ? SentryLevel.Fatal : SentryLevel.Error,
            Logger = report.LogType.ToString(),
        };
        sent.SetExtra("StackTrace", report.StackTrace);
        foreach (var (name, value) in report.Extra)
            sent.SetExtra(name, value);
        foreach (var (name, value) in report.Tags)
            sent.SetTag(name, (string)value!);
        client.CaptureEvent(sent);
    }

    public void Dispose() => client.Dispose();
}
