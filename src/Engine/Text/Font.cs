using StbTrueTypeSharp;

namespace Pavuro.Engine;

/// <summary>A typeface. Its measures are fractions of the font size and the same on every screen, so lines break alike everywhere.</summary>
public sealed unsafe class Font : Asset
{
    /// <summary>Open Sans SemiBold, the ordinary hand.</summary>
    public static readonly Font Regular = FromAssembly("OpenSans-SemiBold");

    public static readonly Font Bold = FromAssembly("OpenSans-Bold");

    readonly Dictionary<int, int> glyphs = [];
    readonly int[] commonGlyphs = new int[0x600];
    readonly float[] advances;

    Font(string name, byte[] file)
    {
        Name = name;
        Info = StbTrueType.CreateFont(file, 0) ?? throw new InvalidDataException($"{name} is no font.");
        float perUnit = StbTrueType.stbtt_ScaleForMappingEmToPixels(Info, 1);
        int ascent, descent, gap;
        StbTrueType.stbtt_GetFontVMetrics(Info, &ascent, &descent, &gap);
        Ascent = ascent * perUnit;
        Descent = -descent * perUnit;
        LineHeight = Ascent + Descent + gap * perUnit;
        advances = new float[Info.numGlyphs];
        for (int glyph = 0; glyph < advances.Length; glyph++)
        {
            int advance, bearing;
            StbTrueType.stbtt_GetGlyphHMetrics(Info, glyph, &advance, &bearing);
            advances[glyph] = advance * perUnit;
        }
        for (int letter = 0; letter < commonGlyphs.Length; letter++)
            commonGlyphs[letter] = StbTrueType.stbtt_FindGlyphIndex(Info, letter);
    }

    internal StbTrueType.stbtt_fontinfo Info { get; }

    /// <summary>From the baseline up to the line's upper edge.</summary>
    public float Ascent { get; }

    /// <summary>From the baseline down to the line's lower edge.</summary>
    public float Descent { get; }

    public float LineHeight { get; }

    /// <summary>How far a letter moves the pen at a font size.</summary>
    public float GetAdvance(char letter, float size) => advances[FindGlyph(letter)] * size;

    /// <summary>Width of a single line without markup.</summary>
    public float GetWidth(string text, float size)
    {
        float width = 0;
        foreach (var letter in text.EnumerateRunes())
            width += advances[FindGlyph(letter.Value)];
        return width * size;
    }

    /// <summary>0 is the box that stands for a letter the font doesn't have.</summary>
    internal int FindGlyph(int letter)
    {
        if ((uint)letter < (uint)commonGlyphs.Length)
            return commonGlyphs[letter];
        if (!glyphs.TryGetValue(letter, out int glyph))
            glyphs.Add(letter, glyph = StbTrueType.stbtt_FindGlyphIndex(Info, letter));
        return glyph;
    }

    internal float AdvanceOf(int glyph) => advances[glyph];

    static Font FromAssembly(string name)
    {
        using var file = typeof(Font).Assembly.GetManifestResourceStream(name + ".ttf") ?? throw new FileNotFoundException(name);
        byte[] bytes = new byte[file.Length];
        file.ReadExactly(bytes);
        return new(name, bytes);
    }
}
