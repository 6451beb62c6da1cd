using System.Text.RegularExpressions;

namespace Pavuro.Synth;

/// <summary>The key of a piece. Pitches are semitones above middle C.</summary>
/// <param name="sharps">Number of sharps. Negative for flats.</param>
sealed class Key(int sharps)
{
    /// <summary>
    /// Reads "C" to "B" from middle C, and "c" to "b" above them. "," and "'" shift by an octave. "^", "_" and "=" are sharp, flat and
    /// natural.
    /// </summary>
    public int PitchOf(string note)
    {
        char letter = note.First(char.IsLetter);
        int shift = note[0] switch { '^' => 1, '_' => -1, '=' => 0, _ => ShiftOf(char.ToUpperInvariant(letter)) };
        int octave = note.Count(sign => sign == '\'') - note.Count(sign => sign == ',') + (char.IsLower(letter) ? 1 : 0);
        return WhiteKey(char.ToUpperInvariant(letter)) + shift + 12 * octave;
    }

    /// <summary>The next note of the scale, down or up.</summary>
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

/// <summary>A chord by its name, such as "F", "Bb9", or "C7/E" with the bass note after the slash.</summary>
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

    /// <summary>The lowest bass note at or above a given pitch.</summary>
    public int BassFrom(int floor) => floor + Wrap(bass - floor);

    /// <summary>The notes of the chord in the three octaves above a given pitch.</summary>
    public int[] NotesFrom(int floor) => [.. Enumerable.Range(floor, 36).Where(pitch => steps.Any(step => Wrap(step - pitch) == 0))];

    static int Step(string name) => Key.WhiteKey(name[0]) + (name.EndsWith('#') ? 1 : name.EndsWith('b') ? -1 : 0);

    static int Wrap(int steps) => (steps % 12 + 12) % 12;

    [GeneratedRegex("^(?<root>[A-G][b#]?)(?<kind>[^/]*)(/(?<bass>[A-G][b#]?))?$")]
    private static partial Regex Name();
}
