namespace Pavuro.Model;

public enum AccessoryCategory
{
    Hat = 1,
    Particles = 2,
    BackAccessories = 3,
}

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

/// <summary>The part of the body on which an avatar wears an accessory.</summary>
public enum AccessorySlotType
{
    Head = 1,
    Torso = 2,
    Back = 3,
}

/// <summary>The keys of a worn accessory's stored values.</summary>
public enum AvatarAccessoryData : short
{
    InventoryID = 1,
    Slot = 2,
    Offset = 3,
    AssetPath = 4,
    Scale = 5,
}
