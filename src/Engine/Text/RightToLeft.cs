namespace Pavuro.Engine;

/// <summary>
/// Puts Hebrew (and Arabic, as far as the font supports it) into reading order within a line. Numbers and words in other scripts keep their
/// order.
/// </summary>
static class RightToLeft
{
    internal static void Arrange(Span<TextGlyph> line)
    {
        int start = 0;
        while (start < line.Length && !IsRightToLeft(line[start].Letter))
            start++;
        while (start < line.Length)
        {
            // A run includes spaces and punctuation if another right-to-left character follows.
            int end = start + 1;
            for (int i = end; i < line.Length && !IsLeftToRight(line[i].Letter); i++)
                if (IsRightToLeft(line[i].Letter))
                    end = i + 1;
            Turn(line[start..end]);
            start = end;
            while (start < line.Length && !IsRightToLeft(line[start].Letter))
                start++;
        }
    }

    /// <summary>Changes only the positions. The glyphs stay in the order of the text, which the caret relies on.</summary>
    static void Turn(Span<TextGlyph> run)
    {
        float right = run[0].X;
        foreach (var glyph in run)
            right += glyph.Advance;
        for (int i = 0; i < run.Length;)
        {
            int end = i + 1;
            if (char.IsAsciiDigit((char)run[i].Letter))
                while (end < run.Length && char.IsAsciiDigit((char)run[end].Letter))
                    end++;
            for (int k = end - 1; k >= i; k--)
            {
                right -= run[k].Advance;
                run[k].X = right;
            }
            i = end;
        }
    }

    static bool IsRightToLeft(int letter) => letter is >= 0x590 and < 0x900 or >= 0xFB1D and < 0xFE00 or >= 0xFE70 and < 0xFF00;

    static bool IsLeftToRight(int letter) => !IsRightToLeft(letter) && letter > 0x40 && (letter > 0x7F || char.IsAsciiLetter((char)letter));
}
