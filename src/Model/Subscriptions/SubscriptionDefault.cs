namespace Pavuro.Model;

/// <summary>The rules for everybody, where the subscription has none of its own.</summary>
public sealed class SubscriptionDefault() : SubscriptionBase(new()
{
    [SubscriptionBenefit.XPBoost] = new XpBooster(BaseBoost: 0, FirstOtherMemberBoost: 10, OtherMembersBoost: 10, MaxMemberBoost: 400),
    [SubscriptionBenefit.GameCoinBoost] = new GameCoinBooster(0),
    [SubscriptionBenefit.FreeBuildingSceneObjects] = new SubscriptionRuleBoolean(false),
});
