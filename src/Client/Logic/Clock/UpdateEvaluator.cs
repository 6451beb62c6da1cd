namespace Pavuro.Client.Logic;

/// <summary>Decides when the next logic frame is due, up to a given logic time.</summary>
/// <param name="updateInterval">Milliseconds of the local clock per frame.</param>
/// <param name="ticks">The local clock in ms.</param>
sealed class UpdateEvaluator(int updateInterval, Func<int> ticks)
{
    int lastUpdateTick, accumulatedTime;

    /// <summary>The logic time to stop at, in ms. Setting it restarts the measurement, so that waiting time isn't made up for.</summary>
    public int StepTimestamp
    {
        get;
        set => (field, lastUpdateTick, accumulatedTime) = (value, ticks(), 0);
    }

    /// <summary>Returns true once for each frame that is due.</summary>
    /// <param name="time">The current logic time.</param>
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
