namespace Pavuro.Network;

/// <param name="PerSecond">Sustained rate.</param>
/// <param name="Burst">Maximum after a pause.</param>
public readonly record struct RateLimit(double PerSecond, double Burst);

/// <summary>Limits a rate: allows the given amount per second, and a burst after a pause.</summary>
public struct TokenBucket(RateLimit rate)
{
    double available = rate.Burst;
    long lastTime;

    public bool Take(TimeProvider clock, double amount = 1)
    {
        long now = clock.GetTimestamp();
        available = Math.Min(rate.Burst, available + clock.GetElapsedTime(lastTime, now).TotalSeconds * rate.PerSecond);
        lastTime = now;
        if (available < amount)
            return false;
        available -= amount;
        return true;
    }
}
