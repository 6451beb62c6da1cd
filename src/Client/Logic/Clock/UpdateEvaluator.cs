using Pavuro.Client.Session;

namespace Pavuro.Client.Logic;

/// <summary>Lets frames of the logic pass, one for each stretch of this machine's time, until the logic has reached its goal.</summary>
/// <param name="updateInterval">Milliseconds for each frame.</param>
sealed class UpdateEvaluator(int updateInterval)
{
    int stepTimestamp, lastUpdateTick, accumulatedTime;

    /// <summary>The goal, in ms of logic time. With a new one the time that was spent waiting doesn't count.</summary>
    public int StepTimestamp
    {
        get => stepTimestamp;
        set
        {
            stepTimestamp = value;
            lastUpdateTick = QBNetworkGame.LocalTimeInMilliSeconds;
            accumulatedTime = 0;
        }
    }

    /// <summary>Whether one more frame may run now.</summary>
    public bool DoUpdate(LogicObjectManager logic)
    {
        int now = QBNetworkGame.LocalTimeInMilliSeconds;
        accumulatedTime += unchecked(now - lastUpdateTick);
        lastUpdateTick = now;
        if (accumulatedTime < updateInterval || logic.TimeStamp >= stepTimestamp)
            return false;
        accumulatedTime -= updateInterval;
        return true;
    }
}
