using System.Collections;
using System.Globalization;
using Pavuro.Engine;

namespace Pavuro.Stage;

/// <summary>
/// Plays a written script in place of a person: one step a line, run between frames. Ends the program after the last one,
/// or after the first that fails.
/// </summary>
sealed class StageScript
{
    /// <summary>Seconds without a single frame after which the game counts as hung.</summary>
    const double LongestFrame = 60;

    readonly string file, pictures;
    readonly List<string> tolerated = [];
    readonly List<string> errors = [];
    readonly IEnumerator steps;
    readonly DateTime started;
    double lastFrame = Time.Real;
    int attempts;
    bool isGivenUp;
    (string Name, double Seconds, double Next, int Count) diary;

    /// <param name="pictures">The folder for them.</param>
    /// <param name="started">When those began who play now.</param>
    internal StageScript(string file, string pictures, DateTime started)
    {
        (this.file, this.pictures, this.started) = (file, pictures, started);
        steps = Play(File.ReadAllLines(file));
        StageSteps.SetPace(1);
        Log.Received += Collect;
        StageSteps.Values["errors"] = CountErrors;
        new Thread(Watch) { IsBackground = true, Name = "Stage watch" }.Start();
    }

    /// <summary>Nothing is left to do.</summary>
    internal bool HasEnded { get; private set; }

    /// <summary>What went wrong, if anything did.</summary>
    internal string? Failure { get; private set; }

    internal void Tolerate(string text) => tolerated.Add(text);

    /// <param name="picture">None for what is to be seen now.</param>
    internal void SavePicture(string name, Texture? picture = null)
    {
        Directory.CreateDirectory(pictures);
        string path = Path.Combine(pictures, name + ".png");
        File.WriteAllBytes(path, (picture.OrNone() ?? Screen.Capture()).EncodePng());
        Console.WriteLine(path);
    }

    /// <summary>Until the next, or the end.</summary>
    internal void RecordSound(string name)
    {
        Directory.CreateDirectory(pictures);
        Audio.Record(Path.Combine(pictures, name + ".wav"));
    }

    /// <summary>From now on a picture every so many seconds, whatever else is done.</summary>
    internal void KeepDiary(string name, double seconds) => diary = (name, seconds, Time.Real + seconds, 0);

    /// <summary>Whether one of those who play now has saved it.</summary>
    internal bool IsSaved(string name) => File.GetLastWriteTimeUtc(Path.Combine(pictures, name + ".png")) > started;

    /// <summary>Called after each frame is drawn, before it is shown.</summary>
    internal void Step()
    {
        Volatile.Write(ref lastFrame, Time.Real);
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
            Failure = exception is StageException ? exception.Message : exception.ToString();
        }
        lock (errors)
            Failure ??= errors.Count > 0 ? $"{errors.Count} errors in the log, the first: {errors[0]}" : null;
        HasEnded = true;
        Log.Received -= Collect;
        Loop.Quit();
    }

    /// <summary>A step may hand over other steps, which come first.</summary>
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
            var words = StageWords.Split(lines[i]);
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
        }
    }

    /// <summary>
    /// The lines in the order in which they are played: those that stand further in than the "repeat" above them come again, and those
    /// below an "attempt" only until one fails.
    /// </summary>
    IEnumerable<int> Order(string[] lines, int from, int end)
    {
        for (int i = from; i < end; i++)
        {
            var words = StageWords.Split(lines[i]);
            if (words is not ["repeat" or "attempt", ..])
            {
                if (words.Count > 0)
                    yield return i;
                continue;
            }
            int times = 1;
            if (words[0] == "repeat" && (words.Count != 2 || !int.TryParse(words[1], out times)))
                throw new StageException($"{file}:{i + 1}: say how often, as in \"repeat 3\".");
            int next = i + 1;
            while (next < end && (StageWords.Split(lines[next]).Count == 0 || Indent(lines[next]) > Indent(lines[i])))
                next++;
            var block = Enumerable.Repeat(0, times).SelectMany(_ => Order(lines, i + 1, next));
            foreach (int line in words[0] == "attempt" ? Attempt(block) : block)
                yield return line;
            i = next - 1;
        }

        static int Indent(string line) => line.Length - line.TrimStart().Length;
    }

    IEnumerable<int> Attempt(IEnumerable<int> block)
    {
        int depth = ++attempts;
        foreach (int line in block)
        {
            yield return line;
            // One further in takes what fails there.
            if (isGivenUp && attempts == depth)
                break;
        }
        (attempts, isGivenUp) = (depth - 1, false);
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
            if (HasEnded || Time.Real - Volatile.Read(ref lastFrame) < LongestFrame)
                continue;
            Console.Error.WriteLine($"{file}: the game hangs: no frame for {LongestFrame} seconds.");
            Environment.Exit(3);
        }
    }
}
