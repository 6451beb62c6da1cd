namespace Pavuro.Spare;

/// <summary>
/// Is due once per period of game time. The first period ends at a random time and is skipped, so that many intervals created together
/// don't all become due in the same frame.
/// </summary>
public sealed class IntervalWithRandomSeed(float interval)
{
    float currentDeltaTime = Random.Shared.NextSingle() * interval;
    bool newIteration;

    /// <summary>Call once per frame. Returns true in the frame in which the interval is due.</summary>
    public bool Update()
    {
        currentDeltaTime += Time.Delta;
        bool due = newIteration && currentDeltaTime >= interval;
        if (due)
            newIteration = false;
        WrapDeltaTime();
        return due;
    }

    public void WrapDeltaTime()
    {
        if (currentDeltaTime <= interval)
            return;
        currentDeltaTime %= interval;
        newIteration = true;
    }
}
