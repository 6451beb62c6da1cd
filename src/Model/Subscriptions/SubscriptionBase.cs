/*
 * Maps benefits to rules, with one subclass per set of rules. SubscriptionRulesWrapper picks the
 * subclass by subscription type, asks it through TryGetRule, and turns to SubscriptionDefault if
 * it has no entry. A benefit that is missing from both makes GetRule throw, so callers should
 * check HasBenefit for those without a default.
 */
using System.Diagnostics.CodeAnalysis;

namespace Pavuro.Model;

/// <summary>The rules of one type of subscription.</summary>
public abstract class SubscriptionBase(Dictionary<SubscriptionBenefit, SubscriptionRule> benefits)
{
    /// <summary>
    /// Tests only for an entry: a SubscriptionRuleBoolean(false) counts as present too.
    /// </summary>
    public bool HasBenefit(SubscriptionBenefit benefit) => benefits.ContainsKey(benefit);

    /// <summary>Finds the benefit's rule, which must have the requested type.</summary>
    public bool TryGetRule<T>(SubscriptionBenefit benefit, [NotNullWhen(true)] out T? rule) where T : SubscriptionRule
    {
        // The cast throws InvalidCastException if the entry has another rule type; null stands
        // only for a missing entry.
        rule = benefits.TryGetValue(benefit, out var found) ? (T)found : null;
        return rule != null;
    }
}

public sealed class SubscriptionNone() : SubscriptionBase([]);

/// <summary>The rules that apply if the subscription has none for a benefit.</summary>
public sealed class SubscriptionDefault() : SubscriptionBase(new()
{
    [SubscriptionBenefit.XPBoost] = new XpBooster(BaseBoost: 0, FirstOtherMemberBoost: 10, OtherMembersBoost: 10, MaxMemberBoost: 400),
    [SubscriptionBenefit.GameCoinBoost] = new GameCoinBooster(0),
    [SubscriptionBenefit.FreeBuildingSceneObjects] = new SubscriptionRuleBoolean(false),
});

/// <summary>
/// Three other subscribers add 10 + 10 * 2 = 30 percent XP to the base of 50.
/// </summary>
public sealed class SubscriptionMember1() : SubscriptionBase(new()
{
    [SubscriptionBenefit.XPBoost] = new XpBooster(BaseBoost: 50, FirstOtherMemberBoost: 10, OtherMembersBoost: 10, MaxMemberBoost: 400),
    [SubscriptionBenefit.FreeBuildingSceneObjects] = new SubscriptionRuleBoolean(true),
    [SubscriptionBenefit.FreeBuildingMaterials] = new SubscriptionRuleBoolean(true),
    [SubscriptionBenefit.FreeBuildingThemes] = new SubscriptionRuleBoolean(true),
});

/// <summary>
/// Here three others add only 10 + 2 * 2 = 14 percent.
/// </summary>
public sealed class SubscriptionMember2() : SubscriptionBase(new()
{
    [SubscriptionBenefit.XPBoost] = new XpBooster(BaseBoost: 50, FirstOtherMemberBoost: 10, OtherMembersBoost: 2, MaxMemberBoost: 400),
    [SubscriptionBenefit.FreeBuildingSceneObjects] = new SubscriptionRuleBoolean(true),
});

public enum SubscriptionBenefit
{
    XPBoost = 1,
    GameCoinBoost = 2,
    FreeBuildingSceneObjects = 3,
    FreeBuildingMaterials = 4,
    FreeBuildingThemes = 5,
}
