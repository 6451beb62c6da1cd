/*
 * Builds widgets for the active settings of a theme and writes changes straight back to it.
 * Initialize must come first: it stores the theme, subscribes to GroupsChanged and calls Refresh,
 * which has Add pick a widget by the type and key of a setting. Changes return through
 * OnSettingChanged, which turns the widget's units into the theme's. When the groups change,
 * NoteGroups only sets a flag, and the next Update rebuilds the list. OnDestroy unsubscribes and
 * returns the cycle to the common time.
 */
using Pavuro.Client.Editor;
using Pavuro.Client.Session;
using Pavuro.Client.Themes;
using Pavuro.Client.UI;

namespace Pavuro.Client.ThemeScreens;

/// <summary>Lists the settings of a theme, and shows each change immediately.</summary>
public sealed class ThemeSettingsMenu : Component, IHandleSettingChanged
{
    /// <summary>
    /// Add looks names up without a fallback, so an active attribute whose key is missing here
    /// throws a KeyNotFoundException. N_ only marks the text; TM._ translates it when the widget is
    /// made.
    /// </summary>
    static readonly Dictionary<string, string> names = new()
    {
        ["useDayNightCycle"] = TM.N_("Day and night"), ["useServerTime"] = TM.N_("Real time"), ["colorPresetIndex"] = TM.N_("Colors"),
        ["gameStartTime"] = TM.N_("Time of day at round start"), ["cycleLength"] = TM.N_("Length of a day"),
        ["topColor"] = TM.N_("Sky above"), ["bottomColor"] = TM.N_("Sky at the horizon"),
        ["starsTint"] = TM.N_("Stars"), ["starsExtinction"] = TM.N_("Stars near the horizon"),
        ["starsTwinklingSpeed"] = TM.N_("Twinkling of the stars"),
        ["sunTint"] = TM.N_("Color of the sun"), ["sunSize"] = TM.N_("Size of the sun"), ["sunHeight"] = TM.N_("Height of the sun"),
        ["sunAxis"] = TM.N_("Direction of the sunlight"),
        ["sunAltitude"] = TM.N_("Sun height at noon"), ["sunLongitude"] = TM.N_("Where the sun rises"),
        ["sunLightContrast"] = TM.N_("Tint of the sunlight"),
        ["sunLightIntensity"] = TM.N_("Strength of the sunlight"), ["sunFlareBrightness"] = TM.N_("Lens flare"),
        ["moonTint"] = TM.N_("Color of the moon"), ["moonSize"] = TM.N_("Size of the moon"), ["moonHeight"] = TM.N_("Height of the moon"),
        ["moonAxis"] = TM.N_("Direction of the moonlight"),
        ["moonAltitude"] = TM.N_("How high the moon climbs"), ["moonLongitude"] = TM.N_("Where the moon rises"),
        ["moonLightContrast"] = TM.N_("Tint of the moonlight"),
        ["moonLightIntensity"] = TM.N_("Strength of the moonlight"), ["moonFlareBrightness"] = TM.N_("Glints of the moon"),
        ["cloudsHeight"] = TM.N_("Height of the clouds"), ["cloudsOffset"] = TM.N_("Shape of the clouds"),
        ["cloudsRotationSpeed"] = TM.N_("Speed of the clouds"),
        ["useFog"] = TM.N_("Fog"), ["fogDensity"] = TM.N_("Density of the fog"), ["exposure"] = TM.N_("Brightness of the sky"),
    };

    Theme? theme;
    SettingsToggle? realTime;
    /// <summary>
    /// The label without the clock, kept because Update rewrites the label each frame and would
    /// otherwise append one time after another.
    /// </summary>
    string realTimeText = "";
    bool isOld;

    public required Text Title { get; set; }

    /// <summary>The parent of the widgets.</summary>
    public required SceneObject Widgets { get; set; }

    public required ThemeClock Clock { get; set; }

    public required SettingsToggle ToggleTemplate { get; set; }

    public required SettingsSlider SliderTemplate { get; set; }

    public required SettingsDuration DurationTemplate { get; set; }

    public required SettingsDropdown ChoiceTemplate { get; set; }

    public required SettingsColor ColorTemplate { get; set; }

    public void Initialize(Theme theme)
    {
        this.theme = theme;
        Title.Value = TM._(theme.DisplayName);
        theme.GroupsChanged += NoteGroups;
        Clock.Initialize(theme.Cycle);
        Refresh();
    }

    public void OnSettingChanged(string key, object? value)
    {
        if (theme.OrNull() is not { } shown || value is null)
            return;
        var cycle = shown.Cycle;
        // Read before Set, because a new length changes the common hour from which TimeOfDay is
        // derived.
        float now = cycle.TimeOfDay;
        // Reverses the conversions in Add: hour 12 becomes 12 / 0.24 = 50, noon on the cycle's
        // scale of 100, and whole seconds become a float again. A color with only three parts gets
        // an alpha of 1.
        shown.Set(key, value switch
        {
            float[] color => ThemeSettings.FromColor(color[0], color[1], color[2], color.Length > 3 ? color[3] : 1),
            float hour when key == "gameStartTime" => hour / 0.24f,
            int seconds when key == "cycleLength" => (float)seconds,
            _ => value,
        });
        // Show the selected hour, and keep it while the player changes the length of the day.
        if (shown.HasClock && key is "useDayNightCycle" or "useServerTime" or "gameStartTime" or "cycleLength")
            cycle.TimeOfDay = key == "cycleLength" ? now : cycle.InitialTimeOfDay;
    }

    protected override void OnDestroy()
    {
        if (theme.OrNull() is not { } shown)
            return;
        shown.GroupsChanged -= NoteGroups;
        // The cycle lives on with the theme, so the offset or pause set through this menu must not
        // stay in it.
        shown.Cycle.Rejoin();
    }

    protected override void Update()
    {
        if (theme == null)
        {
            // The owner has replaced or removed it in another window.
            FindAbove<IUIStack>()?.Close(Object);
            // Returning here keeps Refresh from reading a theme that is gone.
            return;
        }
        if (isOld)
            Refresh();
        // Refresh destroys the old toggle without clearing the field, so OrNull skips it when no
        // new one was made. Without a game, the time shown is UTC.
        if (realTime.OrNull() is { } toggle)
            toggle.Label.Value = $"{realTimeText} ({DateTime.UtcNow.AddHours(QBGameControllerBase.GameOrNull?.TimeZone ?? 0):HH:mm:ss})";
    }

    /// <summary>Refreshes later, because the widget that caused this is still in use.</summary>
    void NoteGroups() => isOld = true;

    void Refresh()
    {
        isOld = false;
        // Loops over a copy, because destroying widgets can change Children.
        foreach (var widget in Widgets.Children.ToArray())
            widget.Destroy();
        foreach (var attribute in theme!.ActiveAttributes)
            Add(attribute);
        Clock.Object.SetActive(theme.HasClock);
    }

    void Add(ThemeAttribute attribute)
    {
        var (key, setting, text) = (attribute.Key, attribute.Setting, TM._(names[attribute.Key]));
        // The type of the value selects the widget, and the key singles out two floats that need
        // other units. A value of any other type gets no widget.
        switch (attribute.Value)
        {
            case bool isOn:
                var toggle = Make(ToggleTemplate);
                toggle.Initialize(key, text, isOn);
                if (key == "useServerTime")
                    (realTime, realTimeText) = (toggle, text);
                break;
            case int preset:
                // The value of a choice is its position in ColorPresets, the same index by which
                // the cycle finds its colors.
                Make(ChoiceTemplate).Initialize(key, text, preset,
                    [.. theme!.Cycle.ColorPresets.Select((colors, i) => (i, TM._(colors.Name)))]);
                break;
            case DataDictionary color:
                float[] parts = [(float)color["Red"]!, (float)color["Green"]!, (float)color["Blue"]!, (float)color["Alpha"]!];
                // Only objects in the sky can be transparent, not the sky itself.
                Make(ColorTemplate).Initialize(key, text, key.EndsWith("Tint") ? parts : parts[..3], darkest: 0, faintest: 0);
                break;
            case float seconds when key == "cycleLength":
                // The theme holds a float, but this widget works in whole seconds, so fractions
                // are cut off.
                Make(DurationTemplate).Initialize(key, text, (int)seconds, ((int)setting.Min, (int)setting.Max));
                break;
            case float hour when key == "gameStartTime":
                // Converts the scale of 100 to hours: 50 * 0.24 = 12.
                Make(SliderTemplate).Initialize(key, text, MathF.Round(hour * 0.24f, 1), (0, 24), 0.5f);
                break;
            case float number:
                float range = setting.Max - setting.Min;
                // The step grows with the range: a range of 0.05 gives 0.001, 2 gives 0.01, 20
                // gives 0.1 and 100 gives 1.
                Make(SliderTemplate).Initialize(key, text, MathF.Round(number, 3), (setting.Min, setting.Max),
                    range < 0.1f ? 0.001f : range <= 2 ? 0.01f : range <= 20 ? 0.1f : 1);
                break;
        }
    }

    T Make<T>(T template) where T : Component => template.Object.Copy(Widgets).Get<T>()!;
}
