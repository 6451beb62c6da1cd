namespace Pavuro.Model;

/// <summary>The tabs of the accessory shop.</summary>
public enum AccessoryCategoryClient
{
    Hats = 1,
    Particles = 2,
    BackAccessories = 3,
    LevelUnlocks = 4,
    Bundles = 254,
    Featured = 255,
}
