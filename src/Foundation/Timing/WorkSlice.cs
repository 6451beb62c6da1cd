namespace Pavuro.Foundation;

/// <summary>
/// How long work that takes many frames may go on in each of them: as long as all the rest of a frame takes, so that a slow machine
/// isn't kept waiting for ever, and never long enough to be felt.
/// </summary>
public sealed class WorkSlice
{
    /// <summary>Seconds.</summary>
    const double Shortest = 0.006, Longest = 1 / 30.0;

    double end, lastEnd = double.NegativeInfinity;

    /// <summary>Leaves most of each frame to others.</summary>
    public bool IsShort { get; set; }

    public bool IsOver => Time.Real >= end;

    public void Begin()
    {
        double now = Time.Real;
        end = now + (IsShort ? Shortest : Math.Clamp(now - lastEnd, Shortest, Longest));
    }

    /// <summary>The others are on.</summary>
    public void End() => lastEnd = Time.Real;
}
