namespace Pavuro.Foundation;

/// <summary>Whether and where statistics are counted.</summary>
public sealed class StatsConfig
{
    public bool IsEnabled { get; init; }

    /// <summary>The first part of every statistic's name.</summary>
    public string RegionKey { get; init; } = "";

    /// <summary>The statistics service. Without one, numbers are kept in a file on this machine.</summary>
    public string Address { get; init; } = "";

    /// <summary>The account at the service. It belongs into no log.</summary>
    public string EzKey { get; init; } = "";
}
