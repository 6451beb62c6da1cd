namespace Pavuro.Client.Session;

/// <summary>Somebody who is in the game. So far only the subscription; the rest is being built here.</summary>
public class QBPlayer
{
    public SubscriptionRulesWrapper SubscriptionRules { get; set; } = new(SubscriptionType.None);
}
