using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Pavuro.Model;

/// <summary>What players write, as others may see it. Clients and the server make the same of it.</summary>
public static partial class ChatText
{
    public const int MostCharacters = 256;

    const int LongestName = 40;

    /// <summary>What lies further behind isn't looked at: nobody writes so many times as much beside a line.</summary>
    const int MostRead = 4;

    /// <summary>One line in letters of one size, without marks that nobody sees but that change how others read the rest.</summary>
    public static string Clean(string text, int mostCharacters = MostCharacters)
    {
        var clean = new StringBuilder();
        foreach (var letter in Cut(text, MostRead * mostCharacters).EnumerateRunes())
            if (!IsHidden(letter))
                clean.Append(letter);
        return Cut(SizeTags().Replace(clean.ToString(), ""), mostCharacters);
    }

    /// <summary>For places where nothing is bold or coloured.</summary>
    public static string WithoutMarks(string text) => Marks().Replace(text, "");

    /// <summary>What a player can be called, so that all others read it as it is.</summary>
    public static bool IsName(string text) =>
        text.Length is > 0 and <= LongestName && text.Trim() == text && !text.EnumerateRunes().Any(IsHidden);

    /// <summary>
    /// Whether a letter steers what stands around it. The two that join letters belong to some writings, and to small pictures.
    /// </summary>
    static bool IsHidden(Rune letter) => letter.Value is not (0x200C or 0x200D) && Rune.GetUnicodeCategory(letter)
        is UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator;

    /// <summary>The beginning of a text, without half a letter at its end.</summary>
    public static string Cut(string text, int length)
    {
        if (text.Length <= length)
            return text;
        return text[..(char.IsHighSurrogate(text[length - 1]) ? length - 1 : length)];
    }

    [GeneratedRegex("<(?! )[^>]*size[^>]*>", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex SizeTags();

    [GeneratedRegex("</?(?:b|i|color(?:=[^<>]*)?)>", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Marks();
}
