namespace Pavuro.Foundation;

/// <summary>The game's layers as bits of a mask. A layer's number is the index of its bit.</summary>
[Flags]
public enum LayerFlags
{
    Default = 1 << 0,
    TransparentFX = 1 << 1,
    IgnoreRaycast = 1 << 2,
    Water = 1 << 4,
    CamRotateTarget = 1 << 8,
    Selected = 1 << 9,
    GUI = 1 << 10,
    Logic = 1 << 11,
    Player = 1 << 12,
    Preview = 1 << 13,
    LogicSelected = 1 << 14,
    UIItems = 1 << 15,
    UXElement = 1 << 16,
    HudObjects = 1 << 17,
    Hidden = 1 << 18,
    PlayerSelected = 1 << 19,
    UXElementSecondary = 1 << 20,
}
