using System.IO.MemoryMappedFiles;
using StbTrueTypeSharp;

namespace Pavuro.Engine;

/// <summary>
/// A typeface. Its metrics are fractions of the font size and the same on every screen, so lines break at the same places everywhere.
/// </summary>
public sealed unsafe class Font : Asset
{
    /// <summary>Open Sans SemiBold, the default font.</summary>
    public static readonly Font Regular = FromAssembly("OpenSans-SemiBold");

    public static readonly Font Bold = FromAssembly("OpenSans-Bold");

    readonly Dictionary<int, int> glyphs = [];
    readonly int[] commonGlyphs = new int[0x600];
    readonly float[] advances;

    Font(string name, StbTrueType.stbtt_fontinfo info)
    {
        Name = name;
        Info = info;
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

    /// <summary>The distance from the baseline up to the line's upper edge.</summary>
    public float Ascent { get; }

    /// <summary>The distance from the baseline down to the line's lower edge.</summary>
    public float Descent { get; }

    public float LineHeight { get; }

    /// <summary>The distance from a character to the next one at a font size.</summary>
    public float GetAdvance(char letter, float size) => advances[FindGlyph(letter)] * size;

    /// <summary>The width of a single line without markup.</summary>
    public float GetWidth(string text, float size)
    {
        float width = 0;
        foreach (var letter in text.EnumerateRunes())
            width += advances[FindGlyph(letter.Value)];
        return width * size;
    }

    /// <summary>Returns 0, the box for unknown characters, if the font doesn't have the character.</summary>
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
        // The resource stays in memory together with the assembly.
        var file = (UnmanagedMemoryStream?)typeof(Font).Assembly.GetManifestResourceStream(name + ".ttf");
        return file is null ? throw new FileNotFoundException(name)
            : Parse(name, file.PositionPointer) ?? throw new InvalidDataException($"{name} isn't a font.");
    }

    /// <summary>Maps one of the machine's font files into memory. Returns null if it can't be read.</summary>
    internal static Font? Open(string path)
    {
        try
        {
            // Stays open until the program ends, because glyphs can be rendered from it at any time.
            var view = MemoryMappedFile.CreateFromFile(path, FileMode.Open, null, 0, MemoryMappedFileAccess.Read)
                .CreateViewAccessor(0, 0, MemoryMappedFileAccess.Read);
            byte* file = null;
            view.SafeMemoryMappedViewHandle.AcquirePointer(ref file);
            return Parse(Path.GetFileName(path), file);
        }
        // An empty file causes an ArgumentException.
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or ArgumentException)
        {
            return null;
        }
    }

    static Font? Parse(string name, byte* file)
    {
        var info = new StbTrueType.stbtt_fontinfo();
        int start = StbTrueType.stbtt_GetFontOffsetForIndex(file, 0);
        return start >= 0 && StbTrueType.stbtt_InitFont(info, file, start) != 0 ? new(name, info) : null;
    }
}
