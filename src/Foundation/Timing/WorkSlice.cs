namespace Pavuro.Foundation;

/// <summary>
/// How long work that takes many frames may go on in each of them: as long as all the rest of a frame takes, so that a slow machine
/// isn't kept waiting for ever, and never long enough to be felt.
/// </summary>
public sealed class WorkSlice
{
    /// <summary>Seconds.</summary>
    const double Shortest = 0.006, Longest = 1 / 30.0;

    /// <summary>Bytes.</summary>
    const long Portion = 768 << 10;

    double end;
    double? lastEnd;
    long collected;

    /// <summary>Leaves most of each frame to others.</summary>
    public bool IsShort { get; set; }

    /// <summary>Ask after each step of the work.</summary>
    public bool IsOver => Time.Real >= end || !IsCollected();

    public void Begin()
    {
        double now = Time.Real;
        end = now + (IsShort || lastEnd is not { } last ? Shortest : Math.Clamp(now - last, Shortest, Longest));
    }

    /// <summary>The others are on.</summary>
    public void End() => lastEnd = Time.Real;

    /// <summary>
    /// Nearly all that such work makes stays, so the collector has to go through all of it, and everybody waits meanwhile. Left to itself it lets
    /// too much come together. False while it goes through the whole memory beside the game, when it can't look at a portion: the work rests.
    /// </summary>
    bool IsCollected()
    {
        long allocated = GC.GetAllocatedBytesForCurrentThread();
        if (allocated - collected < Portion)
            return true;
        int count = GC.CollectionCount(1);
        GC.Collect(1, GCCollectionMode.Forced, blocking: false);
        if (GC.CollectionCount(1) == count)
            return false;
        collected = GC.GetAllocatedBytesForCurrentThread();
        return true;
    }
}
