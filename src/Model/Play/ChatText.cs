using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Pavuro.Model;

/// <summary>Cleans text that players write, before others see it. Clients and server produce the same result.</summary>
public static partial class ChatText
{
    public const int MaxCharacters = 256;

    /// <summary>In meters: maximum distance for hearing local chat.</summary>
    public const float HearingDistance = 15;

    public const int MaxNameLength = 40;

    /// <summary>
    /// Characters that can be joined invisibly: the scripts from Arabic to Sinhala, Tibetan, Burmese, Khmer and Mongolian, and emoji.
    /// </summary>
    const string Joined = @"[\u0600-\u08FF\u0900-\u0DFF\u0F00-\u109F\u1780-\u18AF\p{So}\p{Cs}\uFE0F]";

    /// <summary>Longer input is cut off before cleaning: no line contains that many times its length in invisible characters.</summary>
    const int MaxInputFactor = 4;

    /// <summary>Returns a single line in one text size, without invisible characters that change how the rest is displayed.</summary>
    public static string Clean(string text, int maxCharacters = MaxCharacters)
    {
        var clean = new StringBuilder();
        foreach (var character in Cut(text, MaxInputFactor * maxCharacters).EnumerateRunes())
            if (!IsHidden(character))
                clean.Append(character);
        return Cut(SizeTags().Replace(clean.ToString(), ""), maxCharacters);
    }

    /// <summary>Removes formatting, for places without bold or colored text.</summary>
    public static string WithoutMarks(string text) => Marks().Replace(text, "");

    /// <summary>
    /// Replaces square brackets with round ones, because only names of speakers are in square brackets. So no text can imitate another
    /// player's line.
    /// </summary>
    public static string WithoutBrackets(string text) => Closing().Replace(Opening().Replace(text, "("), ")");

    /// <summary>Whether a name is valid: everybody can read it, and it can't be confused with another one.</summary>
    public static bool IsName(string text) => text.Length is > 0 and <= MaxNameLength && text.Trim() == text
        && !text.EnumerateRunes().Any(IsHidden) && !Unseen().IsMatch(text);

    /// <summary>
    /// Whether a character controls the surrounding text. The two joining characters are allowed, because some scripts and emoji need them.
    /// </summary>
    static bool IsHidden(Rune character) => character.Value is not (0x200C or 0x200D) && Rune.GetUnicodeCategory(character)
        is UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator;

    /// <summary>The start of a text, without splitting a surrogate pair.</summary>
    public static string Cut(string text, int length)
    {
        if (text.Length <= length)
            return text;
        return text[..(char.IsHighSurrogate(text[length - 1]) ? length - 1 : length)];
    }

    /// <summary>
    /// Opening brackets except round and curly ones. German quotation marks also belong to this category, but aren't included.
    /// </summary>
    [GeneratedRegex(@"[\p{Ps}-[({\u201A\u201E]]")]
    private static partial Regex Opening();

    [GeneratedRegex(@"[\p{Pe}-[)}]]")]
    private static partial Regex Closing();

    /// <summary>
    /// Invisible characters, unusual spaces, characters that strike through or surround others, and joiners and variation selectors where
    /// they have no effect.
    /// </summary>
    [GeneratedRegex(@"[\u0334-\u0338\u034F\u115F\u1160\u17B4\u17B5\u180B-\u180F\u20D0-\u20FF\u2800\u3164\uFFA0]|[^\S ]|  "
        + @"|(?<!" + Joined + @")[\u200C\u200D\uFE00-\uFE0F]|[\u200C\u200D](?!" + Joined + ")")]
    private static partial Regex Unseen();

    [GeneratedRegex("<(?! )[^>]*size[^>]*>", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex SizeTags();

    [GeneratedRegex("</?(?:b|i|color(?:=[^<>]*)?)>", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Marks();
}
