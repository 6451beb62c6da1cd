namespace Pavuro.Network;

/// <summary>How often something may come.</summary>
/// <param name="PerSecond">For long.</param>
/// <param name="AtOnce">After a pause in which it was saved up.</param>
public readonly record struct Rate(double PerSecond, double AtOnce);

/// <summary>A rate limit: lets so much through each second, and after a pause as much as has been saved up.</summary>
public struct Allowance(Rate rate)
{
    double left = rate.AtOnce;
    long lastTime;

    public bool Take(TimeProvider clock, double amount = 1)
    {
        long now = clock.GetTimestamp();
        left = Math.Min(rate.AtOnce, left + clock.GetElapsedTime(lastTime, now).TotalSeconds * rate.PerSecond);
        lastTime = now;
        if (left < amount)
            return false;
        left -= amount;
        return true;
    }
}
