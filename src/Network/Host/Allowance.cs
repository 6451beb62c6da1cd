namespace Pavuro.Network;

/// <param name="PerSecond">Sustained rate.</param>
/// <param name="AtOnce">Maximum after a pause.</param>
public readonly record struct Rate(double PerSecond, double AtOnce);

/// <summary>Limits a rate: allows the given amount per second, and a burst after a pause.</summary>
public struct Allowance(Rate rate)
{
    double available = rate.AtOnce;
    long lastTime;

    public bool Take(TimeProvider clock, double amount = 1)
    {
        long now = clock.GetTimestamp();
        available = Math.Min(rate.AtOnce, available + clock.GetElapsedTime(lastTime, now).TotalSeconds * rate.PerSecond);
        lastTime = now;
        if (available < amount)
            return false;
        available -= amount;
        return true;
    }
}
