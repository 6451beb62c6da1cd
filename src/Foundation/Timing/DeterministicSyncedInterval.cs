namespace Pavuro.Foundation;

/// <summary>A timer that elapses at the same server times on all clients that use the same id, and at other times for other ids.</summary>
public sealed class DeterministicSyncedInterval
{
    readonly int range;
    int nextTickThres;

    /// <param name="id">Determines the offset within each period.</param>
    /// <param name="range">The period in milliseconds.</param>
    public DeterministicSyncedInterval(int id, int range)
    {
        this.range = range;
        int now = ServerTime.Milliseconds;
        nextTickThres = unchecked(now + CalcOffset(now, GetIntWithinRange(id, range), range));
    }

    /// <summary>Whether the timer has elapsed since the last call. Several missed periods count as one.</summary>
    public bool Update()
    {
        int late = unchecked(ServerTime.Milliseconds - nextTickThres);
        if (late < 0)
            return false;
        nextTickThres = unchecked(nextTickThres + late + range - late % range);
        return true;
    }

    public static int Noise(int seed)
    {
        unchecked
        {
            int z = (seed & 0xFFFF) * 36969 + (seed >> 16);
            int w = (z & 0xFFFF) * 18000 + (z >> 16);
            return w + (w << 16);
        }
    }

    public static int GetIntWithinRange(int seed, int range)
    {
        int noise = Noise(seed);
        // The absolute value is unsigned, because the lowest int has no positive counterpart.
        uint magnitude = unchecked((uint)(noise < 0 ? -noise : noise));
        return (int)(magnitude % (uint)range);
    }

    /// <summary>The milliseconds from now until the next occurrence of the offset, at least 1.</summary>
    public static int CalcOffset(int curTime, int offset, int range)
    {
        // The clock wraps around and is negative every other 25 days.
        int phase = (int)(unchecked((uint)curTime) % (uint)range);
        return phase < offset ? offset - phase : offset + range - phase;
    }
}
