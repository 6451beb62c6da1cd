namespace Pavuro.Client.Logic;

/// <summary>
/// When this client computes the frames of the logic: as far as the server allows, and what players set off exactly before the frame that it
/// belongs to. So everybody comes through the same states. A server allows a second after the other, which each client goes through at its
/// own pace, or it leads all from frame to frame, as ours does: then nobody waits for the end of a second.
/// </summary>
/// <param name="logic">Stands where the server has handed the world over.</param>
/// <param name="ticks">This machine's clock, in ms; it may wrap around.</param>
[OnlyInSessions("game.Find<LogicObjectManagerClientWrapper>()")]
public sealed class LogicObjectManagerClientWrapper(LogicObjectManager logic, Func<int>? ticks = null)
{
    const int StepMilliseconds = 1000, FastForwardInterval = 10;

    // In ms. No server leads so far at once: whoever went along would answer nobody for minutes.
    const int LongestWay = 60 * 60 * 1000;

    readonly UpdateEvaluator updateEvaluatorStep =
        new(LogicObjectManager.FrameMilliseconds, ticks ?? (static () => Time.Ticks)) { StepTimestamp = logic.TimeStamp };

    readonly UpdateEvaluator fastForwardUpdateEvaluator = new(FastForwardInterval, ticks ?? (static () => Time.Ticks));
    readonly LogicEventQueue logicEventQueue = new();
    bool isStepped;

    /// <summary>How far the server's steps allow the logic to go, in ms of its time.</summary>
    public int StepTimeStamp => updateEvaluatorStep.StepTimestamp;

    /// <summary>Changes something from a moment of the logic on; at once, if it has come there already.</summary>
    public void EnqueueLogicEvent(int time, Action change)
    {
        int left = LeftTo(time);
        // What came before it for the same moment goes first.
        if (left > 0 || left == 0 && logicEventQueue.Has(time))
        {
            logicEventQueue.Enqueue(time, change);
            return;
        }
        if (left < 0)
            Log.Error($"The logic is at {logic.TimeStamp} ms here, and was to change at {time} ms.");
        change();
    }

    /// <summary>Once a frame of the game.</summary>
    public void Update()
    {
        while (fastForwardUpdateEvaluator.DoUpdate(logic.TimeStamp) || updateEvaluatorStep.DoUpdate(logic.TimeStamp))
            UpdateLogicObjectManager();
    }

    /// <summary>The server allows another second. What is left of the last one has to be done now.</summary>
    public void Step()
    {
        isStepped = true;
        FastForwardImmediately(StepTimeStamp);
        updateEvaluatorStep.StepTimestamp += StepMilliseconds;
    }

    /// <summary>Goes on to a moment ten times as fast as usual.</summary>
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

    /// <summary>A new round: the logic's time begins anew, and goes on when the server says so.</summary>
    public void Reset()
    {
        // A server that allows whole seconds has come to the end of one more.
        if (isStepped)
            FastForwardImmediately(StepTimeStamp + StepMilliseconds);
        if (logicEventQueue.Count > 0)
            Log.Error("logic event queue not cleared on reset");
        logicEventQueue.Clear();
        logic.Reset();
        updateEvaluatorStep.StepTimestamp = fastForwardUpdateEvaluator.StepTimestamp = 0;
    }

    /// <summary>In ms. The logic's time wraps around where no round ends for weeks.</summary>
    int LeftTo(int time) => time - logic.TimeStamp;

    bool IsSound(int time)
    {
        if (LeftTo(time) <= LongestWay)
            return true;
        Log.Warning($"The logic is at {logic.TimeStamp} ms here, and was to go on to {time} ms.");
        return false;
    }

    void UpdateLogicObjectManager()
    {
        logicEventQueue.Dequeue(logic.TimeStamp);
        logic.Update();
    }
}
