namespace Pavuro.Client.Logic;

/// <summary>Says when the next frame of the logic is due, up to a moment that somebody else sets.</summary>
/// <param name="updateInterval">Milliseconds of this machine's clock for a frame.</param>
/// <param name="ticks">The clock.</param>
sealed class UpdateEvaluator(int updateInterval, Func<int> ticks)
{
    int lastUpdateTick, accumulatedTime;

    /// <summary>Where to stop, in ms of logic time. A new goal starts from now: time spent waiting isn't made up for.</summary>
    public int StepTimestamp
    {
        get;
        set => (field, lastUpdateTick, accumulatedTime) = (value, ticks(), 0);
    }

    /// <summary>True once for each frame that may be computed now.</summary>
    /// <param name="time">Of the logic.</param>
    public bool DoUpdate(int time)
    {
        if (StepTimestamp - time <= 0)
            return false;
        int now = ticks();
        accumulatedTime += unchecked(now - lastUpdateTick);
        lastUpdateTick = now;
        if (accumulatedTime < updateInterval)
            return false;
        accumulatedTime -= updateInterval;
        return true;
    }
}
