namespace Pavuro.Model;

/// <summary>What a subscription grants for one benefit.</summary>
public abstract record SubscriptionRule;

public sealed record SubscriptionRuleBoolean(bool Enabled) : SubscriptionRule;

/// <summary>More game coins, in percent.</summary>
public sealed record GameCoinBooster(int GameCoinBoost) : SubscriptionRule
{
    /// <summary>Only whole hundreds of the percentage count: 50 adds nothing, 250 adds two coins for each.</summary>
    public int GetBoostedGameCoins(int coins) => coins + coins * (int)(GameCoinBoost / 100f);
}

/// <summary>More experience points, in percent: the member's own share, and one for every other member present.</summary>
/// <remarks>
/// Client and server must agree on every point, so the order and the precision of each step that makes points are part of the rule.
/// </remarks>
public sealed record XpBooster(int BaseBoost, int FirstOtherMemberBoost, int OtherMembersBoost, int MaxMemberBoost) : SubscriptionRule
{
    public int GetBaseBoostedXP(int xp) => (int)(BaseBoost / 100f * xp + xp);

    /// <param name="members">The other members present.</param>
    public int GetBoostedXp(int xp, int members)
    {
        float others = members < 1 ? 0 : FirstOtherMemberBoost / 100f * xp + OtherMembersBoost / 100f * xp * (members - 1);
        return (int)(BaseBoost / 100f * xp + xp + Math.Min(others, MaxMemberBoost / 100f * xp));
    }

    /// <summary>The whole boost in percent.</summary>
    /// <param name="members">The other members present.</param>
    public int GetTotalXPBoost(int members) =>
        BaseBoost + (members < 1 ? 0 : Math.Min(FirstOtherMemberBoost + OtherMembersBoost * (members - 1), MaxMemberBoost));
}
