using System.Numerics;
using System.Runtime.InteropServices;
using StbTrueTypeSharp;

namespace Pavuro.Engine;

/// <summary>One size of every character for texts in the world, with enough space between them for mipmaps.</summary>
static unsafe class WorldGlyphs
{
    const int Pixels = 64, Gap = 8, Width = 1024, SolidPixels = 4;

    /// <summary>GPUs can't use higher textures, and all texts would become unreadable.</summary>
    const int MaxHeight = 16384;

    static readonly Dictionary<(int Font, int Glyph), (int X, int Y, int Width, int Height, int Left, int Top)> places = [];
    static int rowX = Gap, rowY = Gap, rowHeight;

    internal static Texture Texture { get; } =
        new(Width, 512, White(512)) { Name = "WorldGlyphs", Mipmaps = true, Filter = TextureFilter.Trilinear, Anisotropy = 4,
            Wrap = TextureWrap.Clamp };

    /// <summary>Incremented when the texture's height changes.</summary>
    internal static int Generation { get; private set; }

    /// <summary>Corners of an opaque area in the texture, for shapes of one color.</summary>
    /// <remarks>
    /// It isn't a single point: anisotropic filtering divides the lengths of the texture coordinates' derivatives, and the result of 0 / 0
    /// is undefined. Some drivers then draw nothing. It covers only one pixel, so that filtering stays within the opaque block.
    /// </remarks>
    internal static (Vector2 Low, Vector2 High) Solid
    {
        get
        {
            var size = new Vector2(Texture.Width, Texture.Height);
            return (new Vector2((SolidPixels - 1) / 2f) / size, new Vector2((SolidPixels + 1) / 2f) / size);
        }
    }

    /// <summary>The glyph's box relative to the pen for a font size of 1, and its position in the texture.</summary>
    internal readonly record struct Place(Vector2 Min, Vector2 Size, Vector2 TexMin, Vector2 TexMax);

    internal static Place Get(Font font, int glyph)
    {
        if (!places.TryGetValue((font.Id, glyph), out var at))
            places.Add((font.Id, glyph), at = Paint(font, glyph));
        // One more pixel on each side keeps the soft edge.
        var whole = new Vector2(Texture.Width, Texture.Height);
        return new(new Vector2(at.Left - 1, -at.Top - at.Height - 1) / Pixels, new Vector2(at.Width + 2, at.Height + 2) / Pixels,
            new Vector2(at.X - 1, at.Y - 1) / whole, new Vector2(at.X + at.Width + 1, at.Y + at.Height + 1) / whole);
    }

    static (int, int, int, int, int, int) Paint(Font font, int glyph)
    {
        float scale = StbTrueType.stbtt_ScaleForMappingEmToPixels(font.Info, Pixels);
        int left, top, right, bottom;
        StbTrueType.stbtt_GetGlyphBitmapBox(font.Info, glyph, scale, scale, &left, &top, &right, &bottom);
        int width = right - left, height = bottom - top;
        byte[] cover;
        if (glyph == 0)
        {
            // The box for unknown characters.
            (left, top, width, height) = (Pixels / 16, -Pixels * 7 / 10, Pixels / 2, Pixels * 7 / 10);
            cover = new byte[width * height];
            for (int i = 0; i < cover.Length; i++)
                if (i % width is < 4 or >= Pixels / 2 - 4 || i / width < 4 || i / width >= height - 4)
                    cover[i] = 255;
        }
        else
        {
            cover = new byte[Math.Max(1, width * height)];
            fixed (byte* target = cover)
                StbTrueType.stbtt_MakeGlyphBitmap(font.Info, target, width, height, width, scale, scale, glyph);
        }
        if (rowX + width + Gap > Width)
            (rowX, rowY, rowHeight) = (Gap, rowY + rowHeight + Gap, 0);
        // There is room for thousands of characters. Any others are displayed as a dot, the corner of the opaque block.
        if (rowY + height + Gap > MaxHeight)
            return default;
        while (rowY + height + Gap > Texture.Height)
            Grow();
        byte[] pixels = Texture.Pixels;
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
                pixels[((rowY + height - 1 - y) * Width + rowX + x) * 4 + 3] = cover[y * width + x];
        Texture.Apply();
        var place = (rowX, rowY, width, height, left, top);
        rowX += width + Gap;
        rowHeight = Math.Max(rowHeight, height);
        return place;
    }

    static void Grow()
    {
        byte[] larger = White(Texture.Height * 2);
        Texture.Pixels.CopyTo(larger, 0);
        Texture.Resize(Width, Texture.Height * 2, larger);
        Generation++;
    }

    /// <summary>
    /// White everywhere, so that soft edges don't darken. Only the alpha value separates characters, and an opaque block in the first
    /// corner, from empty space.
    /// </summary>
    static byte[] White(int height)
    {
        byte[] white = new byte[Width * height * 4];
        var pixels = MemoryMarshal.Cast<byte, uint>(white.AsSpan());
        pixels.Fill(BitConverter.IsLittleEndian ? 0x00ffffff : 0xffffff00);
        for (int row = 0; row < SolidPixels; row++)
            pixels.Slice(row * Width, SolidPixels).Fill(uint.MaxValue);
        return white;
    }
}
