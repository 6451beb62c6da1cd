namespace Pavuro.Client.Session;

/// <summary>What differs between the installations of the game.</summary>
public sealed record RegionConfig
{
    public ErrorReportConfig ErrorReportConfig { get; init; } = new();

    public StatsConfig StatsConfig { get; init; } = new();

    public DebugLogHandlerConfig DebuggerLoggerConfig { get; init; } = new();

    public NetworkLoggingConfig NetworkLoggingConfig { get; init; } = new();

    /// <summary>Spoils the server's port, to see whether the alternate one serves.</summary>
    public bool TestAlternatePort { get; init; }

    /// <summary>
    /// As whoever installed the game has set it: PAVURO_ERROR_REPORTS and PAVURO_STATISTICS are the services' addresses,
    /// PAVURO_STATISTICS_KEY the account at the latter. Without them errors are kept on this machine, and nothing is counted.
    /// </summary>
    public static RegionConfig FromEnvironment()
    {
        string statistics = Read("PAVURO_STATISTICS");
        return new()
        {
            ErrorReportConfig = new(Read("PAVURO_ERROR_REPORTS")),
            StatsConfig = new() { IsEnabled = statistics.Length > 0, RegionKey = "local", Address = statistics, EzKey = Read("PAVURO_STATISTICS_KEY") },
        };

        static string Read(string name) => Environment.GetEnvironmentVariable(name) ?? "";
    }
}
