namespace Pavuro.Model;

/// <summary>What a subscription grants for one benefit.</summary>
public abstract record SubscriptionRule;
