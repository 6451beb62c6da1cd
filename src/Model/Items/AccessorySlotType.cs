namespace Pavuro.Model;

/// <summary>Where an avatar wears an accessory.</summary>
public enum AccessorySlotType
{
    Head = 1,
    Torso = 2,
    Back = 3,
}
