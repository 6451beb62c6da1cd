/*
 * Derives a periodic signal from the logic clock: the time since start, modulo the period, decides
 * whether the output is on, so start is the one value that has to be saved.
 */
namespace Pavuro.Model;

/// <summary>Switches on and off periodically, unless its input is off.</summary>
sealed class PulseLogic : InputSignalReceiver
{
    const string StartKey = "currentStartTime";

    int start, on, period;

    protected override void OnInputStateUpdate(LogicInputState state)
    {
        int passed = Logic.TimeStamp - start;
        // With 300 ms on and 200 ms off, the period is 500: 200 ms after the start the output is
        // on, at 300 it is off, and at 500 on again. The check for 0 avoids a division by zero
        // when both intervals are 0.
        Output.Send(CurrentlyIsHot && (period == 0 ? passed : passed % period) < on);
        if (CurrentlyIsHot)
            Wake();
    }

    protected override void ReadSettings()
    {
        on = LogicObjectManager.Milliseconds(WorldObject.GetSetting<float>("intervalOn"));
        period = on + LogicObjectManager.Milliseconds(WorldObject.GetSetting<float>("intervalOff"));
    }

    protected override void Load(DataDictionary values) => start = values.GetValueOrDefault(StartKey) as int? ?? Logic.TimeStamp;

    protected internal override void Save(DataDictionary values)
    {
        base.Save(values);
        values[StartKey] = start;
    }

    protected override void Restart() => start = Logic.TimeStamp;
}
