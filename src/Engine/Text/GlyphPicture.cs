namespace Pavuro.Engine;

/// <summary>A glyph's pixels in the atlas and where they stand relative to the pen, y down from the baseline.</summary>
readonly record struct GlyphPicture(short X, short Y, short Width, short Height, short Left, short Top);
