/*
 * Grants three free building benefits and 50 percent base XP; game coins have no entry, so GetRule
 * returns the default boost of 0.
 */
namespace Pavuro.Model;

public sealed class SubscriptionMember1() : SubscriptionBase(new()
{
    [SubscriptionBenefit.XPBoost] = new XpBooster(BaseBoost: 50, FirstOtherMemberBoost: 10, OtherMembersBoost: 10, MaxMemberBoost: 400),
    [SubscriptionBenefit.FreeBuildingSceneObjects] = new SubscriptionRuleBoolean(true),
    [SubscriptionBenefit.FreeBuildingMaterials] = new SubscriptionRuleBoolean(true),
    [SubscriptionBenefit.FreeBuildingThemes] = new SubscriptionRuleBoolean(true),
});
