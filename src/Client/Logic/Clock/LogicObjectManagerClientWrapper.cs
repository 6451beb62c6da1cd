namespace Pavuro.Client.Logic;

/// <summary>
/// Runs the world's logic in step with all other clients. Each computes it by itself; the server lets all of them go on by a
/// second at a time, and says for which frame its own decisions are meant.
/// </summary>
sealed class LogicObjectManagerClientWrapper
{
    /// <summary>The server lets the logic run on by this much at a time.</summary>
    public const int StepMilliseconds = 1000;

    const int fastForwardInterval = 10;

    readonly LogicObjectManager logic;
    readonly UpdateEvaluator updateEvaluatorStep = new(Model.LogicObjectManager.FrameMilliseconds), fastForwardUpdateEvaluator = new(fastForwardInterval);
    readonly LogicEventQueue logicEventQueue = new();

    /// <param name="stepTimestamp">The goal that the others have at this moment, in ms of logic time.</param>
    public LogicObjectManagerClientWrapper(LogicObjectManager logic, int stepTimestamp)
    {
        this.logic = logic;
        updateEvaluatorStep.StepTimestamp = stepTimestamp;
    }

    /// <summary>How far the logic may be computed, in ms of logic time.</summary>
    public int StepTimeStamp => updateEvaluatorStep.StepTimestamp;

    /// <summary>It happens in the frame for which the event is meant, before that frame is computed.</summary>
    public void EnqueueLogicEvent(int timestamp, Action logicEvent) => logicEventQueue.Enqueue(timestamp, logicEvent);

    /// <summary>Once a frame of the game.</summary>
    public void Update()
    {
        while (fastForwardUpdateEvaluator.DoUpdate(logic))
            UpdateLogicObjectManager();
        while (updateEvaluatorStep.DoUpdate(logic))
            UpdateLogicObjectManager();
    }

    /// <summary>The server lets all go on. Who hasn't come as far as he could makes up for it now.</summary>
    public void Step()
    {
        ExecuteRemainingFrames();
        updateEvaluatorStep.StepTimestamp += StepMilliseconds;
    }

    /// <summary>Runs on to a moment ten times as fast as usual.</summary>
    public void FastForward(int target) => fastForwardUpdateEvaluator.StepTimestamp = target;

    public void FastForwardImmediately(int target)
    {
        while (logic.TimeStamp < target)
            UpdateLogicObjectManager();
    }

    /// <summary>A new round begins at logic time 0. All clients end the old one at the same frame.</summary>
    public void Reset()
    {
        updateEvaluatorStep.StepTimestamp += StepMilliseconds;
        ExecuteRemainingFrames();
        if (logicEventQueue.Count > 0)
        {
            Log.Error("logic event queue not cleared on reset");
            // They would happen in the new round.
            logicEventQueue.Clear();
        }
        logic.Reset();
        updateEvaluatorStep.StepTimestamp = fastForwardUpdateEvaluator.StepTimestamp = 0;
    }

    void ExecuteRemainingFrames() => FastForwardImmediately(StepTimeStamp);

    void UpdateLogicObjectManager()
    {
        logicEventQueue.Dequeue(logic.TimeStamp);
        logic.Update();
    }
}
