using System.Diagnostics.CodeAnalysis;

namespace Pavuro.Model;

/// <summary>The rules of one kind of subscription.</summary>
public abstract class SubscriptionBase(Dictionary<SubscriptionBenefit, SubscriptionRule> benefits)
{
    public bool HasBenefit(SubscriptionBenefit benefit) => benefits.ContainsKey(benefit);

    /// <summary>Finds the benefit's rule, which must be of the class asked for.</summary>
    public bool TryGetRule<T>(SubscriptionBenefit benefit, [NotNullWhen(true)] out T? rule) where T : SubscriptionRule
    {
        rule = benefits.TryGetValue(benefit, out var found) ? (T)found : null;
        return rule != null;
    }
}
