/*
 * Lets tests write nested data as short text and compare results as text. Parse walks the text
 * once, calling itself for each brace, and Text writes a dictionary in its own order. The prefix f
 * keeps floats apart from ints in both directions.
 */
namespace Pavuro.Model.Tests;

/// <summary>Converts data dictionaries to text such as "health=f100 on=True item{type=5}" and back.</summary>
static class Settings
{
    public static DataDictionary Parse(string text)
    {
        // The local functions share this position, so a nested Entries call continues where its
        // caller stopped.
        int at = 0;
        return Entries();

        DataDictionary Entries()
        {
            var entries = new DataDictionary();
            // A closing brace ends the level but is not consumed here; the caller skips it after
            // adding the nested entries.
            while (at < text.Length && text[at] != '}')
            {
                if (text[at] == ' ')
                {
                    at++;
                    continue;
                }
                string key = Until("={");
                if (text[at++] == '{')
                {
                    entries.Add(key, Entries());
                    at++;
                }
                else
                    entries.Add(key, Value(Until(" }")));
            }
            return entries;
        }

        string Until(string ends)
        {
            int start = at;
            while (at < text.Length && !ends.Contains(text[at]))
                at++;
            return text[start..at];
        }

        // The first type that fits wins: "True" is a bool, "5" an int, "f5" a float and "Runner"
        // stays a string. An empty value fails at value[0].
        static object Value(string value) =>
            bool.TryParse(value, out bool flag) ? flag
            : int.TryParse(value, out int number) ? number
            : value[0] == 'f' && float.TryParse(value[1..], out float real) ? real
            : value;
    }

    public static string Text(DataDictionary data) => string.Join(' ', data.Select(entry => entry.Value switch
    {
        DataDictionary inner => $"{entry.Key}{{{Text(inner)}}}",
        float value => $"{entry.Key}=f{value}",
        _ => $"{entry.Key}={entry.Value}",
    }));

    /// <summary>Returns the data after the action, or the message if the action throws.</summary>
    public static string ResultOf(DataDictionary data, Action action)
    {
        try
        {
            action();
            return Text(data);
        }
        catch (ArgumentException error)
        {
            return error.Message;
        }
    }
}
