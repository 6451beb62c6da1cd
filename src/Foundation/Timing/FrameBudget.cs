namespace Pavuro.Foundation;

/// <summary>
/// Limits how long work that takes many frames may run in each of them. It stays too short to be noticed. Only if frames are long anyway,
/// the work takes as long as the rest of the frame, so that it also finishes on slow machines.
/// </summary>
public sealed class FrameBudget
{
    /// <summary>In seconds.</summary>
    const double MinDuration = 0.005, MaxDuration = 1 / 30.0, Collection = 0.002;

    /// <summary>
    /// The target duration of a frame in seconds, including everything else that the game does. The remaining time is for the display.
    /// </summary>
    const double Frame = 0.007;

    /// <summary>In frames up to this duration, in seconds, the game mostly waits for the display.</summary>
    const double Usual = 1 / 50.0;

    /// <summary>In bytes.</summary>
    const double MinPortion = 128 << 10, MaxPortion = 1 << 20, PortionWhileCovered = 8 << 20;

    double begin, end, rest, portion = MinPortion, collecting = Collection;
    double? lastEnd;
    long collected;
    bool isFirst;

    /// <summary>Whether to leave most of each frame to other code.</summary>
    public bool IsShort { get; set; }

    /// <summary>Check this after each step of the work.</summary>
    public bool IsOver => Time.Real >= end || !IsCollected();

    public void Begin()
    {
        double now = Time.Real, length = MinDuration;
        if (!IsShort && lastEnd is { } last)
        {
            // A single long frame doesn't extend the next one.
            double usual = Math.Min(rest, now - last);
            rest = now - last;
            length = usual > Usual ? Math.Min(usual, MaxDuration) : Math.Max(MinDuration, Frame - (Time.Worked - (last - begin)));
        }
        (begin, end, isFirst) = (now, now + length, true);
    }

    /// <summary>Call this when the work pauses until the next frame.</summary>
    public void End() => lastEnd = Time.Real;

    /// <summary>
    /// Collects garbage in small portions. Nearly everything that such work allocates stays in use, so collections have to go through all
    /// of it while the game waits, and the runtime would let too much accumulate. Returns false if the work has to pause until the next
    /// frame: either a collection would take too long in this one, or a background collection of the whole memory is running, which blocks
    /// smaller ones.
    /// </summary>
    bool IsCollected()
    {
        long allocated = GC.GetAllocatedBytesForCurrentThread();
        if (allocated - collected < (Camera.IsScreenCovered ? PortionWhileCovered : portion))
            return true;
        double start = Time.Real;
        if (!isFirst && start + collecting > end)
            return false;
        isFirst = false;
        int count = GC.CollectionCount(1);
        GC.Collect(1, GCCollectionMode.Forced, blocking: false);
        if (GC.CollectionCount(1) == count)
            return false;
        collecting = Time.Real - start;
        portion = Math.Clamp(portion * Math.Clamp(Collection / collecting, 0.5, 1.2), MinPortion, MaxPortion);
        collected = GC.GetAllocatedBytesForCurrentThread();
        return true;
    }
}
