namespace Pavuro.Model;

/// <summary>What a highlight of the accessory shop points at.</summary>
public enum HighlightType : byte
{
    None = 0,
    AccessoryBundle = 1,
    Accessory = 2,
    AccessoryPopup = 3,
}
