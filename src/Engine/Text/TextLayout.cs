using System.Text;

namespace Pavuro.Engine;

/// <summary>Breaks a text into lines of glyphs. All arrays are reused for the next text.</summary>
sealed class TextLayout
{
    const int TabWidth = 4;

    TextGlyph[] glyphs = [];
    TextLine[] lines = [];
    Markup markup;
    int count, lineCount;

    internal ReadOnlySpan<TextGlyph> Glyphs => glyphs.AsSpan(0, count);

    internal ReadOnlySpan<TextLine> Lines => lines.AsSpan(0, lineCount);

    /// <summary>The width of the longest line after breaking.</summary>
    internal float Width { get; private set; }

    /// <summary>The width of the text if only its own line breaks apply.</summary>
    internal float NaturalWidth { get; private set; }

    /// <summary>Reads the text. Call <see cref="Break"/> to create the lines.</summary>
    internal void Read(ReadOnlySpan<char> text, bool rich, Font font, bool bold, bool italic, float size)
    {
        count = 0;
        markup.Clear();
        for (int i = 0; i < text.Length;)
        {
            if (rich && text[i] == '<' && markup.Read(text[i..]) is var length and > 0)
            {
                i += length;
                continue;
            }
            // Show an unpaired surrogate as an unknown character.
            if (Rune.DecodeFromUtf16(text[i..], out var letter, out int used) != System.Buffers.OperationStatus.Done)
                letter = Rune.ReplacementChar;
            if (letter.Value != '\r')
                Add(letter.Value, i, bold || markup.Bold ? Font.Bold : font, italic || markup.Italic, size);
            i += Math.Max(1, used);
        }
        float x = 0;
        NaturalWidth = 0;
        foreach (var glyph in Glyphs)
        {
            x = glyph.Letter == '\n' ? 0 : x + glyph.Advance;
            NaturalWidth = MathF.Max(NaturalWidth, x);
        }
    }

    /// <param name="indent">The indentation of all lines that continue the previous one.</param>
    internal void Break(float maxWidth, float indent = 0)
    {
        // A small tolerance, so that a text fits into the width that it has reported.
        maxWidth += 0.01f;
        lineCount = 0;
        Width = 0;
        int first = 0, lastBreak = -1;
        float x = 0;
        for (int i = 0; i < count; i++)
        {
            ref var glyph = ref glyphs[i];
            if (glyph.Letter == '\n')
            {
                glyph.X = x;
                EndLine(first, i + 1);
                (first, lastBreak, x) = (i + 1, -1, 0);
                continue;
            }
            if (x + glyph.Advance > maxWidth && i > first && glyph.Letter != ' ')
            {
                int next = lastBreak > first ? lastBreak : i;
                EndLine(first, next);
                (first, lastBreak, x) = (next, -1, indent);
                i = next - 1;
                continue;
            }
            glyph.X = x;
            x += glyph.Advance;
            if (glyph.Letter is ' ' or '\t' or '-' or '\u200B')
                lastBreak = i + 1;
        }
        EndLine(first, count);
        for (int line = 0; line < lineCount; line++)
            RightToLeft.Arrange(glyphs.AsSpan(lines[line].First..lines[line].End));
    }

    /// <summary>The position of the caret before a character of the source: x from the start of its line, and the line's index.</summary>
    internal (float X, int Line) FindCaret(int source)
    {
        for (int line = 0; line < lineCount; line++)
        {
            var (first, end, _) = lines[line];
            for (int i = first; i < end; i++)
                if (glyphs[i].Source >= source)
                    return (glyphs[i].X, line);
        }
        if (count == 0)
            return (0, 0);
        ref var last = ref glyphs[count - 1];
        return last.Letter == '\n' ? (0, lineCount - 1) : (last.X + last.Advance, lineCount - 1);
    }

    /// <summary>Finds the character of the source whose left edge is closest to a point in a line.</summary>
    internal int FindSource(float x, int line, int sourceLength)
    {
        var (first, end, _) = lines[Math.Clamp(line, 0, lineCount - 1)];
        for (int i = first; i < end; i++)
            if (glyphs[i].Letter == '\n' || x < glyphs[i].X + glyphs[i].Advance * 0.5f)
                return glyphs[i].Source;
        // Past the end of a wrapped line: before the space that ended it.
        return end < count ? glyphs[Math.Max(first, end - 1)].Source : sourceLength;
    }

    void Add(int letter, int source, Font font, bool italic, float size)
    {
        if (count == glyphs.Length)
            Array.Resize(ref glyphs, Math.Max(16, count * 2));
        int glyph = letter == '\n' || IsInvisible(letter) ? -1 : font.FindGlyph(letter == '\t' ? ' ' : letter);
        if (glyph == 0 && FallbackFonts.Find(letter) is { } other)
            (font, glyph) = (other, other.FindGlyph(letter));
        glyphs[count++] = new()
        {
            Font = font,
            Glyph = glyph,
            Letter = letter,
            Source = source,
            Italic = italic,
            Color = markup.Color,
            Advance = glyph < 0 ? 0 : font.AdvanceOf(glyph) * size * (letter == '\t' ? TabWidth : 1),
        };
    }

    /// <summary>Spaces without width, and characters that only change their neighbors, such as the one in colored hearts.</summary>
    static bool IsInvisible(int letter) => letter is >= 0x200B and <= 0x200D or 0x2060 or >= 0xFE00 and <= 0xFE0F;

    void EndLine(int first, int end)
    {
        if (lineCount == lines.Length)
            Array.Resize(ref lines, Math.Max(1, lineCount * 2));
        int last = end - 1;
        while (last >= first && glyphs[last].Letter is ' ' or '\n')
            last--;
        float width = last < first ? 0 : glyphs[last].X + glyphs[last].Advance;
        lines[lineCount++] = new(first, end, width);
        Width = MathF.Max(Width, width);
    }
}

/// <summary>A glyph and its position in a text. Measures are in the units of the font size.</summary>
struct TextGlyph
{
    internal Font Font;
    internal int Glyph;

    /// <summary>The left edge, from the start of the line.</summary>
    internal float X;
    internal float Advance;

    /// <summary>0 for the text's own color.</summary>
    internal uint Color;

    /// <summary>The index in the source text.</summary>
    internal int Source;
    internal int Letter;
    internal bool Italic;
}

/// <summary>
/// Glyphs from <paramref name="First"/> up to but not including <paramref name="End"/>. Spaces at the end don't count toward the width.
/// </summary>
readonly record struct TextLine(int First, int End, float Width);
