/*
 * Holds the named colors that model code such as Kit passes to Form, so that objects share their
 * tones.
 */
namespace Pavuro.Content;

/// <summary>The color palette of all objects in the world.</summary>
static class Paint
{
    /// <summary>
    /// Yellow and TeamYellow have the same value but are separate fields, so changing one leaves
    /// the other.
    /// </summary>
    internal static readonly Color
        White = "#F7F3EA", Cream = "#F3DDB3", Ink = "#303A4E", Slate = "#55647D", Steel = "#A3B0C2", Stone = "#B5AC9E",
        Wood = "#C48A52", Bark = "#8A5A38", Gold = "#F9BC3A", Glass = "#BFE4F2", Skin = "#F2C9A0",
        Red = "#EA5548", Orange = "#F48A3A", Yellow = "#FACC15", Green = "#4DBB62", Teal = "#35B5AC", Sky = "#68BFF0", Blue = "#3F7FE8",
        Purple = "#9A6BE0", Pink = "#F291B4",
        TeamBlue = "#3B82F6", TeamRed = "#EF4444", TeamGreen = "#22C55E", TeamYellow = "#FACC15";
}
