/*
 * Gathers the texts to translate into one dictionary and checks translations against them. Collect
 * first scans source files with regular expressions, then walks the lists of materials, objects,
 * settings, items and accessories. Everything passes through its local Add, which filters texts
 * and keeps the first place found. The source is searched as plain text, not parsed, so the
 * patterns at the end depend on how calls and assignments are written.
 */
using System.Text.RegularExpressions;
using Pavuro.Foundation;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Texts;

/// <summary>Finds all texts that players see: marked ones in the source, and those in the server's lists.</summary>
static partial class GameTexts
{
    /// <summary>Each text with the first file that contains it.</summary>
    internal static Dictionary<string, string> Collect(string repository)
    {
        var texts = new Dictionary<string, string>();
        foreach (string folder in (string[])["src/Client", "src/Foundation", "src/Cubes", "src/Content"])
        {
            // The file system promises no order. Sorting makes the first file with a text, and so
            // the reported place, the same on each run.
            foreach (string file in Directory.EnumerateFiles(Path.Combine(repository, folder), "*.cs", SearchOption.AllDirectories)
                .Order(StringComparer.Ordinal))
            {
                string place = Path.GetRelativePath(repository, file).Replace('\\', '/');
                if (place.Contains("/obj/") || place.Contains("/bin/") || place.Contains("/Scenes/"))
                    continue;
                // Joins literals first, so that "a" + "b" is found as the single text "ab". Later
                // positions refer to this shortened source, not to the file.
                string source = Joint().Replace(File.ReadAllText(file), "");
                // A match ends just behind the opening parenthesis, which is where Arguments has
                // to start.
                foreach (Match call in Call().Matches(source))
                    AddFrom(Arguments(source, call.Index + call.Length), place);
                if (folder == "src/Content")
                    foreach (Match widget in Widget().Matches(source))
                        Add(Unquote(widget.Groups[1].Value), place);

                void AddFrom(string arguments, string place)
                {
                    // A constant in the same file.
                    if (Name().IsMatch(arguments)
                        && Regex.Match(source, $"string {arguments} = \"([^\"]*)\"") is { Success: true } constant)
                        Add(Unquote(constant.Groups[1].Value), place);
                    foreach (Match literal in Literal().Matches(arguments))
                        Add(Unquote(literal.Groups[1].Value), place);
                }
            }
        }
        foreach (var material in Materials.Describe())
        {
            Add(material.Name, "materials");
            Add(material.Description, "materials");
        }
        foreach (var description in ObjectDescriptions.All.Values)
            foreach (string text in (string[])[description.Name, description.Explanation, description.Inspiration])
                Add(text, "descriptions");
        foreach (var kind in ObjectKinds.All)
        {
            Add(kind.SettingsTitle ?? "", "settings");
            foreach (var setting in kind.Settings.Concat(kind.BlueprintSettings).Concat(ObjectSettings.Optional))
                foreach (string text in (string[])[setting.Label ?? "", .. setting.ValueLabels.Select(label => label.Text)])
                    Add(text, "settings");
        }
        foreach (var weapon in ItemKinds.Weapons)
            Add(weapon.Obituary ?? "", "items");
        Add(CommonValues.UnnamedModel, "items");
        // Each paragraph of a description is a text of its own, so a catalog needs one entry per
        // paragraph.
        foreach (var item in StandardItems.All)
            foreach (string text in (string[])[item.Name, .. item.Description.Split("\n\n")])
                Add(text, "items");
        foreach (var thing in AccessoryKinds.All)
            Add(thing.Name, "things to wear");
        Add(AccessoryKinds.Bundle.Name, "things to wear");
        return texts;

        void Add(string text, string place)
        {
            // Texts without a letter are dropped, including the empty ones that stand in for null
            // above. TryAdd ignores repeats, such as the optional settings that come up again for
            // each kind.
            if (text.Any(char.IsLetter) && text != "Pavuro")
                texts.TryAdd(text, place);
        }
    }

    /// <summary>
    /// Describes what is wrong with a translation. <paramref name="translation"/> is null if there is none. Returns null if nothing is
    /// wrong.
    /// </summary>
    internal static string? FindFault(string text, string? translation) => translation is null ? "isn't translated"
        : PlacesIn(text) != PlacesIn(translation) ? "has other places for values than its translation"
        : null;

    /// <summary>The placeholders of a text, in order.</summary>
    static string PlacesIn(string text) => string.Concat(Place().Matches(text).Select(place => place.Value).Order().Distinct());

    /// <summary>
    /// Backslashes must be doubled first, or those added for quotes and line breaks would be
    /// doubled too.
    /// </summary>
    internal static string Quote(string text) => $"\"{text.Replace("\\", "\\\\").Replace("\"", "\\\"").Replace("\n", "\\n")}\"";

    static string Unquote(string literal) => PoCatalog.Unescape(literal);

    /// <summary>The text between the parentheses of a call.</summary>
    static string Arguments(string source, int start)
    {
        // Depth starts at 1 for the parenthesis already passed. Those inside quotes don't count,
        // so "a :) b" doesn't end the call. The loop stops one past the closing parenthesis, hence
        // end - 1.
        int depth = 1, end = start;
        for (bool quoted = false; end < source.Length && depth > 0; end++)
        {
            if (source[end] == '"' && source[end - 1] != '\\')
                quoted = !quoted;
            else if (!quoted)
                depth += source[end] switch { '(' => 1, ')' => -1, _ => 0 };
        }
        return source[start..(end - 1)];
    }

    [GeneratedRegex(@"\bTM\.(_|N_|GetTextWithValues)\((?!\\)")]
    private static partial Regex Call();

    /// <summary>
    /// Skips a string directly followed by Plain = true.
    /// </summary>
    [GeneratedRegex(@"(?:\bText = |\bPlaceholder = |\bButtons\.\w+\()\x22((?:[^\x22\\]|\\.)*)\x22(?!, Plain = true)")]
    private static partial Regex Widget();

    [GeneratedRegex(@"(?<!\$)\x22((?:[^\x22\\]|\\.)*)\x22")]
    private static partial Regex Literal();

    /// <summary>The gap between the parts of a text that spans several lines.</summary>
    [GeneratedRegex(@"(?<!\\)\x22\s*\+\s*\x22")]
    private static partial Regex Joint();

    [GeneratedRegex(@"^\w+$")]
    private static partial Regex Name();

    /// <summary>
    /// Matches {0} but not {name} or {0:N1}. PlacesIn sorts the matches and drops repeats, so a
    /// translation may reorder or repeat values: "{1} {0} {1}" equals "{0} {1}".
    /// </summary>
    [GeneratedRegex(@"\{\d+\}")]
    private static partial Regex Place();
}
