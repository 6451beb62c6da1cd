namespace Pavuro.Model;

/// <summary>The extent of one benefit of a subscription.</summary>
public abstract record SubscriptionRule;

public sealed record SubscriptionRuleBoolean(bool Enabled) : SubscriptionRule;

/// <summary>Additional game coins in percent.</summary>
public sealed record GameCoinBooster(int GameCoinBoost) : SubscriptionRule
{
    /// <summary>Only full hundreds count: 50 has no effect, and 250 adds two coins for each coin.</summary>
    public int GetBoostedGameCoins(int coins) => coins + coins * (int)(GameCoinBoost / 100f);
}

/// <summary>Additional XP in percent: a base boost, and a boost for each other subscriber who is present.</summary>
/// <remarks>Client and server must compute exactly the same result, so the order and precision of each operation matter.</remarks>
public sealed record XpBooster(int BaseBoost, int FirstOtherMemberBoost, int OtherMembersBoost, int MaxMemberBoost) : SubscriptionRule
{
    public int GetBaseBoostedXP(int xp) => (int)(BaseBoost / 100f * xp + xp);

    /// <param name="members">The number of other subscribers who are present.</param>
    public int GetBoostedXp(int xp, int members)
    {
        float others = members < 1 ? 0 : FirstOtherMemberBoost / 100f * xp + OtherMembersBoost / 100f * xp * (members - 1);
        return (int)(BaseBoost / 100f * xp + xp + Math.Min(others, MaxMemberBoost / 100f * xp));
    }

    /// <summary>The total boost in percent.</summary>
    /// <param name="members">The number of other subscribers who are present.</param>
    public int GetTotalXPBoost(int members) =>
        BaseBoost + (members < 1 ? 0 : Math.Min(FirstOtherMemberBoost + OtherMembersBoost * (members - 1), MaxMemberBoost));
}
