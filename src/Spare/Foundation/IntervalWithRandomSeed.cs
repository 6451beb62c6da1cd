namespace Pavuro.Spare;

/// <summary>
/// Comes due once a period of game time. The first period ends at a random moment and doesn't count, so that many of them made at
/// once don't all act in the same frame.
/// </summary>
public sealed class IntervalWithRandomSeed(float interval)
{
    float currentDeltaTime = Random.Shared.NextSingle() * interval;
    bool newIteration;

    /// <summary>Once a frame; true in the frame in which it comes due.</summary>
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
