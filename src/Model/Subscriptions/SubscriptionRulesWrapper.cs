namespace Pavuro.Model;

/// <summary>What a player's subscription grants.</summary>
public sealed class SubscriptionRulesWrapper(SubscriptionType subscriptionType)
{
    readonly SubscriptionBase subscription = GetSubscription(subscriptionType);
    readonly SubscriptionDefault fallback = new();

    public SubscriptionType SubscriptionType { get; } = subscriptionType;

    public static SubscriptionBase GetSubscription(SubscriptionType subscriptionType) => subscriptionType switch
    {
        SubscriptionType.None => new SubscriptionNone(),
        SubscriptionType.Membership1 => new SubscriptionMember1(),
        SubscriptionType.Membership2 => new SubscriptionMember2(),
        _ => throw new ArgumentException($"Unknown subscription type: {subscriptionType}"),
    };

    /// <summary>Whether the subscription itself grants the benefit; the rules for everybody don't count.</summary>
    public bool HasBenefit(SubscriptionBenefit benefit) => subscription.HasBenefit(benefit);

    /// <summary>The subscription's rule for the benefit, or the one for everybody.</summary>
    public T GetRule<T>(SubscriptionBenefit benefit) where T : SubscriptionRule =>
        subscription.TryGetRule(benefit, out T? rule) || fallback.TryGetRule(benefit, out rule)
            ? rule
            : throw new ArgumentException($"SubscriptionDefault must implement all rules. Does not implement: {benefit}");

    public override string ToString() => $"SubscriptionType: {SubscriptionType}";
}
