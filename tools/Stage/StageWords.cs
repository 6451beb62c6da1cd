using System.Globalization;
using System.Numerics;

namespace Pavuro.Stage;

/// <summary>The words of a script's line; what stands in quotes is one word, and "#" begins a remark.</summary>
static class StageWords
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
        index < words.Count ? words[index] : throw new StageException("a word is missing.");

    internal static float Number(this List<string> words, int index) =>
        float.TryParse(words.Word(index), CultureInfo.InvariantCulture, out float number)
            ? number
            : throw new StageException($"\"{words[index]}\" is no number.");

    /// <summary>A place as scripts write it, from the upper left of the picture, in pixels from the lower left.</summary>
    internal static Vector2 Place(this List<string> words, int index) =>
        new(words.Number(index), Engine.Screen.Height - words.Number(index + 1));
}
