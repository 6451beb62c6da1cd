using Pavuro.Network;

namespace Pavuro.Client.Session;

/// <summary>Settings that differ between installations of the game.</summary>
public sealed record RegionConfig
{
    public ErrorReportConfig ErrorReportConfig { get; init; } = new();

    public StatsConfig StatsConfig { get; init; } = new();

    public DebugLogHandlerConfig DebuggerLoggerConfig { get; init; } = new();

    public NetworkLoggingConfig NetworkLoggingConfig { get; init; } = new();

    /// <summary>Sets an invalid port, to test whether the alternate one works.</summary>
    public bool TestAlternatePort { get; init; }

    /// <summary>
    /// Reads the settings of this installation: PAVURO_ERROR_REPORTS and PAVURO_STATISTICS are the services' addresses,
    /// PAVURO_STATISTICS_KEY is the account for statistics. If unset, errors are stored on this machine and nothing is counted.
    /// </summary>
    /// <param name="tag">The region's tag, under which its statistics are counted.</param>
    public static RegionConfig FromEnvironment(string tag)
    {
        string statistics = Read("PAVURO_STATISTICS");
        return new()
        {
            ErrorReportConfig = new(Read("PAVURO_ERROR_REPORTS")),
            StatsConfig = new() { IsEnabled = statistics.Length > 0, RegionKey = tag, Address = statistics,
                EzKey = Read("PAVURO_STATISTICS_KEY") },
        };

        static string Read(string name) => Environment.GetEnvironmentVariable(name) ?? "";
    }
}

/// <summary>The installations that the client can be built for, and its own.</summary>
public sealed class RegionConfigManager
{
    public string RegionTag { get; init; } = PavuroSettingsContainer.Current.RegionTag;

    /// <summary>By tag: this machine, the servers for developers and testers, and those for players.</summary>
    public IReadOnlyDictionary<string, RegionConfig> Regions { get; init; } =
        ((string[])["local", "dev", "test", "friends", "br", "www"]).ToDictionary(static tag => tag, RegionConfig.FromEnvironment);

    public RegionConfig RegionConfig =>
        Regions.GetValueOrDefault(RegionTag) ?? throw new InvalidOperationException("RegionConfig not found");
}

/// <summary>How much the connection logs.</summary>
public sealed record NetworkLoggingConfig
{
    public DebugLevel DefaultDebugLevel { get; init; } = DebugLevel.Error;

    /// <summary>Lower, to diagnose failed connections.</summary>
    public DebugLevel UntilConnectedDebugLevel { get; init; } = DebugLevel.Warning;
}
