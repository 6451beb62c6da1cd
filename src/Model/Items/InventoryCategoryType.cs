namespace Pavuro.Model;

/// <summary>The kinds of things that builders have and buy.</summary>
public enum InventoryCategoryType
{
    CubeModels = 1,
    PremiumModels = 5,
    Logic = 6,
    Pickups = 7,
    Blueprints = 8,
    AdvancedLogic = 10,
}
