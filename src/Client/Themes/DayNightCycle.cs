using Pavuro.Client.Session;

namespace Pavuro.Client.Themes;

/// <summary>The day and night cycle of a theme's sky. Hours range from 0 to 100; 50 is noon.</summary>
public sealed class DayNightCycle : Component
{
    /// <summary>In seconds. Stored settings may contain shorter days.</summary>
    const float MinDayLength = 60;

    /// <summary>The owner's changes to the clock in the theme's menu: an offset, and the hour at which it was paused.</summary>
    float shift;
    float? stoppedAt;

    public required ThemeSkybox Skybox { get; set; }

    /// <summary>All presets. A theme selects one of them.</summary>
    public SkyColors[] ColorPresets { get; set; } = [];

    public int ColorPreset { get; set; }

    public Orbit SunOrbit { get; set; } = new(20, 90, -20, 200);

    public Orbit MoonOrbit { get; set; } = new(80, 30, -20, 200);

    /// <summary>The maximum height, and the direction of the path; in degrees.</summary>
    public float SunAltitude { get; set; }

    /// <inheritdoc cref="SunAltitude"/>
    public float SunLongitude { get; set; }

    /// <inheritdoc cref="SunAltitude"/>
    public float MoonAltitude { get; set; }

    /// <inheritdoc cref="SunAltitude"/>
    public float MoonLongitude { get; set; }

    /// <summary>
    /// Whether the time of day follows the players' real time. Changing this also resets the owner's changes to the clock.
    /// </summary>
    public bool UseServerTime
    {
        get;
        set
        {
            if (value != field)
                Rejoin();
            field = value;
        }
    }

    /// <summary>The hour at which rounds begin.</summary>
    public float InitialTimeOfDay { get; set; }

    /// <summary>In seconds.</summary>
    public float CycleLength { get; set; }

    public SkyColors Colors => ColorPresets[ColorPreset >= 0 && ColorPreset < ColorPresets.Length ? ColorPreset : 0];

    /// <summary>Setting it only changes the hour on this machine, until <see cref="Rejoin"/>.</summary>
    public float TimeOfDay
    {
        get => stoppedAt ?? Wrap(CommonTime + shift);
        set
        {
            stoppedAt = IsPaused ? value : null;
            shift = value - CommonTime;
            Show(value);
        }
    }

    public bool IsPaused
    {
        get => stoppedAt != null;
        set
        {
            if (value == IsPaused)
                return;
            float now = TimeOfDay;
            stoppedAt = value ? now : null;
            shift = now - CommonTime;
        }
    }

    /// <summary>The same for all players.</summary>
    float CommonTime => UseServerTime ? WorldDay.Present.GetHour(QBGameControllerBase.GameOrNull?.TimeZone ?? 0)
        : Wrap(InitialTimeOfDay + WorldDay.Present.Seconds * 100 / Math.Max(MinDayLength, CycleLength));

    /// <summary>Returns to the time that all players see.</summary>
    public void Rejoin() => (stoppedAt, shift) = (null, 0);

    protected override void Update() => Show(TimeOfDay);

    public void Show(float hour)
    {
        var colors = Colors;
        (Skybox.TopColor, Skybox.BottomColor) = (colors.GetTop(hour), colors.GetBottom(hour));
        Skybox.StarsTint = (Color.White * colors.GetStars(hour)).WithAlpha(1);
        Place(Skybox.Sun, SunOrbit, SunAltitude, SunLongitude, colors.GetSun(hour), hour);
        Place(Skybox.Moon, MoonOrbit, MoonAltitude, MoonLongitude, colors.GetMoon(hour), hour);
    }

    static void Place(CelestialBody body, Orbit orbit, float altitude, float longitude,
        (Color Tint, Color Light, float Intensity) colors, float hour)
    {
        body.Place.Rotation = orbit.GetRotation(hour, altitude, longitude);
        body.Tint = colors.Tint.WithAlpha(1);
        body.SetLight(colors.Light, colors.Intensity);
    }

    static float Wrap(double hour) => (float)((hour % 100 + 100) % 100);
}

/// <summary>
/// The path of the sun or moon: the hours at which it rises and sets, and its first and last angle. Before it rises again, it waits at the
/// first angle.
/// </summary>
public readonly record struct Orbit(float Rise, float Set, float Start, float End)
{
    /// <summary>The direction of its light.</summary>
    public Quaternion GetRotation(float hour, float altitude, float longitude)
    {
        float duration = Set + (Rise < Set ? 0 : 100) - Rise, since = (hour < Rise ? hour + 100 : hour) - Rise;
        float angle = Start + (End - Start) * (since < duration ? since / duration : 0);
        var (sin, cos) = MathF.SinCos(altitude * (MathF.PI / 180));
        var turn = Rotations.AngleAxis(longitude - 180, Vector3.UnitY) * Rotations.AngleAxis(angle, new(sin, cos, 0));
        // Remove the roll.
        return Rotations.FromAngles(Rotations.ToAngles(turn) with { Z = 0 });
    }
}
