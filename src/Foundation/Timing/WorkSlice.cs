namespace Pavuro.Foundation;

/// <summary>
/// How long work that takes many frames may go on in each of them: never long enough to be felt, but where frames are long anyway as long
/// as all the rest of them, so that a slow machine isn't kept waiting for ever.
/// </summary>
public sealed class WorkSlice
{
    /// <summary>Seconds.</summary>
    const double Shortest = 0.005, Longest = 1 / 30.0, Collection = 0.002;

    /// <summary>With all else that the game does in it, a frame gets this long. The rest belongs to the screen.</summary>
    const double Frame = 0.007;

    /// <summary>Up to this length, frames are spent waiting for the screen.</summary>
    const double Usual = 1 / 50.0;

    /// <summary>Bytes.</summary>
    const double SmallestPortion = 128 << 10, LargestPortion = 1 << 20, PortionBehindCover = 8 << 20;

    double begin, end, rest, portion = SmallestPortion, collecting = Collection;
    double? lastEnd;
    long collected;
    bool isFirst;

    /// <summary>Leaves most of each frame to others.</summary>
    public bool IsShort { get; set; }

    /// <summary>Ask after each step of the work.</summary>
    public bool IsOver => Time.Real >= end || !IsCollected();

    public void Begin()
    {
        double now = Time.Real, length = Shortest;
        if (!IsShort && lastEnd is { } last)
        {
            // One long frame doesn't make the next one long, too.
            double usual = Math.Min(rest, now - last);
            rest = now - last;
            length = usual > Usual ? Math.Min(usual, Longest) : Math.Max(Shortest, Frame - (Time.Worked - (last - begin)));
        }
        (begin, end, isFirst) = (now, now + length, true);
    }

    /// <summary>The others are on.</summary>
    public void End() => lastEnd = Time.Real;

    /// <summary>
    /// Nearly all that such work makes stays, so the collector has to go through all of it, and everybody waits meanwhile. Left to itself
    /// it lets too much come together. False when the work has to rest until the next frame: a collection would take too long in this one,
    /// or the collector goes through the whole memory beside the game, when it can't look at a portion.
    /// </summary>
    bool IsCollected()
    {
        long allocated = GC.GetAllocatedBytesForCurrentThread();
        if (allocated - collected < (Camera.AreCovered ? PortionBehindCover : portion))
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
        portion = Math.Clamp(portion * Math.Clamp(Collection / collecting, 0.5, 1.2), SmallestPortion, LargestPortion);
        collected = GC.GetAllocatedBytesForCurrentThread();
        return true;
    }
}
