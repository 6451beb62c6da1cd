using StbTrueTypeSharp;

namespace Pavuro.Engine;

/// <summary>
/// Images of glyphs in the exact size in which they are displayed, so text is sharp at every scale. The atlas is filled row by row. When it
/// is full, it is cleared and, if possible, enlarged, and all stored positions must be looked up again.
/// </summary>
sealed unsafe class GlyphAtlas
{
    const int MaxSide = 4096;

    readonly Dictionary<(int Font, int Glyph, int Size, int Shift), GlyphPicture> pictures = [];
    int rowX, rowY, rowHeight;

    internal static GlyphAtlas Shared { get; } = new();

    internal int Side { get; private set; } = 1024;

    /// <summary>One byte per pixel: how much of it the glyph covers. The top row comes first.</summary>
    internal byte[] Pixels { get; private set; } = new byte[1024 * 1024];

    /// <summary>Incremented when all positions become invalid.</summary>
    internal int Generation { get; private set; }

    /// <summary>The rows that have changed since they were last uploaded.</summary>
    internal int DirtyFrom { get; private set; }

    internal int DirtyTo { get; private set; }

    internal void MarkClean() => (DirtyFrom, DirtyTo) = (int.MaxValue, 0);

    internal void MarkDirty() => (DirtyFrom, DirtyTo) = (0, Side);

    /// <summary><paramref name="size"/> and <paramref name="shift"/> (to the right) are in quarters of a pixel.</summary>
    internal GlyphPicture Get(Font font, int glyph, int size, int shift)
    {
        var key = (font.Id, glyph, size, shift);
        if (pictures.TryGetValue(key, out var picture))
            return picture;
        picture = Paint(font, glyph, size * 0.25f, shift * 0.25f);
        pictures.Add(key, picture);
        return picture;
    }

    GlyphPicture Paint(Font font, int glyph, float size, float shift)
    {
        float scale = StbTrueType.stbtt_ScaleForMappingEmToPixels(font.Info, size);
        int left, top, right, bottom;
        StbTrueType.stbtt_GetGlyphBitmapBoxSubpixel(font.Info, glyph, scale, scale, shift, 0, &left, &top, &right, &bottom);
        int width = right - left, height = bottom - top;
        if (width <= 0 || height <= 0)
            return default;
        // A gap of one pixel, so that neighbors don't bleed into rotated or scaled text.
        if (rowX + width + 1 > Side)
            (rowX, rowY, rowHeight) = (0, rowY + rowHeight, 0);
        if (rowY + height + 1 > Side)
        {
            Restart();
            if (width >= Side || height >= Side)
                return default;
        }
        fixed (byte* target = &Pixels[rowY * Side + rowX])
            StbTrueType.stbtt_MakeGlyphBitmapSubpixel(font.Info, target, width, height, Side, scale, scale, shift, 0, glyph);
        var picture = new GlyphPicture((short)rowX, (short)rowY, (short)width, (short)height, (short)left, (short)top);
        DirtyFrom = Math.Min(DirtyFrom, rowY);
        DirtyTo = Math.Max(DirtyTo, rowY + height);
        rowX += width + 1;
        rowHeight = Math.Max(rowHeight, height + 1);
        return picture;
    }

    void Restart()
    {
        if (Side < MaxSide)
            Side *= 2;
        Pixels = new byte[Side * Side];
        pictures.Clear();
        (rowX, rowY, rowHeight) = (0, 0, 0);
        Generation++;
        MarkDirty();
    }
}

/// <summary>A glyph's pixels in the atlas and their offset from the pen, with y pointing down from the baseline.</summary>
readonly record struct GlyphPicture(short X, short Y, short Width, short Height, short Left, short Top);
