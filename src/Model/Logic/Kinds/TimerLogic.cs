/*
 * Counts logic time in elapsed, from the frame in which the input turns on, and wakes itself each
 * frame until the delay and the duration have passed.
 */
namespace Pavuro.Model;

/// <summary>Outputs a signal after a delay, for a set duration. Further signals are ignored meanwhile.</summary>
sealed class TimerLogic : InputSignalReceiver
{
    const int Idle = -1;
    const string ElapsedKey = "cT";

    int elapsed = Idle, delay, duration;

    protected override void OnInputStateUpdate(LogicInputState state)
    {
        if (state == LogicInputState.FromColdToHot && elapsed == Idle)
            elapsed = 0;
        // With a delay of 200 and a duration of 300, the output is off while elapsed is 0 to 200,
        // on from 300 to 500, and 600 ends the run. This comes after the check for a new signal,
        // so one that arrives in the ending frame is ignored too.
        if (elapsed > delay + duration)
            elapsed = Idle;
        Output.Send(elapsed > delay);
        if (elapsed == Idle)
            return;
        elapsed += LogicObjectManager.FrameMilliseconds;
        Wake();
    }

    protected override void ReadSettings()
    {
        delay = LogicObjectManager.Milliseconds(WorldObject.GetSetting<float>("time"));
        duration = LogicObjectManager.Milliseconds(WorldObject.GetSetting<float>("duration"));
    }

    protected override void Load(DataDictionary values) => elapsed = values.GetValueOrDefault(ElapsedKey) as int? ?? Idle;

    protected internal override void Save(DataDictionary values)
    {
        base.Save(values);
        values[ElapsedKey] = elapsed;
    }

    protected override void Restart() => elapsed = Idle;
}
