namespace Pavuro.Foundation;

/// <summary>
/// Counts events and records values. Each is sent under one name for all platforms and one for this platform. In a machine's first session,
/// two more names distinguish new players.
/// </summary>
public static class StatsWrapper
{
    public static void Initialize(bool isFirstTimeSession, StatsConfig config) =>
        Initialize(isFirstTimeSession, config,
            config.Address.Length > 0 ? new StatisticsService(config.Address, config.EzKey) : new StatisticsFile());

    internal static void Initialize(bool isFirstTimeSession, StatsConfig config, IStatisticsClient client)
    {
        string all = config.RegionKey + ".u.";
        string[] prefixes = isFirstTimeSession ? [all, all + "desktop.", all + "fts.", all + "fts.desktop."] : [all, all + "desktop."];
        SessionState.Set(new Counter(config.IsEnabled ? client : null, prefixes));
    }

    public static void Count(string key, int count) => Post(key, (client, name) => client.PostCount(name, count));

    public static void Value(string key, float value) => Post(key, (client, name) => client.PostValue(name, value));

    static void Post(string key, Action<IStatisticsClient, string> post)
    {
        if (SessionState.Find<Counter>() is not { Client: { } client, Prefixes: var prefixes })
            return;
        try
        {
            foreach (string prefix in prefixes)
                post(client, prefix + key);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    /// <param name="Client">Null if statistics are disabled.</param>
    sealed record Counter(IStatisticsClient? Client, string[] Prefixes);
}

/// <summary>Whether and where statistics are recorded.</summary>
public sealed class StatsConfig
{
    public bool IsEnabled { get; init; }

    /// <summary>The first part of every statistic's name.</summary>
    public string RegionKey { get; init; } = "";

    /// <summary>The address of the statistics service. If empty, statistics are saved to a file on this machine.</summary>
    public string Address { get; init; } = "";

    /// <summary>The account at the service. Never log it.</summary>
    public string EzKey { get; init; } = "";
}
