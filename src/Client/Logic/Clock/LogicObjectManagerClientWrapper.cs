namespace Pavuro.Client.Logic;

/// <summary>
/// When this client computes the frames of the logic: as far as the server allows, and what players set off exactly before the frame that it
/// belongs to. So everybody comes through the same states. A server allows a second after the other, which each client goes through at its
/// own pace, or it leads all from frame to frame, as ours does: then nobody waits for the end of a second.
/// </summary>
/// <param name="logic">Stands where the server has handed the world over.</param>
/// <param name="ticks">This machine's clock, in ms; it may wrap around.</param>
public sealed class LogicObjectManagerClientWrapper(LogicObjectManager logic, Func<int>? ticks = null)
{
    const int StepMilliseconds = 1000, FastForwardInterval = 10;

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
        if (time > logic.TimeStamp)
        {
            logicEventQueue.Enqueue(time, change);
            return;
        }
        if (time < logic.TimeStamp)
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
    public void FastForward(int time) => fastForwardUpdateEvaluator.StepTimestamp = time;

    public void FastForwardImmediately(int time)
    {
        while (logic.TimeStamp < time)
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

    void UpdateLogicObjectManager()
    {
        logicEventQueue.Dequeue(logic.TimeStamp);
        logic.Update();
    }
}
