using System.Globalization;
using System.Numerics;

namespace Pavuro.Stage;

/// <summary>The tokens of a script line. Quoted text is one token, and "#" starts a comment.</summary>
static class ScriptTokenizer
{
    internal static List<string> Split(string line)
    {
        var words = new List<string>();
        int at = 0;
        while (true)
        {
            while (at < line.Length && char.IsWhiteSpace(line[at]))
                at++;
            if (at == line.Length || line[at] == '#')
                return words;
            bool quoted = line[at] == '"';
            int start = quoted ? at + 1 : at;
            int end = start;
            while (end < line.Length && (quoted ? line[end] != '"' : !char.IsWhiteSpace(line[end])))
                end++;
            words.Add(line[start..end]);
            at = Math.Min(line.Length, quoted ? end + 1 : end);
        }
    }

    internal static string Word(this List<string> words, int index) =>
        index < words.Count ? words[index] : throw new StageException("an argument is missing.");

    internal static float Number(this List<string> words, int index) =>
        float.TryParse(words.Word(index), CultureInfo.InvariantCulture, out float number)
            ? number
            : throw new StageException($"\"{words[index]}\" isn't a number.");

    /// <summary>Converts a position in a script (from the upper left corner of the image) to pixels from the lower left corner.</summary>
    internal static Vector2 Place(this List<string> words, int index) =>
        new(words.Number(index), Engine.Screen.Height - words.Number(index + 1));
}
