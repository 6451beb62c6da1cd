using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>The gold that a game has earned for its creators.</summary>
public sealed class EarningsReport
{
    [JsonPropertyName("gamePassTierEarningsGold")]
    public Dictionary<GamePassTier, int> GamePassTierEarningsGold { get; set; } = [];

    /// <summary>By booster key.</summary>
    [JsonPropertyName("gameBoosterEarningsGold")]
    public Dictionary<string, int> GameBoosterEarningsGold { get; set; } = [];

    public int TotalEarningsGold() => GamePassTierEarningsGold.Values.Sum() + GameBoosterEarningsGold.Values.Sum();

    public void AddTierGoldRevenue(int gold, GamePassTier tier) =>
        GamePassTierEarningsGold[tier] = GamePassTierEarningsGold.GetValueOrDefault(tier) + gold;

    /// <param name="booster">The booster's key.</param>
    public void AddGameBoosterGoldRevenue(int gold, string booster) =>
        GameBoosterEarningsGold[booster] = GameBoosterEarningsGold.GetValueOrDefault(booster) + gold;

    public override string ToString() =>
        $"total earnings gold {TotalEarningsGold()}.\n{string.Concat(GamePassTierEarningsGold.Select(tier => $"{tier.Key}. {tier.Value}."))}";
}

/// <summary>A game's earnings, in total and for each member.</summary>
public sealed class ProjectEarningsReport
{
    [JsonPropertyName("earningsReport")]
    public EarningsReport EarningsReport { get; set; } = new();

    /// <summary>By profile id.</summary>
    [JsonPropertyName("projectMemberEarningsReports")]
    public Dictionary<int, ProjectMemberEarningsReport> ProjectMemberEarningsReports { get; set; } = [];

    /// <summary>Adds the sale of a tier.</summary>
    /// <param name="regularGold">Each member's share.</param>
    /// <param name="subscriberGold">Each subscriber's share.</param>
    /// <param name="members">Whether each member is a subscriber, by profile id.</param>
    public void AddTierGoldRevenue(int regularGold, int subscriberGold, GamePassTier tier, IReadOnlyDictionary<int, bool> members) =>
        Share(regularGold, subscriberGold, members, (report, gold) => report.AddTierGoldRevenue(gold, tier));

    /// <summary>Adds the sale of a booster.</summary>
    /// <inheritdoc cref="AddTierGoldRevenue"/>
    public void AddGameBoosterGoldRevenue(int regularGold, int subscriberGold, string booster, IReadOnlyDictionary<int, bool> members) =>
        Share(regularGold, subscriberGold, members, (report, gold) => report.AddGameBoosterGoldRevenue(gold, booster));

    public override string ToString() =>
        $"{EarningsReport}{string.Concat(ProjectMemberEarningsReports.Select(member => $"{member.Key}. {member.Value}."))}";

    void Share(int regularGold, int subscriberGold, IReadOnlyDictionary<int, bool> members, Action<EarningsReport, int> add)
    {
        int sum = 0;
        foreach (var (member, isSubscriber) in members)
        {
            if (!ProjectMemberEarningsReports.TryGetValue(member, out var report))
                ProjectMemberEarningsReports.Add(member, report = new());
            int gold = isSubscriber ? subscriberGold : regularGold;
            add(report.EarningsReport, gold);
            sum += gold;
        }
        add(EarningsReport, sum);
    }
}

/// <summary>The earnings of one member.</summary>
public sealed class ProjectMemberEarningsReport
{
    [JsonPropertyName("earningsReport")]
    public EarningsReport EarningsReport { get; set; } = new();

    public override string ToString() => $"{EarningsReport}. ";
}

/// <summary>The fraction of earnings that the service keeps, from 0 to 1.</summary>
public sealed class PavuroVatValues
{
    [JsonPropertyName("regularUserVat")]
    public float RegularUserVat { get; set; }

    [JsonPropertyName("subscribedUserVat")]
    public float SubscribedUserVat { get; set; }

    public override string ToString() => $"regularUserVat {RegularUserVat}. subscribedUserVat {SubscribedUserVat}.";
}
