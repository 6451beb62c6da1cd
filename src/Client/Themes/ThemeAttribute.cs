namespace Pavuro.Client.Themes;

/// <summary>One setting of a theme that is shown: its value there, and what a change does.</summary>
/// <param name="Groups">It counts, and is offered, only while the theme is in all of these states.</param>
public sealed record ThemeAttribute(ObjectSetting Setting, ThemeGroups Groups, Action<object> Apply)
{
    public string Key => Setting.Name;

    /// <summary>As it is stored.</summary>
    public object Value { get; internal set; } = Setting.Value;
}

/// <summary>The states that decide which settings matter.</summary>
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
