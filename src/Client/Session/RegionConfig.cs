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
}
