using System.Collections;
using System.Globalization;
using System.Numerics;
using Pavuro.Client.Flow;
using Pavuro.Client.UI;
using Pavuro.Engine;

namespace Pavuro.Stage;

/// <summary>
/// The steps that scripts can use. Each step yields once per frame that it waits. Modules of the game add their own steps, conditions for
/// "until", and values for "print".
/// </summary>
static class StageSteps
{
    /// <summary>Timeout of "until", in seconds.</summary>
    internal const double Timeout = 60;

    static readonly Dictionary<string, Func<StageScript, List<string>, IEnumerator>> steps = new()
    {
        ["scene"] = OpenScene,
        ["until"] = Until,
        ["press"] = Press,
        ["hold"] = Hold,
        ["down"] = (script, words) => Feed(words, true),
        ["up"] = (script, words) => Feed(words, false),
        ["point"] = Point,
        ["look"] = Look,
        ["click"] = Click,
        ["tap"] = Click,
        ["drag"] = Drag,
        ["wheel"] = Wheel,
        ["type"] = Type,
        ["print"] = Print,
        ["shot"] = Shot,
        ["film"] = Film,
        ["diary"] = KeepDiary,
        ["record"] = Record,
        ["await"] = Await,
        ["tolerate"] = Tolerate,
        ["haste"] = Haste,
        ["leave"] = Leave,
    };

    /// <summary>The conditions for "until".</summary>
    internal static Dictionary<string, Func<bool>> Conditions { get; } = [];

    /// <summary>The values for "print". If a value is null, it's queried again in the next frame.</summary>
    internal static Dictionary<string, Func<string?>> Values { get; } = new()
    {
        ["fps"] = () => (1 / Math.Max(1e-4, Time.SmoothDelta)).ToString("0", CultureInfo.InvariantCulture),
        ["cpu"] = ProcessorTime,
        ["objects"] = () => Scenes.Loaded.Sum(scene => scene.Roots.Sum(Count)).ToString(CultureInfo.InvariantCulture),
    };

    static (TimeSpan Time, long Frame) measuredUntil;
    static (Vector2 Place, double Time) clicked;

    internal static IInputDriver Hands { get; set; } = new InjectedInput();

    internal static void Register(string word, Func<StageScript, List<string>, IEnumerator> step) => steps[word] = step;

    internal static Func<StageScript, List<string>, IEnumerator>? Find(string word) => steps.GetValueOrDefault(word);

    /// <summary>CPU time of all cores per frame since the last query, including software rendering.</summary>
    static string ProcessorTime()
    {
        var (time, frame) = (Environment.CpuUsage.TotalTime, Time.Frame);
        double milliseconds = (time - measuredUntil.Time).TotalMilliseconds / Math.Max(1, frame - measuredUntil.Frame);
        measuredUntil = (time, frame);
        return milliseconds.ToString("0.0 ms", CultureInfo.InvariantCulture);
    }

    static int Count(SceneObject place) => 1 + place.Children.Sum(Count);

    static IEnumerator OpenScene(StageScript script, List<string> words)
    {
        var load = Scenes.Load(words.Word(1));
        while (!load.IsDone)
            yield return null;
        // The first frames compile shaders and start components.
        for (int i = 0; i < 3; i++)
            yield return null;
    }

    // until 5 s | until text "Press play" | until playing
    static IEnumerator Until(StageScript script, List<string> words)
    {
        if (words.Count > 2 && words[2] == "s")
            return Wait(words.Number(1));
        return UntilItComes(words);
    }

    internal static IEnumerator Wait(float seconds)
    {
        for (; seconds > 0; seconds -= Time.Delta)
            yield return null;
    }

    /// <summary>
    /// How long a step searches for an element. Uses real time, because the server, which may have to send it first, isn't faster with
    /// "haste".
    /// </summary>
    internal static IEnumerator Search() => Wait(5 * Time.Scale);

    /// <summary>
    /// Limits the length of frames to what movement can catch up with. With slow frames, scripts take longer, but lead to the same
    /// positions, walking or flying.
    /// </summary>
    internal static void SetPace(float pace) => (Time.Scale, Window.MaxFrameTime) = (pace, Loop.MaxCatchUp / pace);

    static IEnumerator UntilItComes(List<string> words)
    {
        double start = Time.Real;
        if (words.Word(1) == "text")
        {
            string text = words.Word(2);
            while (FindText(text) is null)
            {
                if (Time.Real - start > Timeout)
                    throw new StageException($"it didn't appear within {Timeout} seconds.");
                yield return null;
            }
            // A new screen gets its layout in its first frame.
            yield return null;
            yield break;
        }
        string name = string.Join(' ', words.Skip(1));
        yield return WaitFor(Conditions.GetValueOrDefault(name) ?? throw new StageException($"unknown condition \"{name}\"."));
    }

    /// <summary>Waits for a condition, and fails if it isn't met in time.</summary>
    internal static IEnumerator WaitFor(Func<bool> condition, string? problem = null)
    {
        for (double start = Time.Real; !condition();)
            yield return Time.Real - start <= Timeout
                ? null
                : throw new StageException(problem ?? $"the condition wasn't met within {Timeout} seconds.");
    }

    // press Down 3: three times in a row
    static IEnumerator Press(StageScript script, List<string> words)
    {
        for (float left = words.Count > 2 ? words.Number(2) : 1; left > 0; left--)
            yield return Press(KeyOf(words.Word(1)));
    }

    internal static IEnumerator Press(Key key)
    {
        Hands.Press(key, true);
        yield return null;
        Hands.Press(key, false);
        yield return null;
    }

    static IEnumerator Hold(StageScript script, List<string> words)
    {
        Key[] keys = [.. words.Word(1).Split('+').Select(KeyOf)];
        float seconds = words.Number(2);
        foreach (var key in keys)
            Hands.Press(key, true);
        yield return Wait(seconds);
        foreach (var key in keys)
            Hands.Press(key, false);
        yield return null;
    }

    // down W+D | up MouseLeft: for actions while something is held
    static IEnumerator Feed(List<string> words, bool down)
    {
        foreach (string name in words.Word(1).Split('+'))
            Hands.Press(KeyOf(name), down);
        yield return null;
    }

    static IEnumerator Point(StageScript script, List<string> words)
    {
        Hands.Point(words.Place(1));
        yield return null;
    }

    /// <summary>Degrees by which the current camera rotates per pixel of mouse movement. Cameras of test scenes use 0.2.</summary>
    internal static Func<float> DegreesPerPixel { get; set; } = () => 0.2f;

    static IEnumerator Look(StageScript script, List<string> words) => Look(words.Number(1), words.Number(2));

    internal static IEnumerator Look(float right, float down)
    {
        const int Frames = 10;
        // A positive pitch looks down, which needs a downward mouse movement.
        var pixels = new Vector2(right, -down) / DegreesPerPixel() / Frames;
        for (int i = 0; i < Frames; i++)
        {
            Hands.Move(pixels);
            yield return null;
        }
    }

    // click 640 360 | click right 640 360 | click "Play" | tap "Play": pressed and released within a frame
    static IEnumerator Click(StageScript script, List<string> words)
    {
        bool right = words.Count > 1 && words[1] == "right";
        int at = right ? 2 : 1;
        // Without a position, clicks at the pointer. Searches for a text for a while, as a player would.
        var place = words.Count == at ? Input.PointerPosition : words.Count > at + 1 ? words.Place(at) : default(Vector2?);
        for (var search = Search(); place is null && (place = FindText(words[at]) ?? FindToolTip(words[at])) is null;)
            yield return search.MoveNext() ? null : throw new StageException("there is no such text.");
        // Otherwise the game ignores it as the second half of a double click, unless it's on the same element.
        while (words.Count > at && Vector2.Distance(place.Value, clicked.Place) < 10 && Time.Real - clicked.Time < 0.4)
            yield return null;
        var button = right ? Key.MouseRight : Key.MouseLeft;
        Hands.Point(place.Value);
        yield return null;
        Hands.Press(button, true);
        if (words[0] != "tap")
            yield return null;
        Hands.Press(button, false);
        yield return null;
        clicked = (place.Value, Time.Real);
    }

    static IEnumerator Drag(StageScript script, List<string> words)
    {
        const int Frames = 12;
        Vector2 from = words.Place(1), to = words.Place(3);
        Hands.Point(from);
        yield return null;
        Hands.Press(Key.MouseLeft, true);
        for (int i = 0; i <= Frames; i++)
        {
            Hands.Point(Vector2.Lerp(from, to, (float)i / Frames));
            yield return null;
        }
        Hands.Press(Key.MouseLeft, false);
        yield return null;
    }

    static IEnumerator Wheel(StageScript script, List<string> words)
    {
        Hands.Turn(words.Number(1));
        yield return null;
    }

    static IEnumerator Type(StageScript script, List<string> words)
    {
        Hands.Write(string.Join(' ', words.Skip(1)));
        yield return null;
    }

    static IEnumerator Print(StageScript script, List<string> words)
    {
        var value = Values.GetValueOrDefault(words.Word(1)) ?? throw new StageException($"unknown value \"{words[1]}\".");
        string? text = null;
        yield return WaitFor(() => (text = value()) is not null, "there is no value.");
        Console.WriteLine($"{words[1]} {text}");
    }

    static IEnumerator Shot(StageScript script, List<string> words)
    {
        using var _ = new Eyes();
        while (Window.IsHidden)
            yield return null;
        script.SavePicture(words.Word(1));
    }

    // film leap 8 0.1: leap-1.png to leap-8.png, at least this many seconds apart.
    static IEnumerator Film(StageScript script, List<string> words)
    {
        using var _ = new Eyes();
        var (pictures, count, seconds) = (new List<Texture>(), words.Number(2), words.Number(3));
        for (double next = 0; pictures.Count < count;)
        {
            if (Time.Real >= next && !Window.IsHidden)
            {
                pictures.Add(Engine.Screen.Capture());
                next = Time.Real + seconds;
            }
            yield return null;
        }
        for (int i = 0; i < pictures.Count; i++)
            script.SavePicture($"{words.Word(1)}-{i + 1}", pictures[i]);
    }

    // diary ann 60: saves an image every minute from now on (ann-01.png …), in parallel with the following steps.
    static IEnumerator KeepDiary(StageScript script, List<string> words)
    {
        script.KeepDiary(words.Word(1), words.Number(2));
        yield break;
    }

    // record fight: records the sound to fight.wav from now on, until the next recording or the end.
    static IEnumerator Record(StageScript script, List<string> words)
    {
        script.RecordSound(words.Word(1));
        yield break;
    }

    // await built: waits until another script has saved that image.
    static IEnumerator Await(StageScript script, List<string> words)
    {
        while (!script.IsSaved(words.Word(1)))
            yield return null;
    }

    // Ignores an error that the script provokes on purpose.
    static IEnumerator Tolerate(StageScript script, List<string> words)
    {
        script.Tolerate(words.Word(1));
        yield break;
    }

    // haste 3: three times as fast from now on, including the seconds of steps. Other clients and the server keep their speed.
    static IEnumerator Haste(StageScript script, List<string> words)
    {
        SetPace(words.Number(1));
        yield break;
    }

    static IEnumerator Leave(StageScript script, List<string> words)
    {
        script.Leave();
        yield break;
    }

    static Key KeyOf(string name) =>
        Enum.TryParse<Key>(name.Length == 1 && char.IsDigit(name[0]) ? "Digit" + name : name, true, out var key) && Enum.IsDefined(key)
        ? key
        : throw new StageException($"there is no key \"{name}\".");

    /// <summary>Returns the center of a visible text. Prefers a complete match to a partial one.</summary>
    static Vector2? FindText(string text)
    {
        // While joining, only elements in front of the loading screen are visible and clickable.
        int? curtain = Camera.IsScreenCovered ? Scenes.FindFirst<JoiningScreen>()?.FindAbove<Canvas>()?.Order : null;
        var shown = Scenes.Loaded.SelectMany(scene => scene.Roots).SelectMany(root => root.GetAllBelow<Text>())
            .Where(found => found.IsActiveAndEnabled && !(found.FindAbove<Canvas>()?.Order <= curtain)
                && found.FindAbove<LobbyFlowMenu>() is not { IsReady: false }).Reverse().ToList();
        var match = shown.Find(found => Line(found) == text).OrNull()
            ?? shown.Find(found => Line(found).Contains(text, StringComparison.OrdinalIgnoreCase));
        return MiddleOf(match);

        static string Line(Text found) => found.Value.Replace('\n', ' ');
    }

    /// <summary>Finds an icon by its tooltip.</summary>
    /// <param name="text">In English.</param>
    static Vector2? FindToolTip(string text) =>
        MiddleOf(Scenes.Loaded.SelectMany(scene => scene.Roots).SelectMany(root => root.GetAllBelow<ToolTip>())
            .FirstOrDefault(tip => tip.IsActiveAndEnabled && tip.Text == text));

    static Vector2? MiddleOf(Component? shown) => shown.OrNull()?.Rect is { } rect ? rect.ToScreen((rect.Min + rect.Max) / 2) : null;

    /// <summary>Raises the frame rate while a step needs images at exact times.</summary>
    sealed class Eyes : IDisposable
    {
        readonly double rate = Window.FrameRateLimit;

        internal Eyes() => Window.FrameRateLimit = Math.Max(rate, 60);

        public void Dispose() => Window.FrameRateLimit = rate;
    }
}
