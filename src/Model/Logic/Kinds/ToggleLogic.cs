/*
 * Flips isToggled when the input turns from off to on, and sends the result; holding or releasing
 * the input changes nothing.
 */
namespace Pavuro.Model;

/// <summary>Toggles with each input signal.</summary>
sealed class ToggleLogic : InputSignalReceiver
{
    const string ToggledKey = "toggled";

    bool isToggled, isOnce;

    protected override void OnInputStateUpdate(LogicInputState state)
    {
        // With isOnce, the first signal switches it on, and later ones have no effect until
        // Restart clears isToggled.
        if (state == LogicInputState.FromColdToHot && !(isToggled && isOnce))
            isToggled = !isToggled;
        Output.Send(isToggled);
    }

    protected override void ReadSettings() => isOnce = WorldObject.GetSetting<bool>("once");

    protected override void Load(DataDictionary values) => isToggled = values.GetValueOrDefault(ToggledKey) is true;

    protected internal override void Save(DataDictionary values)
    {
        base.Save(values);
        values[ToggledKey] = isToggled;
    }

    protected override void Restart() => isToggled = false;
}
