namespace Pavuro.Client.Themes;

/// <summary>A setting of a visible theme, with its value and the effect of changes.</summary>
/// <param name="Groups">The setting only applies, and is only offered, if all of these are active.</param>
public sealed record ThemeAttribute(ObjectSetting Setting, ThemeGroups Groups, Action<object> Apply)
{
    public string Key => Setting.Name;

    /// <summary>In the stored format.</summary>
    public object Value { get; internal set; } = Setting.Value;
}

/// <summary>States that determine which settings apply.</summary>
[Flags]
public enum ThemeGroups
{
    None = 0,
    DayNightCycleOn = 1,
    DayNightCycleOff = 2,
    RealTimeOn = 4,
    RealTimeOff = 8,
    FogEnabled = 16,
    FogDisabled = 32,
}
