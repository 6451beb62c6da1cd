/*
 * Selects the rule set in GetSubscription, which throws for undefined values.
 */
namespace Pavuro.Model;

public enum SubscriptionType
{
    None = 0,
    Membership1 = 1,
    Membership2 = 2,
}
