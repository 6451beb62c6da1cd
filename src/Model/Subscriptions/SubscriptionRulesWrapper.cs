namespace Pavuro.Model;

/// <summary>The benefits of a player's subscription.</summary>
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

    /// <summary>Whether the subscription itself grants the benefit. Ignores the default rules.</summary>
    public bool HasBenefit(SubscriptionBenefit benefit) => subscription.HasBenefit(benefit);

    /// <summary>The subscription's rule for the benefit, or the default rule.</summary>
    public T GetRule<T>(SubscriptionBenefit benefit) where T : SubscriptionRule =>
        subscription.TryGetRule(benefit, out T? rule) || fallback.TryGetRule(benefit, out rule)
            ? rule
            : throw new ArgumentException($"SubscriptionDefault must implement all rules. Does not implement: {benefit}");

    public override string ToString() => $"SubscriptionType: {SubscriptionType}";
}

public enum SubscriptionType
{
    None = 0,
    Membership1 = 1,
    Membership2 = 2,
}

/// <summary>A player's current subscription, and the last expired one.</summary>
public sealed class SubscriptionData
{
    public SubscriptionType SubscriptionType { get; set; }

    public SubscriptionType ExpiredSubscriptionType { get; set; }

    /// <summary>In UTC.</summary>
    public DateTime SubscriptionActivateTime { get; set; }

    public TimeSpan SubscriptionDuration { get; set; }

    /// <summary>The data of a guest.</summary>
    public static SubscriptionData GetTouristProfileData() => new();

    /// <summary>Negative after the subscription has expired.</summary>
    public TimeSpan GetTimeLeft() => SubscriptionDuration - (DateTime.UtcNow - SubscriptionActivateTime);

    public bool GetHasTimeLeft() => GetTimeLeft() > TimeSpan.Zero;
}
