/*
 * Counts changes from cold to hot, not frames, so a lasting signal counts once. The base class
 * calls the methods here: settings are read before the state is loaded or restarted, and each act
 * then updates the count and sends the output.
 */
namespace Pavuro.Model;

/// <summary>Counts input signals down to zero, then outputs a signal.</summary>
public sealed class CounterLogic : InputSignalReceiver
{
    const string CountKey = "currentValue", StartKey = "startingValue";

    int start;
    bool repeats, isDone;

    /// <summary>The number of remaining signals.</summary>
    public int Left { get; private set; }

    protected override void OnInputStateUpdate(LogicInputState state)
    {
        if (state == LogicInputState.FromColdToHot)
        {
            // With a start of 2, the second signal sets this and leaves 0. The output then stays
            // on; if the counter repeats, a third signal refills it to 2.
            isDone |= Left == 1;
            if (Left > 0)
                Left--;
            else if (repeats)
                Left = start;
        }
        Output.Send(isDone);
        if (!isDone || Left == 0)
            return;
        // Repeating counters output the signal for only one frame.
        isDone = false;
        // Without this, the output would stay on until the next input change.
        Wake();
    }

    protected override void ReadSettings() =>
        (start, repeats) = (WorldObject.GetSetting<int>(StartKey), WorldObject.GetSetting<bool>("reset"));

    protected override void Load(DataDictionary values)
    {
        // Without a saved count, it begins at the start value.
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
