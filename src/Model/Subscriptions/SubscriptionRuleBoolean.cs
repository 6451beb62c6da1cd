/*
 * An on/off rule; callers must read Enabled, because HasBenefit ignores it.
 */
namespace Pavuro.Model;

public sealed record SubscriptionRuleBoolean(bool Enabled) : SubscriptionRule;
