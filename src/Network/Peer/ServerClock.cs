using System.Diagnostics;

namespace Pavuro.Network;

/// <summary>
/// The server's clock as seen from here. Of the last answers it trusts the quickest, and it moves towards a better
/// estimate by at most a twentieth of the time that passes: it never jumps once it is set, and never runs backwards.
/// </summary>
sealed class ServerClock
{
    const int Kept = 8;
    const double LargestCorrectionRate = 0.05;

    // An error of this size is no drift (a machine slept): better one jump than a minute of wrong time.
    const double JumpBeyond = 1000;

    readonly Lock gate = new();
    readonly (double RoundTrip, double Offset)[] answers = new (double, double)[Kept];
    int count;
    double offset;
    double lastRead;

    public static double LocalMilliseconds => Stopwatch.GetTimestamp() * 1000.0 / Stopwatch.Frequency;

    public bool IsSet => count > 0;

    public int RoundTripTime { get; private set; }

    /// <summary>The server said <paramref name="serverTime"/> to a question asked at <paramref name="askedAt"/>.</summary>
    public void Learn(double askedAt, double serverTime, double now)
    {
        double roundTrip = now - askedAt;
        if (!(roundTrip >= 0 && roundTrip < 60000) || !double.IsFinite(serverTime))
            return;
        lock (gate)
        {
            answers[count % Kept] = (roundTrip, serverTime + roundTrip / 2 - now);
            count++;
            RoundTripTime = (int)Math.Ceiling(roundTrip);
            // Until somebody has read the time nothing can jump.
            if (lastRead == 0)
                offset = Best();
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
                    double error = Best() - offset;
                    double allowed = Math.Max(0, now - lastRead) * LargestCorrectionRate;
                    offset += Math.Abs(error) > JumpBeyond ? error : Math.Clamp(error, -allowed, allowed);
                }
                lastRead = now;
                return unchecked((int)(long)(now + offset));
            }
        }
    }

    double Best()
    {
        var best = answers[0];
        for (int i = 1; i < Math.Min(count, Kept); i++)
            if (answers[i].RoundTrip < best.RoundTrip)
                best = answers[i];
        return best.Offset;
    }
}
