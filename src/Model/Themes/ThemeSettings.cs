namespace Pavuro.Model;

/// <summary>
/// The theme settings that owners of worlds can change, in the order of the menu. Colors are nested tables, and times of day are from 0 to
/// 100, where 50 is noon.
/// </summary>
public static class ThemeSettings
{
    static readonly DataDictionary gray = FromColor(0.5f, 0.5f, 0.5f);

    /// <summary>With default values for themes that don't set them.</summary>
    public static readonly ObjectSettings All = new()
    {
        { "useDayNightCycle", true }, { "useServerTime", false }, { "colorPresetIndex", 0, 0, 6 }, { "gameStartTime", 50f, 0, 100 },
        { "cycleLength", 600f, 60, 7200 },
        { "topColor", FromColor(0.247f, 0.318f, 0.561f) }, { "bottomColor", FromColor(0.773f, 0.455f, 0.682f) }, { "starsTint", gray },
        { "starsExtinction", 2f, 0, 5 }, { "starsTwinklingSpeed", 4f, 0, 10 },
        { "sunTint", gray }, { "sunSize", 1f, 0, 20 }, { "sunHeight", 0.5f, -1, 1 }, { "sunAxis", 0f, 0, 360 },
        { "sunAltitude", 45f, 10, 90 }, { "sunLongitude", 165f, 0, 360 },
        { "sunLightContrast", 0.5f, 0, 1 }, { "sunLightIntensity", 1f, 0, 2 }, { "sunFlareBrightness", 0.3f, 0, 1 },
        { "moonTint", gray }, { "moonSize", 1f, 0, 20 }, { "moonHeight", -0.5f, -1, 1 }, { "moonAxis", 0f, 0, 360 },
        { "moonAltitude", 45f, 10, 90 }, { "moonLongitude", 165f, 0, 360 },
        { "moonLightContrast", 0.5f, 0, 1 }, { "moonLightIntensity", 1f, 0, 2 }, { "moonFlareBrightness", 0.3f, 0, 1 },
        { "cloudsHeight", 0f, -0.5f, 0.5f }, { "cloudsOffset", 0.2f, 0, 1 }, { "cloudsRotationSpeed", 1f, -5, 5 },
        { "useFog", true }, { "fogDensity", 0.007f, 0, 0.05f }, { "exposure", 1f, 0, 2 },
    };

    public static DataDictionary FromColor(float red, float green, float blue, float alpha = 1) => new()
    {
        ["Red"] = red, ["Green"] = green, ["Blue"] = blue, ["Alpha"] = alpha,
    };

    /// <summary>Whether these settings are valid. Omitted settings use the theme's values.</summary>
    public static bool Allow(DataDictionary settings) =>
        settings.All(entry => All.Find(entry.Key) is { } setting && Allows(setting, entry.Value));

    /// <summary>Limits a stored value to the valid range. Returns null if it isn't a valid setting.</summary>
    public static object? Fit(ObjectSetting setting, object? value)
    {
        if (value is float number && float.IsFinite(number))
            value = Math.Clamp(number, setting.Min, setting.Max);
        else if (value is DataDictionary color && color.Values.All(part => part is float and not float.NaN))
        {
            var fitting = new DataDictionary(color.Count);
            foreach (var (part, strength) in color)
                fitting[part] = Math.Clamp((float)strength!, 0, 1);
            value = fitting;
        }
        return Allows(setting, value) ? value : null;
    }

    /// <inheritdoc cref="Allow"/>
    public static bool Allows(ObjectSetting setting, object? value) => setting.Allows(value)
        && (value is not DataDictionary color || color.Count == gray.Count && color.Values.All(part => part is >= 0f and <= 1f));
}
