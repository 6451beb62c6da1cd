namespace Pavuro.Network;

/// <summary>Lets so much through each second, and after a pause as much as has been saved up.</summary>
struct Allowance
{
    readonly double perSecond;
    readonly double burst;
    double left;
    double lastTime;

    public Allowance(double perSecond, double burst)
    {
        this.perSecond = perSecond;
        this.burst = left = burst;
        lastTime = ServerClock.LocalMilliseconds;
    }

    public bool Take(double amount)
    {
        double now = ServerClock.LocalMilliseconds;
        left = Math.Min(burst, left + (now - lastTime) * perSecond / 1000);
        lastTime = now;
        if (left < amount)
            return false;
        left -= amount;
        return true;
    }
}
