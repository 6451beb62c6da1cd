/*
 * Reads pieces of music from an embedded text and turns them into lists of notes. ReadAll goes
 * line by line: a header starts a Score, and Add passes the lines after it on to that score. Order
 * matters: a part must be defined before a section names it, and a melody belongs to the section
 * above it. Part.Over turns chords and patterns into notes, while AddTune reads written melodies.
 * Notes stay in eighths, and TimeOf converts them to seconds.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Pavuro.Synth;

/// <summary>One note of a piece. Times are eighth notes from its start, and the pitch is in semitones above middle C.</summary>
readonly record struct Note(string Instrument, int Pitch, double Start, double Length, double Level);

/// <summary>A piece of music from Scores.txt, which explains the notation.</summary>
sealed partial class Score
{
    /// <summary>
    /// A beat is in seconds and spans two eighths. Swing is the share of it that the first eighth
    /// takes, so 0.5 is even.
    /// </summary>
    readonly double beat, swing;
    readonly int barLength;
    readonly Key key;
    /// <summary>
    /// Not sorted by time: each section adds its parts one after another, and melodies follow.
    /// </summary>
    readonly List<Note> notes = [];
    readonly List<Part> parts = [];

    /// <summary>
    /// Bars counts up to the end of the latest section, and sectionStart is where that section
    /// begins, in eighths.
    /// </summary>
    int bars, sectionStart;

    Score(string[] header)
    {
        (Repeats, Name) = (header[0] == "song", header[1]);
        // In order: beats a minute, eighths in a bar, sharps, swing in percent, reverb, loudness
        // and the rest, which may be left out and is then 0.
        double[] values = [.. header[2..].Select(Number)];
        (beat, barLength, key, swing) = (60 / values[0], (int)values[1], new((int)values[2]), values[3] / 100);
        (Room, Loudness, Rest) = (values[4], values[5], values.ElementAtOrDefault(6));
    }

    /// <summary>By name.</summary>
    public static IReadOnlyDictionary<string, Score> All { get; } = ReadAll();

    public string Name { get; }

    public bool Repeats { get; }

    /// <summary>Amount of reverb.</summary>
    public double Room { get; }

    /// <summary>Loudness of the part that isn't silent. For calls, that of the loudest moment.</summary>
    public double Loudness { get; }

    /// <summary>Seconds of silence at the end.</summary>
    public double Rest { get; }

    public IReadOnlyList<Note> Notes => notes;

    /// <summary>Without the silence at the end.</summary>
    public double Seconds => TimeOf(bars * barLength);

    static Dictionary<string, Score> ReadAll()
    {
        using var file = new StreamReader(typeof(Score).Assembly.GetManifestResourceStream("Scores.txt")!);
        var scores = new Dictionary<string, Score>();
        var texts = new Dictionary<string, string>();
        Score? score = null;
        while (file.ReadLine() is { } line)
        {
            if (line.StartsWith('#') || line.Length == 0)
                continue;
            // A definition can use earlier ones, because its text is filled in before it is
            // stored.
            if (line.Split(" = ") is [var name, var text])
            {
                texts[name] = Fill(text);
                continue;
            }
            // Splits at every single space, so a double space would yield an empty word and shift
            // the others.
            string[] words = Fill(line).Split(' ');
            if (words[0] is "song" or "call")
                scores.Add(words[1], score = new(words));
            else
                score!.Add(words);
        }
        return scores;

        // Replaces "$" and the one character after it. A name that isn't defined yet throws.
        string Fill(string text) => Use().Replace(text, use => texts[use.Groups[1].Value]);
    }

    /// <summary>
    /// Converts eighth notes to seconds from the start. With swing, the first half of each beat is longer than the second.
    /// </summary>
    public double TimeOf(double eighths)
    {
        // With a beat of 0.5 seconds and a swing of 0.6, eighth 3 is whole 1 and part 0.5, which
        // gives 0.5 * 1.6 = 0.8 seconds instead of 0.75.
        double whole = Math.Floor(eighths / 2), part = eighths / 2 - whole;
        return beat * (whole + (part < 0.5 ? part * 2 * swing : swing + (part - 0.5) * 2 * (1 - swing)));
    }

    /// <summary>The accent of a note: 1 at the start of a bar and for long notes, less on other beats, and least between beats.</summary>
    public double AccentOf(Note note) => note.Start % barLength == 0 || note.Length >= 3 ? 1 : note.Start % 2 == 0 ? 0.88 : 0.76;

    static double Number(string text) => double.Parse(text, CultureInfo.InvariantCulture);

    void Add(string[] words)
    {
        switch (words[0])
        {
            case "part":
                // The fifth word is the lowest pitch for the part, with "." for 0. The patterns
                // after it are separated by "|".
                parts.Add(new(words[1], words[2], Number(words[3]) / 100, key, words[4] == "." ? 0 : key.PitchOf(words[4]),
                    words[5].Split('|')));
                break;
            case "|":
                // Chords stand before the ":" and names of parts after it. "| C F.G : x y" has two
                // bars, the second split between F and G, played by parts x and y.
                int end = Array.IndexOf(words, ":");
                AddSection([.. words[1..end].Select(bar => bar.Split('.').Select(name => new Chord(name)).ToArray())], words[(end + 1)..]);
                break;
            default:
                // Any other first word is an instrument. The remaining words are joined, so spaces
                // in a melody are only layout.
                AddTune(words[0], Number(words[1]) / 100, string.Concat(words[2..]));
                break;
        }
    }

    void AddSection(Chord[][] chords, string[] playing)
    {
        // Set before the bars are added, so that melodies that follow start here, together with
        // the parts.
        sectionStart = bars * barLength;
        // Single throws if the name is missing or defined twice in this piece.
        foreach (string name in playing)
            notes.AddRange(parts.Single(part => part.Name == name).Over(chords,
                barLength).Select(note => note with { Start = note.Start + sectionStart }));
        bars += chords.Length;
    }

    void AddTune(string instrument, double level, string text)
    {
        double now = sectionStart;
        foreach (Match match in Tone().Matches(text))
        {
            // In eighths: "c" is 1, "c3" is 3, "c/" is 0.5 and "c3/" is 1.5.
            double length = match.Groups["length"] is { Length: > 0 } number ? Number(number.Value) : 1;
            if (match.Groups["half"].Length > 0)
                length /= 2;
            // Pitches in brackets share one start. A "z" has no match here, so only time passes: a
            // rest.
            foreach (Match pitch in Pitch().Matches(match.Groups["pitches"].Value))
                notes.Add(new(instrument, key.PitchOf(pitch.Value), now, length, level));
            now += length;
        }
        // The melody has to fill its section exactly. Comparing doubles is exact here, as lengths
        // are whole numbers or halves.
        if (now != bars * barLength)
            throw new InvalidDataException($"A melody in {Name} has {(now - sectionStart) / barLength} bars: {text}");
    }

    [GeneratedRegex(@"\$(.)")]
    private static partial Regex Use();

    /// <summary>
    /// Characters that don't match, such as bar lines, are skipped. The signs around a letter must
    /// stay the same as in Pitch, which reads the pitches again.
    /// </summary>
    [GeneratedRegex(@"(?<pitches>\[.*?\]|[\^_=]?[A-Ga-gz][,']*)(?<length>\d*)(?<half>/?)")]
    private static partial Regex Tone();

    [GeneratedRegex("[\\^_=]?[A-Ga-g][,']*")]
    private static partial Regex Pitch();

    /// <summary>The part of one instrument, which adapts to any chords.</summary>
    sealed class Part(string name, string instrument, double level, Key key, int floor, string[] patterns)
    {
        /// <summary>
        /// Kept from chord to chord and across sections, so that each strum can stay near the one
        /// before.
        /// </summary>
        int[] lastStrum = [];

        public string Name => name;

        public IEnumerable<Note> Over(Chord[][] bars, double barLength)
        {
            for (int bar = 0; bar < bars.Length; bar++)
            {
                // Patterns take turns by bar, beginning with the first one in each section.
                string pattern = patterns[bar % patterns.Length];
                double width = barLength / pattern.Length;
                for (int i = 0; i < pattern.Length; i++)
                {
                    // Index of the chord that sounds at this sign: with two chords and eight
                    // signs, 0 for the first four and 1 for the rest.
                    int half = bars[bar].Length * i / pattern.Length;
                    bool changes = half > 0 && bars[bar].Length * (i - 1) / pattern.Length < half;
                    char sign = pattern[i];
                    // Notes that are held across a chord change are struck again.
                    if (sign == '-' && changes)
                        sign = pattern[..i].TrimEnd('-')[^1];
                    // A "-" that is left here adds no note of its own, since the note before it
                    // has already counted it.
                    if (sign is '-' or '.')
                        continue;
                    // Held signs lengthen the note, but only up to a chord change. In "x-----x-"
                    // with two chords and eight eighths, the notes last 4, 2 and 2.
                    int end = i + 1;
                    while (end < pattern.Length && pattern[end] == '-' && bars[bar].Length * end / pattern.Length == half)
                        end++;
                    // For drums the sign itself names the instrument, and "-" doesn't lengthen the
                    // hit.
                    if (instrument == "drums")
                        yield return new(sign.ToString(), 0, bar * barLength + i * width, width, level);
                    else
                        foreach (int pitch in PitchesOf(sign, bars[bar][half], bars[(bar + 1) % bars.Length][0]))
                            yield return new(instrument, pitch, bar * barLength + i * width, (end - i) * width, level);
                }
            }
        }

        int[] PitchesOf(char sign, Chord chord, Chord next)
        {
            int bass = chord.BassFrom(floor), goal = next.BassFrom(floor);
            // Digits count chord notes from the floor, letters from just above the bass. "<" leads
            // to the next bass by a scale step from the side of the current one: from C to F in C
            // major it plays E. If the bass stays, it plays "b" instead.
            return sign switch
            {
                '0' => [bass],
                'x' => lastStrum = Strum(chord),
                '<' when goal != bass => [key.Beside(goal, goal > bass ? -1 : 1)],
                '<' => PitchesOf('b', chord, next),
                >= '1' and <= '9' => [chord.NotesFrom(floor)[sign - '1']],
                _ => [chord.NotesFrom(bass + 1)[sign - 'a']],
            };
        }

        /// <summary>Three adjacent notes of the chord, close to the previous ones. Avoids parallel fifths if possible.</summary>
        int[] Strum(Chord chord)
        {
            const int Fifth = 7, Cost = 9;
            // The six lowest chord notes give four groups of three neighbours.
            int[] low = chord.NotesFrom(floor)[..6];
            return Enumerable.Range(0, 4).Select(first => low[first..(first + 3)]).MinBy(notes =>
            {
                // Without a previous strum this is 0 for each group, and MinBy takes the first,
                // which is the lowest.
                int way = notes.Zip(lastStrum, (a, b) => Math.Abs(a - b)).Sum();
                // The cost can be outweighed. From 0, 4, 7 to a D chord over floor 0, the parallel
                // 2, 6, 9 costs 6 + 9 = 15 and still beats 6, 9, 14 with 18.
                bool follow = way > 0 && lastStrum.Length > 0 && notes[2] - notes[0] == Fifth && lastStrum[2] - lastStrum[0] == Fifth;
                return way + (follow ? Cost : 0);
            })!;
        }
    }
}
