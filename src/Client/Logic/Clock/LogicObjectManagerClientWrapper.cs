namespace Pavuro.Client.Logic;

/// <summary>
/// Runs the logic frames on this client, in lockstep with the others: only as far as the server allows, and with each player's change
/// applied right before the frame that it belongs to. So all clients go through the same states. Other servers allow one second at a time,
/// which each client runs at its own pace. Ours advances all clients frame by frame, so that players don't have to wait for the end of a
/// second.
/// </summary>
/// <param name="logic">Starts at the time of the world data that the server has sent.</param>
/// <param name="ticks">The local clock in ms. It may wrap around.</param>
[OnlyInSessions("game.Find<LogicObjectManagerClientWrapper>()")]
public sealed class LogicObjectManagerClientWrapper(LogicObjectManager logic, Func<int>? ticks = null)
{
    const int StepMilliseconds = 1000, FastForwardInterval = 10;

    // In ms. No server advances the logic this far at once, and the client would be frozen for minutes.
    const int MaxAdvance = 60 * 60 * 1000;

    readonly UpdateEvaluator updateEvaluatorStep =
        new(LogicObjectManager.FrameMilliseconds, ticks ?? (static () => Time.Ticks)) { StepTimestamp = logic.TimeStamp };

    readonly UpdateEvaluator fastForwardUpdateEvaluator = new(FastForwardInterval, ticks ?? (static () => Time.Ticks));
    readonly LogicEventQueue logicEventQueue = new();
    bool isStepped;

    /// <summary>How far the server's steps allow the logic to advance, in ms of logic time.</summary>
    public int StepTimeStamp => updateEvaluatorStep.StepTimestamp;

    /// <summary>Makes a change at the given logic time, or immediately if that time has already been reached.</summary>
    public void EnqueueLogicEvent(int time, Action change)
    {
        int left = LeftTo(time);
        // Earlier changes for the same time must come first.
        if (left > 0 || left == 0 && logicEventQueue.Has(time))
        {
            logicEventQueue.Enqueue(time, change);
            return;
        }
        if (left < 0)
            Log.Error($"Logic change for {time} ms is late: the logic is already at {logic.TimeStamp} ms");
        change();
    }

    /// <summary>Call this once a frame.</summary>
    public void Update()
    {
        while (fastForwardUpdateEvaluator.DoUpdate(logic.TimeStamp) || updateEvaluatorStep.DoUpdate(logic.TimeStamp))
            UpdateLogicObjectManager();
    }

    /// <summary>Allows another second. The rest of the previous one is computed immediately.</summary>
    public void Step()
    {
        isStepped = true;
        FastForwardImmediately(StepTimeStamp);
        updateEvaluatorStep.StepTimestamp += StepMilliseconds;
    }

    /// <summary>Advances to the given time at ten times the normal speed.</summary>
    public void FastForward(int time)
    {
        if (IsSound(time))
            fastForwardUpdateEvaluator.StepTimestamp = time;
    }

    public void FastForwardImmediately(int time)
    {
        if (!IsSound(time))
            return;
        while (LeftTo(time) > 0)
            UpdateLogicObjectManager();
    }

    /// <summary>Restarts the logic time for a new round. The server's messages then advance it.</summary>
    public void Reset()
    {
        // A server that allows whole seconds has reached the end of one more.
        if (isStepped)
            FastForwardImmediately(StepTimeStamp + StepMilliseconds);
        if (logicEventQueue.Count > 0)
            Log.Error("logic event queue not cleared on reset");
        logicEventQueue.Clear();
        logic.Reset();
        updateEvaluatorStep.StepTimestamp = fastForwardUpdateEvaluator.StepTimestamp = 0;
    }

    /// <summary>The remaining time in ms. Logic time wraps around if a round lasts for weeks.</summary>
    int LeftTo(int time) => time - logic.TimeStamp;

    bool IsSound(int time)
    {
        if (LeftTo(time) <= MaxAdvance)
            return true;
        Log.Warning($"Ignored a request to advance the logic from {logic.TimeStamp} to {time} ms");
        return false;
    }

    void UpdateLogicObjectManager()
    {
        logicEventQueue.Dequeue(logic.TimeStamp);
        logic.Update();
    }
}
