/*
 * Keys for the rule sets; 0 is no benefit.
 */
namespace Pavuro.Model;

public enum SubscriptionBenefit
{
    XPBoost = 1,
    GameCoinBoost = 2,
    FreeBuildingSceneObjects = 3,
    FreeBuildingMaterials = 4,
    FreeBuildingThemes = 5,
}
