using System.Collections;
using System.Globalization;
using System.Numerics;
using Pavuro.Client.Flow;
using Pavuro.Client.UI;
using Pavuro.Engine;

namespace Pavuro.Stage;

/// <summary>
/// What scripts can say. A step yields once for each frame it lets pass. Areas of the game add their own words, conditions
/// for "until", and values for "print".
/// </summary>
static class StageSteps
{
    /// <summary>Seconds that "until" waits for something to come true.</summary>
    internal const double Patience = 60;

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

    /// <summary>For "until": true when it has come.</summary>
    internal static Dictionary<string, Func<bool>> Conditions { get; } = [];

    /// <summary>For "print". What can't be told in this moment is null, and asked for again in the next frame.</summary>
    internal static Dictionary<string, Func<string?>> Values { get; } = new()
    {
        ["fps"] = () => (1 / Math.Max(1e-4, Time.SmoothDelta)).ToString("0", CultureInfo.InvariantCulture),
        ["cpu"] = ProcessorTime,
        ["objects"] = () => Scenes.Loaded.Sum(scene => scene.Roots.Sum(Count)).ToString(CultureInfo.InvariantCulture),
    };

    static (TimeSpan Time, long Frame) measuredUntil;

    internal static IHands Hands { get; set; } = new InnerHands();

    internal static void Register(string word, Func<StageScript, List<string>, IEnumerator> step) => steps[word] = step;

    internal static Func<StageScript, List<string>, IEnumerator>? Find(string word) => steps.GetValueOrDefault(word);

    /// <summary>What all cores together worked for a frame since this was last asked, drawing in software included.</summary>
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

    /// <summary>So long a player looks for something. The server, which may have to show it to him first, knows no haste.</summary>
    internal static IEnumerator Search() => Wait(5 * Time.Scale);

    /// <summary>
    /// No frame is longer than those who walk can make up for: where frames take long, the same script takes longer and leads to the same
    /// places, on foot or flying.
    /// </summary>
    internal static void SetPace(float pace) => (Time.Scale, Window.LongestFrame) = (pace, Loop.LongestCatchUp / pace);

    static IEnumerator UntilItComes(List<string> words)
    {
        double start = Time.Real;
        if (words.Word(1) == "text")
        {
            string text = words.Word(2);
            while (FindText(text) is null)
            {
                if (Time.Real - start > Patience)
                    throw new StageException($"it didn't appear within {Patience} seconds.");
                yield return null;
            }
            // A new screen gets its layout in its first frame.
            yield return null;
            yield break;
        }
        string name = string.Join(' ', words.Skip(1));
        var condition = Conditions.GetValueOrDefault(name) ?? throw new StageException($"nothing is known about \"{name}\".");
        while (!condition())
        {
            if (Time.Real - start > Patience)
                throw new StageException($"it didn't come within {Patience} seconds.");
            yield return null;
        }
    }

    // press Down 3: one after the other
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

    // down W+D | up MouseLeft: for what happens while something is held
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

    /// <summary>How far the present camera turns for a pixel of the mouse. In scenes that one flies through, a fifth of a degree.</summary>
    internal static Func<float> DegreesPerPixel { get; set; } = () => 0.2f;

    static IEnumerator Look(StageScript script, List<string> words) => Look(words.Number(1), words.Number(2));

    internal static IEnumerator Look(float right, float down)
    {
        const int Frames = 10;
        // A positive pitch looks down, and down is where the mouse goes for it.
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
        // Without a place where the pointer is. Who reads waits a little for what he is looking for.
        var place = words.Count == at ? Input.PointerPosition : words.Count > at + 1 ? words.Place(at) : default(Vector2?);
        for (var search = Search(); place is null && (place = FindText(words[at]) ?? FindToolTip(words[at])) is null;)
            yield return search.MoveNext() ? null : throw new StageException("nothing says that.");
        var button = right ? Key.MouseRight : Key.MouseLeft;
        Hands.Point(place.Value);
        yield return null;
        Hands.Press(button, true);
        if (words[0] != "tap")
            yield return null;
        Hands.Press(button, false);
        yield return null;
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
        var value = Values.GetValueOrDefault(words.Word(1)) ?? throw new StageException($"nothing is known about \"{words[1]}\".");
        string? text;
        while ((text = value()) is null)
            yield return null;
        Console.WriteLine($"{words[1]} {text}");
    }

    static IEnumerator Shot(StageScript script, List<string> words)
    {
        using var _ = new Eyes();
        while (Window.IsHidden)
            yield return null;
        script.SavePicture(words.Word(1));
    }

    // film leap 8 0.1: leap-1.png to leap-8.png, at least so many seconds apart.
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

    // diary ann 60: from now on a picture a minute, ann-01.png and so on, whatever else is done.
    static IEnumerator KeepDiary(StageScript script, List<string> words)
    {
        script.KeepDiary(words.Word(1), words.Number(2));
        yield break;
    }

    // record fight: what is heard from now on, until the next or the end, in fight.wav.
    static IEnumerator Record(StageScript script, List<string> words)
    {
        script.RecordSound(words.Word(1));
        yield break;
    }

    // await built: until another script has saved that picture.
    static IEnumerator Await(StageScript script, List<string> words)
    {
        while (!script.IsSaved(words.Word(1)))
            yield return null;
    }

    // An error that this script provokes on purpose.
    static IEnumerator Tolerate(StageScript script, List<string> words)
    {
        script.Tolerate(words.Word(1));
        yield break;
    }

    // haste 3: three times as fast from now on, seconds of the steps too. Others and the server keep their pace.
    static IEnumerator Haste(StageScript script, List<string> words)
    {
        SetPace(words.Number(1));
        yield break;
    }

    static IEnumerator Leave(StageScript script, List<string> words)
    {
        Loop.Quit();
        yield break;
    }

    static Key KeyOf(string name) =>
        Enum.TryParse<Key>(name.Length == 1 && char.IsDigit(name[0]) ? "Digit" + name : name, true, out var key) && Enum.IsDefined(key)
        ? key
        : throw new StageException($"there is no key \"{name}\".");

    /// <summary>The middle of the text, if it can be read on the screen: the whole text first, else one that contains it.</summary>
    static Vector2? FindText(string text)
    {
        // Who is joining sees and reaches only what lies in front of the curtain.
        int? curtain = Camera.AreCovered ? Scenes.FindFirst<JoiningScreen>()?.FindAbove<Canvas>()?.Order : null;
        var shown = Scenes.Loaded.SelectMany(scene => scene.Roots).SelectMany(root => root.GetAllBelow<Text>())
            .Where(found => found.IsActiveAndEnabled && !(found.FindAbove<Canvas>()?.Order < curtain)
                && found.FindAbove<LobbyFlowMenu>() is not { IsReady: false }).Reverse().ToList();
        var match = shown.Find(found => Line(found) == text).OrNone()
            ?? shown.Find(found => Line(found).Contains(text, StringComparison.OrdinalIgnoreCase));
        return MiddleOf(match);

        static string Line(Text found) => found.Value.Replace('\n', ' ');
    }

    /// <summary>Of what shows no more than a picture, and explains itself.</summary>
    /// <param name="text">In English.</param>
    static Vector2? FindToolTip(string text) =>
        MiddleOf(Scenes.Loaded.SelectMany(scene => scene.Roots).SelectMany(root => root.GetAllBelow<ToolTip>())
            .FirstOrDefault(tip => tip.IsActiveAndEnabled && tip.Text == text));

    static Vector2? MiddleOf(Component? shown) => shown.OrNone()?.Rect is { } rect ? rect.ToScreen((rect.Min + rect.Max) / 2) : null;

    /// <summary>As long as somebody looks, there are pictures in time, however few are enough otherwise.</summary>
    sealed class Eyes : IDisposable
    {
        readonly double rate = Window.PictureRate;

        internal Eyes() => Window.PictureRate = Math.Max(rate, 60);

        public void Dispose() => Window.PictureRate = rate;
    }
}
