using System.Text.RegularExpressions;

namespace Pavuro.Synth;

/// <summary>The key in which a piece stands. Pitches are half steps above middle C.</summary>
/// <param name="sharps">How many of them it has; flats count below 0.</param>
sealed class Key(int sharps)
{
    /// <summary>
    /// Reads "C" to "B" from middle C and "c" to "b" above them; "," and "'" shift by an octave, "^", "_" and "=" raise, lower and restore.
    /// </summary>
    public int PitchOf(string note)
    {
        char letter = note.First(char.IsLetter);
        int shift = note[0] switch { '^' => 1, '_' => -1, '=' => 0, _ => ShiftOf(char.ToUpperInvariant(letter)) };
        int octave = note.Count(sign => sign == '\'') - note.Count(sign => sign == ',') + (char.IsLower(letter) ? 1 : 0);
        return WhiteKey(char.ToUpperInvariant(letter)) + shift + 12 * octave;
    }

    /// <summary>The next step of the scale, down or up.</summary>
    public int Beside(int pitch, int direction)
    {
        do
            pitch += direction;
        while (!"CDEFGAB".Any(letter => (WhiteKey(letter) + ShiftOf(letter) - pitch) % 12 == 0));
        return pitch;
    }

    public static int WhiteKey(char letter) => "C D EF G A B".IndexOf(letter);

    int ShiftOf(char letter) => "FCGDAEB".IndexOf(letter) is var order && order < sharps ? 1 : order >= 7 + sharps ? -1 : 0;
}

/// <summary>A chord by its name, such as "F", "Bb9", or "C7/E" with the bass note after the stroke.</summary>
sealed partial class Chord
{
    static readonly Dictionary<string, int[]> kinds = new()
    {
        [""] = [0, 4, 7], ["m"] = [0, 3, 7], ["7"] = [0, 4, 7, 10], ["m7"] = [0, 3, 7, 10], ["s"] = [0, 5, 7], ["9"] = [0, 2, 7],
        ["o"] = [0, 3, 6, 9], ["h"] = [0, 3, 6, 10], ["+"] = [0, 4, 8],
    };

    readonly int bass;
    readonly int[] steps;

    public Chord(string name)
    {
        var match = Name().Match(name);
        if (!match.Success || !kinds.TryGetValue(match.Groups["kind"].Value, out var kind))
            throw new InvalidDataException($"The chord {name} is unknown.");
        int root = Step(match.Groups["root"].Value);
        steps = [.. kind.Select(step => step + root)];
        bass = match.Groups["bass"] is { Success: true } other ? Step(other.Value) : root;
    }

    /// <summary>The bass note, the lowest from a floor up.</summary>
    public int BassFrom(int floor) => floor + Wrap(bass - floor);

    /// <summary>Its notes from a floor up, three octaves of them.</summary>
    public int[] NotesFrom(int floor) => [.. Enumerable.Range(floor, 36).Where(pitch => steps.Any(step => Wrap(step - pitch) == 0))];

    static int Step(string name) => Key.WhiteKey(name[0]) + (name.EndsWith('#') ? 1 : name.EndsWith('b') ? -1 : 0);

    static int Wrap(int steps) => (steps % 12 + 12) % 12;

    [GeneratedRegex("^(?<root>[A-G][b#]?)(?<kind>[^/]*)(/(?<bass>[A-G][b#]?))?$")]
    private static partial Regex Name();
}
