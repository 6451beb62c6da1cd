namespace Pavuro.Foundation;

/// <param name="Dns">Address of the error-report service. Without one, reports are kept on this machine.</param>
public sealed record ErrorReportConfig(string Dns = "", bool IsEnabled = true);
