/*
 * Fixes each category's number explicitly, so reordering members doesn't change any value.
 */
namespace Pavuro.Model;

/// <summary>Categories of builders' items.</summary>
public enum InventoryCategoryType
{
    CubeModels = 1,
    PremiumModels = 5,
    Logic = 6,
    Pickups = 7,
    Blueprints = 8,
    AdvancedLogic = 10,
}
