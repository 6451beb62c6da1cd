/*
 * Has no entry for materials or themes, nor has SubscriptionDefault, so GetRule throws for them.
 */
namespace Pavuro.Model;

public sealed class SubscriptionMember2() : SubscriptionBase(new()
{
    [SubscriptionBenefit.XPBoost] = new XpBooster(BaseBoost: 50, FirstOtherMemberBoost: 10, OtherMembersBoost: 2, MaxMemberBoost: 400),
    [SubscriptionBenefit.FreeBuildingSceneObjects] = new SubscriptionRuleBoolean(true),
});
