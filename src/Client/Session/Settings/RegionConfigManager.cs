namespace Pavuro.Client.Session;

/// <summary>The installations that the client can be built for, and the one that it was built for.</summary>
public sealed class RegionConfigManager
{
    public string RegionTag { get; init; } = "local";

    /// <summary>By their tags.</summary>
    public IReadOnlyDictionary<string, RegionConfig> Regions { get; init; } = new Dictionary<string, RegionConfig> { ["local"] = RegionConfig.FromEnvironment() };

    public RegionConfig RegionConfig => Regions.GetValueOrDefault(RegionTag) ?? throw new InvalidOperationException("RegionConfig not found");
}
