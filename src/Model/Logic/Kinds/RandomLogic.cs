/*
 * Draws a link index when the input turns on, and keeps it in chosen until the next draw, so that
 * the same link stays on as long as the input. Load and Save carry both the index and the
 * generator's state, because later draws follow from that state.
 */
namespace Pavuro.Model;

/// <summary>Passes each signal on through one random link. The choice is the same on all clients.</summary>
sealed class RandomLogic : InputSignalReceiver
{
    const string ChosenKey = "currentValue";

    int chosen;
    RandomGenerator random = null!;

    protected override void OnInputStateUpdate(LogicInputState state)
    {
        int links = WorldObject.Outputs.Length;
        if (state == LogicInputState.FromColdToHot)
            chosen = links > 0 ? random.Range(0, links) : 0;
        Output.Send(CurrentlyIsHot ? chosen : -1);
    }

    protected override void Load(DataDictionary values)
    {
        chosen = values.GetValueOrDefault(ChosenKey) as int? ?? 0;
        // Without three saved numbers, the object's ID is the seed, so that everyone starts with
        // the same sequence.
        random = values.GetValueOrDefault(LiveValue.Chance) is int[] { Length: 3 } state
            ? new((uint)state[0], (uint)state[1], (uint)state[2]) : new((uint)WorldObject.Id);
    }

    protected internal override void Save(DataDictionary values)
    {
        base.Save(values);
        (values[ChosenKey], values[LiveValue.Chance]) = (chosen, random.ToIntArray());
    }

    protected override void Restart() => chosen = 0;
}
