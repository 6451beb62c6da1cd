using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>The gold that a game has brought its makers.</summary>
public sealed class EarningsReport
{
    [JsonPropertyName("gamePassTierEarningsGold")]
    public Dictionary<GamePassTier, int> GamePassTierEarningsGold { get; set; } = [];

    /// <summary>By the booster's key.</summary>
    [JsonPropertyName("gameBoosterEarningsGold")]
    public Dictionary<string, int> GameBoosterEarningsGold { get; set; } = [];

    public int TotalEarningsGold() => GamePassTierEarningsGold.Values.Sum() + GameBoosterEarningsGold.Values.Sum();

    public override string ToString() =>
        $"total earnings gold {TotalEarningsGold()}.\n{string.Concat(GamePassTierEarningsGold.Select(tier => $"{tier.Key}. {tier.Value}."))}";
}

/// <summary>What a game has brought, as a whole and to each of its makers.</summary>
public sealed class ProjectEarningsReport
{
    [JsonPropertyName("earningsReport")]
    public EarningsReport EarningsReport { get; set; } = new();

    /// <summary>By profile id.</summary>
    [JsonPropertyName("projectMemberEarningsReports")]
    public Dictionary<int, ProjectMemberEarningsReport> ProjectMemberEarningsReports { get; set; } = [];

    public override string ToString() =>
        $"{EarningsReport}{string.Concat(ProjectMemberEarningsReports.Select(member => $"{member.Key}. {member.Value}."))}";
}

/// <summary>One maker's share.</summary>
public sealed class ProjectMemberEarningsReport
{
    [JsonPropertyName("earningsReport")]
    public EarningsReport EarningsReport { get; set; } = new();

    public override string ToString() => $"{EarningsReport}. ";
}

/// <summary>Which part of their earnings makers don't get, from 0 to 1.</summary>
public sealed class PavuroVatValues
{
    [JsonPropertyName("regularUserVat")]
    public float RegularUserVat { get; set; }

    [JsonPropertyName("subscribedUserVat")]
    public float SubscribedUserVat { get; set; }

    public override string ToString() => $"regularUserVat {RegularUserVat}. subscribedUserVat {SubscribedUserVat}.";
}
