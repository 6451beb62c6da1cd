namespace Pavuro.Model;

/// <summary>The keys of the values that a worn accessory stores.</summary>
public enum AvatarAccessoryData : short
{
    InventoryID = 1,
    Slot = 2,
    Offset = 3,
    AssetPath = 4,
    Scale = 5,
}
