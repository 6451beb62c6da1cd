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

    public void AddTierGoldRevenue(int gold, GamePassTier tier) =>
        GamePassTierEarningsGold[tier] = GamePassTierEarningsGold.GetValueOrDefault(tier) + gold;

    /// <param name="booster">Its key.</param>
    public void AddGameBoosterGoldRevenue(int gold, string booster) =>
        GameBoosterEarningsGold[booster] = GameBoosterEarningsGold.GetValueOrDefault(booster) + gold;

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

    /// <summary>A tier was sold.</summary>
    /// <param name="regularGold">What each maker gets for it.</param>
    /// <param name="subscriberGold">What each gets who is a subscriber.</param>
    /// <param name="members">By profile id, whether they are.</param>
    public void AddTierGoldRevenue(int regularGold, int subscriberGold, GamePassTier tier, IReadOnlyDictionary<int, bool> members) =>
        Share(regularGold, subscriberGold, members, (report, gold) => report.AddTierGoldRevenue(gold, tier));

    /// <summary>A booster was sold.</summary>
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
