/*
 * Has no rules, so GetRule depends entirely on SubscriptionDefault.
 */
namespace Pavuro.Model;

public sealed class SubscriptionNone() : SubscriptionBase([]);
