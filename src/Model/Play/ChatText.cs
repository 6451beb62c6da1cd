using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Pavuro.Model;

/// <summary>What players write, as others may see it. Clients and the server make the same of it.</summary>
public static partial class ChatText
{
    public const int MostCharacters = 256;

    /// <summary>So far one hears what somebody says to those near by, in metres.</summary>
    public const float HearingDistance = 15;

    public const int MaxNameLength = 40;

    /// <summary>
    /// What can be joined without a visible sign: letters from Arabic to Sinhala, of Tibetan, Burmese, Khmer and Mongolian, and small
    /// pictures.
    /// </summary>
    const string Joined = @"[\u0600-\u08FF\u0900-\u0DFF\u0F00-\u109F\u1780-\u18AF\p{So}\p{Cs}\uFE0F]";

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

    /// <summary>In square brackets stands only who speaks, and no line looks like somebody else's. Round ones do as well.</summary>
    public static string WithoutBrackets(string text) => Closing().Replace(Opening().Replace(text, "("), ")");

    /// <summary>What a player can be called, so that all others read it as it is and take him for nobody else.</summary>
    public static bool IsName(string text) => text.Length is > 0 and <= MaxNameLength && text.Trim() == text
        && !text.EnumerateRunes().Any(IsHidden) && !Unseen().IsMatch(text);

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

    /// <summary>All but round and curly brackets, and but the German quotation marks, which count as such.</summary>
    [GeneratedRegex(@"[\p{Ps}-[({\u201A\u201E]]")]
    private static partial Regex Opening();

    [GeneratedRegex(@"[\p{Pe}-[)}]]")]
    private static partial Regex Closing();

    /// <summary>
    /// Letters that leave nothing to be seen, blanks that look like others, what strikes letters through or surrounds them, and what joins
    /// them or changes their looks where it does nothing.
    /// </summary>
    [GeneratedRegex(@"[\u0334-\u0338\u034F\u115F\u1160\u17B4\u17B5\u180B-\u180F\u20D0-\u20FF\u2800\u3164\uFFA0]|[^\S ]|  "
        + @"|(?<!" + Joined + @")[\u200C\u200D\uFE00-\uFE0F]|[\u200C\u200D](?!" + Joined + ")")]
    private static partial Regex Unseen();

    [GeneratedRegex("<(?! )[^>]*size[^>]*>", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex SizeTags();

    [GeneratedRegex("</?(?:b|i|color(?:=[^<>]*)?)>", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Marks();
}
