namespace Pavuro.Model;

/// <summary>Counts the signals that it gets down to nothing, and then gives one itself.</summary>
public sealed class CounterLogic : InputSignalReceiver
{
    const string CountKey = "currentValue", StartKey = "startingValue";

    int start;
    bool beginsAnew, isDone;

    /// <summary>How many are still to come.</summary>
    public int Left { get; private set; }

    protected override void OnInputStateUpdate(LogicInputState state)
    {
        if (state == LogicInputState.FromColdToHot)
        {
            isDone |= Left == 1;
            if (Left > 0)
                Left--;
            else if (beginsAnew)
                Left = start;
        }
        Output.Send(isDone);
        if (!isDone || Left == 0)
            return;
        // Who begins anew is done for this one frame more.
        isDone = false;
        Wake();
    }

    protected override void ReadSettings() =>
        (start, beginsAnew) = (WorldObject.GetSetting<int>(StartKey), WorldObject.GetSetting<bool>("reset"));

    protected override void Load(DataDictionary values)
    {
        Left = values.GetValueOrDefault(CountKey) as int? ?? start;
        isDone = Left == 0;
    }

    protected internal override void Save(DataDictionary values)
    {
        base.Save(values);
        values[CountKey] = Left;
    }

    protected override void Restart() => (Left, isDone) = (start, false);
}
