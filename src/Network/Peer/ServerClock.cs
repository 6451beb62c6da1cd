using System.Diagnostics;

namespace Pavuro.Network;

/// <summary>
/// Estimates the server's clock. Uses the fastest of the last responses, and corrects the time by at most 5% of the elapsed time. So the
/// clock never runs backward, and only jumps if it is off by more than a second.
/// </summary>
sealed class ServerClock
{
    const int SampleCount = 8;
    const double MaxCorrectionRate = 0.05;

    /// <summary>
    /// In ms. Larger errors aren't drift but, for example, a computer that was asleep. One jump is better than a minute of wrong time.
    /// </summary>
    const double MaxGradualError = 1000;

    readonly Lock gate = new();
    readonly (double RoundTrip, double Offset)[] samples = new (double, double)[SampleCount];
    int count;
    double offset;
    double lastRead;

    public static double LocalMilliseconds => Stopwatch.GetTimestamp() * 1000.0 / Stopwatch.Frequency;

    public bool IsSet => count > 0;

    public int RoundTripTime { get; private set; }

    /// <summary>Adds the server's response to a time request. All times are in ms.</summary>
    public void Learn(double requestTime, double serverTime, double now)
    {
        double roundTrip = now - requestTime;
        if (!(roundTrip >= 0 && roundTrip < 60000) || !double.IsFinite(serverTime))
            return;
        lock (gate)
        {
            samples[count % SampleCount] = (roundTrip, serverTime + roundTrip / 2 - now);
            count++;
            RoundTripTime = (int)Math.Ceiling(roundTrip);
            // Until the time is first read, it can be set directly.
            if (lastRead == 0)
                offset = BestOffset();
        }
    }

    public int Milliseconds
    {
        get
        {
            lock (gate)
            {
                double now = LocalMilliseconds;
                if (count > 0)
                {
                    double error = BestOffset() - offset;
                    double allowed = Math.Max(0, now - lastRead) * MaxCorrectionRate;
                    offset += Math.Abs(error) > MaxGradualError ? error : Math.Clamp(error, -allowed, allowed);
                }
                lastRead = now;
                return unchecked((int)(long)(now + offset));
            }
        }
    }

    double BestOffset()
    {
        var best = samples[0];
        for (int i = 1; i < Math.Min(count, SampleCount); i++)
            if (samples[i].RoundTrip < best.RoundTrip)
                best = samples[i];
        return best.Offset;
    }
}
