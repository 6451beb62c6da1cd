namespace Pavuro.Engine;

/// <summary>A letter in its place within a laid out text. Measures are in the units of the font size.</summary>
struct TextGlyph
{
    internal Font Font;
    internal int Glyph;

    /// <summary>Left edge, from the start of its line.</summary>
    internal float X;
    internal float Advance;

    /// <summary>0 for the text's own colour.</summary>
    internal uint Color;

    /// <summary>Index in the string that was laid out.</summary>
    internal int Source;
    internal int Letter;
    internal bool Italic;
}
