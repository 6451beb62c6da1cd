using Pavuro.Client.Session;

namespace Pavuro.Client.Themes;

/// <summary>
/// The sky, light and fog of a world, with all settings that its owner can change (<see cref="ThemeSettings"/>). Changes are visible
/// immediately, and are written to the settings given to <see cref="Begin"/>.
/// </summary>
public sealed class Theme : Component
{
    ThemeAttribute[] attributes = [];
    DataDictionary settings = [];
    ThemeGroups groups;

    // The following properties are set by the template.

    /// <summary>Identifies the theme in worlds and in the shop.</summary>
    public string Identifier { get; set; } = "";

    /// <summary>Not translated yet.</summary>
    public string DisplayName { get; set; } = "";

    /// <inheritdoc cref="DisplayName"/>
    public string Description { get; set; } = "";

    /// <summary>Settings that differ from the defaults.</summary>
    public DataDictionary Own { get; set; } = [];

    /// <summary>The hour of the theme's image, also used if there is no day cycle.</summary>
    public float StillHour { get; set; }

    /// <summary>Whether sky cubes are disabled while this theme is shown.</summary>
    public bool OverridesSkyboxes { get; set; } = true;

    public required ThemeSkybox Skybox { get; set; }

    public required DayNightCycle Cycle { get; set; }

    /// <summary>Raised when other settings apply than before.</summary>
    public event Action? GroupsChanged;

    public DataDictionary Settings => settings;

    /// <summary>The settings that currently apply.</summary>
    public IEnumerable<ThemeAttribute> ActiveAttributes => attributes.Where(attribute => groups.HasFlag(attribute.Groups));

    /// <summary>Whether the owner can preview any hour.</summary>
    public bool HasClock => groups.HasFlag(ThemeGroups.DayNightCycleOn | ThemeGroups.RealTimeOff);

    /// <summary>Replaces the default sky of worlds without a theme.</summary>
    public bool IsActive
    {
        get => Skybox.IsActive;
        set
        {
            if (OverridesSkyboxes)
                QBGameControllerBase.SkyboxManager.OrNull()?.Enabled = !value;
            Skybox.IsActive = value;
        }
    }

    /// <summary>Applies the settings and writes later changes to them. Missing values stay unchanged.</summary>
    public void Begin(DataDictionary settings)
    {
        this.settings = settings;
        if (attributes.Length == 0)
            attributes = CreateAttributes();
        foreach (var attribute in attributes)
            if (ThemeSettings.Fit(attribute.Setting, settings.GetValueOrDefault(attribute.Key)) is { } value)
                attribute.Value = value;
        groups = ThemeGroups.None;
        foreach (var attribute in attributes.Where(attribute => attribute.Groups == ThemeGroups.None))
            Set(attribute, attribute.Value);
        ShowNow();
    }

    /// <param name="key">A setting that currently applies.</param>
    /// <param name="value">Has the type of the setting. Colors have the stored format.</param>
    public void Set(string key, object value) => Set(ActiveAttributes.First(attribute => attribute.Key == key), value);

    void Set(ThemeAttribute attribute, object value)
    {
        value = value switch
        {
            float number => Math.Clamp(number, attribute.Setting.Min, attribute.Setting.Max),
            // Copied, because received changes modify colors in place.
            DataDictionary color => HashtableFunctions.DeepCopyHashTable(color),
            _ => value,
        };
        attribute.Value = settings[attribute.Key] = value;
        attribute.Apply(value);
        ShowNow();
    }

    /// <summary>Applies all changes to the sky immediately, not in the next frame.</summary>
    void ShowNow()
    {
        if (groups.HasFlag(ThemeGroups.DayNightCycleOn))
            Cycle.Show(Cycle.TimeOfDay);
        else
            StandStill();
    }

    void StandStill()
    {
        Skybox.Sun.StandStill(Skybox.CloudsHeight);
        Skybox.Moon.StandStill(Skybox.CloudsHeight);
    }

    /// <summary>Enables one of two groups, and applies the settings that only count in that group.</summary>
    void Choose(bool isFirst, ThemeGroups first, ThemeGroups second)
    {
        var before = groups;
        groups = groups & ~(first | second) | (isFirst ? first : second);
        foreach (var attribute in attributes)
            if (!before.HasFlag(attribute.Groups) && groups.HasFlag(attribute.Groups))
                Set(attribute, attribute.Value);
        if (before != groups)
            GroupsChanged?.Invoke();
    }

    ThemeAttribute[] CreateAttributes()
    {
        const ThemeGroups Always = ThemeGroups.None, Moving = ThemeGroups.DayNightCycleOn, Still = ThemeGroups.DayNightCycleOff;
        const ThemeGroups OwnTime = Moving | ThemeGroups.RealTimeOff;
        var (sun, moon) = (Skybox.Sun, Skybox.Moon);
        var usual = FindStill();
        return
        [
            Bind("useDayNightCycle", Always, (bool moves) =>
            {
                Cycle.Enabled = moves;
                Choose(moves, Moving, Still);
            }),
            Bind("useServerTime", Moving, (bool isReal) =>
            {
                Cycle.UseServerTime = isReal;
                Choose(isReal, ThemeGroups.RealTimeOn, ThemeGroups.RealTimeOff);
            }),
            Bind("colorPresetIndex", Moving, (int preset) => Cycle.ColorPreset = preset),
            Bind("gameStartTime", OwnTime, (float hour) => Cycle.InitialTimeOfDay = hour),
            Bind("cycleLength", OwnTime, (float seconds) => Cycle.CycleLength = seconds),
            Bind("topColor", Still, (DataDictionary color) => Skybox.TopColor = ToColor(color)),
            Bind("bottomColor", Still, (DataDictionary color) => Skybox.BottomColor = ToColor(color)),
            Bind("starsTint", Still, (DataDictionary color) => Skybox.StarsTint = ToColor(color)),
            Bind("starsExtinction", Always, (float speed) => Skybox.StarsExtinction = speed),
            Bind("starsTwinklingSpeed", Always, (float speed) => Skybox.StarsTwinklingSpeed = speed),
            Bind("sunTint", Still, (DataDictionary color) => sun.Tint = ToColor(color)),
            Bind("sunSize", Always, (float size) => sun.Size = size),
            Bind("sunHeight", Still, (float height) => sun.Height = height),
            Bind("sunAxis", Still, (float degrees) => sun.Axis = degrees),
            Bind("sunAltitude", Moving, (float degrees) => Cycle.SunAltitude = degrees),
            Bind("sunLongitude", Moving, (float degrees) => Cycle.SunLongitude = degrees),
            Bind("sunLightContrast", Still, (float share) => sun.Contrast = share),
            Bind("sunLightIntensity", Still, (float intensity) => sun.FullIntensity = intensity),
            Bind("sunFlareBrightness", Always, (float brightness) => sun.FlareBrightness = brightness),
            Bind("moonTint", Still, (DataDictionary color) => moon.Tint = ToColor(color)),
            Bind("moonSize", Always, (float size) => moon.Size = size),
            Bind("moonHeight", Still, (float height) => moon.Height = height),
            Bind("moonAxis", Still, (float degrees) => moon.Axis = degrees),
            Bind("moonAltitude", Moving, (float degrees) => Cycle.MoonAltitude = degrees),
            Bind("moonLongitude", Moving, (float degrees) => Cycle.MoonLongitude = degrees),
            Bind("moonLightContrast", Still, (float share) => moon.Contrast = share),
            Bind("moonLightIntensity", Still, (float intensity) => moon.FullIntensity = intensity),
            Bind("moonFlareBrightness", Always, (float brightness) => moon.FlareBrightness = brightness),
            Bind("cloudsHeight", Always, (float height) => Skybox.CloudsHeight = height),
            Bind("cloudsOffset", Always, (float place) => Skybox.CloudsOffset = place),
            Bind("cloudsRotationSpeed", Always, (float speed) => Skybox.CloudsRotationSpeed = speed),
            Bind("useFog", Always, (bool isFoggy) =>
            {
                Skybox.FogEnabled = isFoggy;
                Choose(isFoggy, ThemeGroups.FogEnabled, ThemeGroups.FogDisabled);
            }),
            Bind("fogDensity", ThemeGroups.FogEnabled, (float density) => Skybox.FogDensity = density),
            Bind("exposure", Always, (float exposure) => Skybox.Exposure = exposure),
        ];

        ThemeAttribute Bind<T>(string key, ThemeGroups groups, Action<T> apply) where T : notnull =>
            new(ThemeSettings.All.Find(key)!, groups, value => apply((T)value)) { Value =
                Own.GetValueOrDefault(key) ?? usual.GetValueOrDefault(key) ?? ThemeSettings.All.Find(key)!.Value };
    }

    /// <summary>Default values without a day cycle, from the hour of the theme's image.</summary>
    DataDictionary FindStill()
    {
        Cycle.ColorPreset = Get<int>("colorPresetIndex");
        (Cycle.SunAltitude, Cycle.SunLongitude) = (Get<float>("sunAltitude"), Get<float>("sunLongitude"));
        (Cycle.MoonAltitude, Cycle.MoonLongitude) = (Get<float>("moonAltitude"), Get<float>("moonLongitude"));
        Cycle.Show(StillHour);
        var still = new DataDictionary
        {
            ["topColor"] = FromColor(Skybox.TopColor), ["bottomColor"] = FromColor(Skybox.BottomColor),
            ["starsTint"] = FromColor(Skybox.StarsTint),
        };
        Add("sun", Skybox.Sun);
        Add("moon", Skybox.Moon);
        return still;

        T Get<T>(string key) => (T)(Own.GetValueOrDefault(key) ?? ThemeSettings.All.Find(key)!.Value);

        void Add(string name, CelestialBody body)
        {
            var angles = Rotations.ToAngles(body.Place.Rotation);
            still[name + "Height"] = Numbers.AngleBetween(0, angles.X) / 90;
            still[name + "Axis"] = angles.Y;
            still[name + "Tint"] = FromColor(body.Intensity > 0 ? body.LightColor : body.Tint);
            still[name + "LightContrast"] = 1f;
            still[name + "LightIntensity"] = body.Intensity;
        }
    }

    static Color ToColor(DataDictionary color) =>
        new((float)color["Red"]!, (float)color["Green"]!, (float)color["Blue"]!, (float)color["Alpha"]!);

    static DataDictionary FromColor(Color color) => ThemeSettings.FromColor(color.R, color.G, color.B);
}
