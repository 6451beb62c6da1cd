/*
 * Divides the main thread's CPU time in each frame among named parts, using handlers on the loop's
 * steps. The input step sets the start, each later step books the time since the one before, and
 * the layout step closes the sum and lists the frame if it was too long. Script values read the
 * results, and all but "memory" reset what they read.
 */
using System.Globalization;
using System.Runtime;
using System.Runtime.InteropServices;
using Pavuro.Engine;

namespace Pavuro.Stage;

/// <summary>
/// Finds frames in which the game's own work, without rendering, took too long. Counts the work of the main thread, not its waiting time on
/// a busy computer.
/// </summary>
static partial class FrameWatch
{
    const double Long = 16;

    static readonly List<string> longFrames = [];
    static readonly Dictionary<string, double> parts = [];
    static double start, last, startCompiled, startCollected, longest, halt;

    internal static void Register()
    {
        // The clock number and struct layout below are those of Linux, so elsewhere neither
        // handlers nor values are registered.
        if (!OperatingSystem.IsLinux())
            return;
        Loop.InputStep += () =>
        {
            last = Worked();
            // Here start is still that of the previous frame, so this also includes work after its
            // layout step, which "longest" leaves out.
            halt = Math.Max(halt, last - start);
            start = last;
            (startCompiled, startCollected) = (Compiled(), Collected());
            parts.Clear();
        };
        Loop.PointerStep += () => Count("input");
        Loop.ContactStep += () => Count("fixed steps");
        Loop.AnimationStep += () => Count("updates");
        Loop.ParticleStep += () => Count("late updates");
        Loop.LayoutStep += Measure;
        // Since the last query.
        StageSteps.Values["longest"] = () =>
        {
            string text = string.Create(CultureInfo.InvariantCulture, $"{longest:0.0} ms; over {Long}: {string.Join(", ", longFrames)}");
            longest = 0;
            longFrames.Clear();
            return text;
        };
        StageSteps.Values["halt"] = () =>
        {
            string text = string.Create(CultureInfo.InvariantCulture, $"{halt:0} ms");
            halt = 0;
            return text;
        };
        // Passing true forces a garbage collection first, and its pause is included in the time at
        // the end.
        StageSteps.Values["memory"] =
            () => $"{GC.GetTotalMemory(true) >> 20} MB kept, {Environment.WorkingSet >> 20} MB in all, collected for {Collected():0} ms";
    }

    /// <summary>Called at the end of each part of a frame.</summary>
    static void Count(string part)
    {
        double now = Worked();
        // Adds up, so a step raised repeatedly in one frame is counted in full.
        parts[part] = parts.GetValueOrDefault(part) + now - last;
        last = now;
    }

    static void Measure()
    {
        Count("particles and sounds");
        // Count has just updated last. With 2 ms of input and 15 ms of updates, 17 exceeds 16, and
        // the frame is listed under "updates".
        double worked = last - start;
        longest = Math.Max(longest, worked);
        if (worked > Long)
            longFrames.Add(string.Create(CultureInfo.InvariantCulture,
                $"{worked:0}, most of it {parts.MaxBy(part => part.Value).Key} ({Compiled() - startCompiled:0} compiling, {Collected() - startCollected:0} collecting), at {Time.Now:0.0} s"));
    }

    static double Compiled() => JitInfo.GetCompilationTime(currentThread: true).TotalMilliseconds;

    static double Collected() => GC.GetTotalPauseDuration().TotalMilliseconds;

    /// <summary>CPU time of this thread, in milliseconds.</summary>
    static double Worked()
    {
        const int ThreadClock = 3;
        _ = ReadClock(ThreadClock, out var time);
        return time.Seconds * 1e3 + time.Nanoseconds / 1e6;
    }

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int ReadClock(int clock, out ClockTime time);

    /// <summary>
    /// Native code fills this, so order and size of the fields matter. 2 s and 500,000,000 ns
    /// become 2500 ms.
    /// </summary>
    record struct ClockTime(long Seconds, long Nanoseconds);
}
