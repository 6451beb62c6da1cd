/*
 * Parses the catalog line by line into a dictionary from English text to translation. Read
 * collects the parts of an entry in reused buffers and stores the entry only when the next one
 * begins or the input ends, because any part may continue over several lines. Unescape also serves
 * TM for texts marked in data.
 */
using System.Text;

namespace Pavuro.Foundation;

/// <summary>Translations in gettext's PO format, which common translation tools use.</summary>
public sealed class PoCatalog
{
    readonly Dictionary<string, string> translations = [];

    /// <summary>All texts in the catalog, including those without a translation.</summary>
    public IReadOnlyDictionary<string, string> Translations => translations;

    /// <summary>Throws a <see cref="FormatException"/> if the text isn't valid.</summary>
    public static PoCatalog Read(string text)
    {
        var catalog = new PoCatalog();
        // Contexts and further plural forms go to the last buffer, which is never read.
        StringBuilder id = new(), translation = new(), other = new();
        StringBuilder? current = null;
        bool hasContext = false, isTranslated = false;
        int number = 0;
        // Trim doesn't remove a byte order mark, which would otherwise stick to the first keyword
        // or hide a leading '#'.
        foreach (string raw in text.TrimStart('\uFEFF').Split('\n'))
        {
            number++;
            string line = raw.Trim();
            if (line.Length == 0 || line[0] == '#')
                continue;
            int quote = line.IndexOf('"');
            // The length check keeps a lone quote from counting as both the opening and the
            // closing one.
            if (quote < 0 || line.Length < quote + 2 || line[^1] != '"')
                throw new FormatException($"Line {number} has no quoted text.");
            string keyword = line[..quote].TrimEnd();
            // A msgid directly after its msgctxt belongs to the same entry, so only a preceding
            // msgstr ends one.
            if (isTranslated && keyword is ("msgctxt" or "msgid"))
            {
                catalog.Add(id, translation, hasContext);
                hasContext = isTranslated = false;
            }
            hasContext |= keyword is "msgctxt";
            isTranslated |= keyword.StartsWith("msgstr", StringComparison.Ordinal);
            current = keyword switch
            {
                "msgid" => id,
                "msgstr" or "msgstr[0]" => translation,
                // If there are several plural forms, the first is used.
                "msgctxt" or "msgid_plural" => other,
                "" => current ?? throw new FormatException($"Line {number} has no keyword."),
                _ when keyword.StartsWith("msgstr[", StringComparison.Ordinal) => other,
                _ => throw new FormatException($"Line {number} starts with an unknown keyword."),
            };
            // Appending joins continued lines: "" followed by "Hello " and "world" gives "Hello
            // world".
            current.Append(Unescape(line[(quote + 1)..^1]));
        }
        catalog.Add(id, translation, hasContext);
        return catalog;
    }

    /// <summary>Null if there is no translation.</summary>
    public string? Find(string id) =>
        id.Length > 0 && translations.TryGetValue(id, out string? translation) && translation.Length > 0 ? translation : null;

    public static string Unescape(string text)
    {
        if (!text.Contains('\\'))
            return text;
        var plain = new StringBuilder(text.Length);
        for (int i = 0; i < text.Length; i++)
        {
            // A backslash at the very end has nothing to escape and is kept.
            if (text[i] != '\\' || i + 1 == text.Length)
                plain.Append(text[i]);
            else
                plain.Append(text[++i] switch { 'n' => '\n', 't' => '\t', 'r' => '\r', var other => other });
        }
        return plain.ToString();
    }

    /// <summary>Ignores texts that are only for a special context.</summary>
    void Add(StringBuilder id, StringBuilder translation, bool hasContext)
    {
        // The empty id is the catalog's header. Of duplicate ids, the first wins.
        if (!hasContext && id.Length > 0)
            translations.TryAdd(id.ToString(), translation.ToString());
        id.Clear();
        translation.Clear();
    }
}
