namespace Pavuro.Model;

/// <summary>Every signal that it gets switches it over.</summary>
sealed class ToggleLogic : LogicNode
{
    const string ToggledKey = "toggled";

    bool isToggled, isOnce;

    protected override void Act(bool isChange)
    {
        if (isChange && IsHot && !(isToggled && isOnce))
            isToggled = !isToggled;
        Send(isToggled);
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
