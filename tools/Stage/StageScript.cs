using System.Collections;
using System.Globalization;
using Pavuro.Engine;

namespace Pavuro.Stage;

/// <summary>
/// Plays a script instead of a person: one step per line, run between frames. Ends the program after the last step, or after the first one
/// that fails.
/// </summary>
sealed class StageScript
{
    /// <summary>Seconds without a frame after which the game counts as frozen.</summary>
    const double MaxFrameTime = 60;

    readonly string file, pictures;
    readonly List<string> tolerated = [];
    readonly List<string> errors = [];
    readonly IEnumerator steps;
    readonly DateTime started;
    double lastFrame = Time.Real;
    int attempts, line;
    bool isGivenUp, hasLeft;
    string? failure;
    (string Name, double Seconds, double Next, int Count) diary;

    /// <param name="pictures">Output folder for images.</param>
    /// <param name="started">When the current run started.</param>
    internal StageScript(string file, string pictures, DateTime started)
    {
        (this.file, this.pictures, this.started) = (file, pictures, started);
        steps = Play(File.ReadAllLines(file));
        StageSteps.SetPace(1);
        Log.Received += Collect;
        StageSteps.Values["errors"] = CountErrors;
        new Thread(Watch) { IsBackground = true, Name = "Stage watch" }.Start();
    }

    internal bool HasEnded { get; private set; }

    /// <summary>The reason for the failure, or null. If the game ends by itself before the last step, that is a failure, too.</summary>
    internal string? Failure => HasEnded ? failure : $"{file}:{line}: the game ended before the script.";

    /// <summary>Skips the remaining steps.</summary>
    internal void Leave() => hasLeft = true;

    internal void Tolerate(string text) => tolerated.Add(text);

    /// <param name="picture">Null for the current frame.</param>
    internal void SavePicture(string name, Texture? picture = null)
    {
        Directory.CreateDirectory(pictures);
        string path = Path.Combine(pictures, name + ".png");
        File.WriteAllBytes(path, (picture.OrNull() ?? Screen.Capture()).EncodePng());
        Console.WriteLine(path);
    }

    /// <summary>Records until the next recording starts, or until the end.</summary>
    internal void RecordSound(string name)
    {
        Directory.CreateDirectory(pictures);
        Audio.Record(Path.Combine(pictures, name + ".wav"));
    }

    /// <summary>Saves an image every given number of seconds from now on, in parallel with the following steps.</summary>
    internal void KeepDiary(string name, double seconds) => diary = (name, seconds, Time.Real + seconds, 0);

    /// <summary>Whether a script of the current run has saved the image.</summary>
    internal bool IsSaved(string name) => File.GetLastWriteTimeUtc(Path.Combine(pictures, name + ".png")) > started;

    /// <summary>Called after each frame is rendered, before it is shown.</summary>
    internal void Step()
    {
        Volatile.Write(ref lastFrame, Time.Real);
        GraphicsDevice.Current?.ReportErrors();
        try
        {
            if (diary.Seconds > 0 && Time.Real >= diary.Next)
            {
                (diary.Next, diary.Count) = (diary.Next + diary.Seconds, diary.Count + 1);
                SavePicture($"{diary.Name}-{diary.Count:00}");
            }
            if (steps.MoveNext())
                return;
        }
        catch (Exception exception)
        {
            failure = exception is StageException ? exception.Message : exception.ToString();
        }
        lock (errors)
            failure ??= errors.Count > 0 ? $"{errors.Count} errors in the log, the first: {errors[0]}" : null;
        HasEnded = true;
        Log.Received -= Collect;
        Loop.Quit();
    }

    /// <summary>Runs a step. It can return other steps, which run first.</summary>
    internal static IEnumerator Run(IEnumerator step)
    {
        while (step.MoveNext())
            if (step.Current is not IEnumerator part)
                yield return null;
            else
                for (var run = Run(part); run.MoveNext();)
                    yield return null;
    }

    IEnumerator Play(string[] lines)
    {
        foreach (int i in Order(lines, 0, lines.Length))
        {
            line = i + 1;
            var words = ScriptTokenizer.Split(lines[i]);
            var start = StageSteps.Find(words[0]) ?? throw new StageException($"{file}:{i + 1}: there is no step \"{words[0]}\".");
            IEnumerator? step = null;
            while (true)
            {
                try
                {
                    step ??= Run(start(this, words));
                    if (!step.MoveNext())
                        break;
                }
                catch (Exception exception) when (attempts > 0)
                {
                    Console.Error.WriteLine($"{file}:{i + 1}: {lines[i].Trim()}: "
                        + (exception is StageException ? exception.Message : exception));
                    isGivenUp = true;
                    break;
                }
                catch (Exception exception) when (exception is StageException or FormatException or ArgumentException)
                {
                    throw new StageException($"{file}:{i + 1}: {lines[i].Trim()}: {exception.Message}");
                }
                yield return null;
            }
            if (hasLeft)
                yield break;
        }
    }

    /// <summary>
    /// Returns the line numbers in the order in which they are played. Lines that are indented below a "repeat" are repeated, and those
    /// below an "attempt" are skipped after the first failure.
    /// </summary>
    IEnumerable<int> Order(string[] lines, int from, int end)
    {
        for (int i = from; i < end; i++)
        {
            var words = ScriptTokenizer.Split(lines[i]);
            if (words is not ["repeat" or "attempt", ..])
            {
                if (words.Count > 0)
                    yield return i;
                continue;
            }
            int times = 1;
            if (words[0] == "repeat" && (words.Count != 2 || !int.TryParse(words[1], out times)))
                throw new StageException($"{file}:{i + 1}: missing number of repetitions, as in \"repeat 3\".");
            int next = i + 1;
            while (next < end && (ScriptTokenizer.Split(lines[next]).Count == 0 || Indent(lines[next]) > Indent(lines[i])))
                next++;
            var block = Enumerable.Repeat(0, times).SelectMany(_ => Order(lines, i + 1, next));
            foreach (int line in words[0] == "attempt" ? Attempt(lines, block) : block)
                yield return line;
            i = next - 1;
        }

        static int Indent(string line) => line.Length - line.TrimStart().Length;
    }

    /// <summary>After a failure, only the images are saved, each once, because other scripts may be waiting for them.</summary>
    IEnumerable<int> Attempt(string[] lines, IEnumerable<int> block)
    {
        int depth = ++attempts;
        HashSet<int>? saving = null;
        foreach (int line in block)
        {
            if (saving is not null && !(ScriptTokenizer.Split(lines[line]) is ["shot" or "film" or "diary", ..] && saving.Add(line)))
                continue;
            yield return line;
            // Otherwise, the failure belongs to a nested attempt.
            if (!isGivenUp || attempts != depth)
                continue;
            isGivenUp = false;
            saving ??= [];
        }
        attempts = depth - 1;
    }

    void Collect(LogType type, string message, string stack)
    {
        if (type is LogType.Log or LogType.Warning || tolerated.Exists(message.Contains))
            return;
        lock (errors)
            errors.Add(message);
    }

    string CountErrors()
    {
        lock (errors)
            return errors.Count.ToString(CultureInfo.InvariantCulture);
    }

    void Watch()
    {
        while (!HasEnded)
        {
            Thread.Sleep(1000);
            if (HasEnded || Time.Real - Volatile.Read(ref lastFrame) < MaxFrameTime)
                continue;
            Console.Error.WriteLine($"{file}: the game is frozen: no frame for {MaxFrameTime} seconds.");
            Environment.Exit(3);
        }
    }
}
