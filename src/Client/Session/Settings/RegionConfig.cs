using Pavuro.Network;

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
    /// <param name="tag">The region's; its statistics are counted under it.</param>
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

/// <summary>The installations that the client can be built for, and the one that it was built for.</summary>
public sealed class RegionConfigManager
{
    public string RegionTag { get; init; } = PavuroSettingsContainer.Current.RegionTag;

    /// <summary>By their tags: this machine, the developers' and the testers' server, and those of the players.</summary>
    public IReadOnlyDictionary<string, RegionConfig> Regions { get; init; } =
        ((string[])["local", "dev", "test", "friends", "br", "www"]).ToDictionary(static tag => tag, RegionConfig.FromEnvironment);

    public RegionConfig RegionConfig =>
        Regions.GetValueOrDefault(RegionTag) ?? throw new InvalidOperationException("RegionConfig not found");
}

/// <summary>How much the connection tells about itself.</summary>
public sealed record NetworkLoggingConfig
{
    public DebugLevel DefaultDebugLevel { get; init; } = DebugLevel.Error;

    /// <summary>Trouble with connecting is worth more lines.</summary>
    public DebugLevel UntilConnectedDebugLevel { get; init; } = DebugLevel.Warning;
}
