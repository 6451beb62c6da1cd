namespace Pavuro.Client.Themes;

/// <summary>The colors of a whole day: those of the sky, the stars, the sun and the moon, and their light.</summary>
public sealed class SkyColors : Asset
{
    static readonly float[] hours = [0, 20, 25, 30, 50, 80, 85, 90, 100];

    readonly Curve[] top, bottom, sunTint, sunLight;
    readonly Curve stars, sunIntensity, moonShown, moonIntensity;
    readonly Color moonTint, moonLight;

    /// <param name="name">Not translated yet.</param>
    /// <param name="moonIntensity">The intensity at midnight.</param>
    /// <param name="moonStays">Whether the moon is as visible by day as at night.</param>
    /// <param name="keys">At the hours 0, 20, 25, 30, 50, 80, 85 and 90. The sun is only fully up from 30 to 80.</param>
    public SkyColors(string name, Color moonTint, Color moonLight, float moonIntensity, bool moonStays, params SkyKey[] keys)
    {
        (Name, this.moonTint, this.moonLight) = (name, moonTint, moonLight);
        (top, bottom) = (Channels(keys, key => key.Top), Channels(keys, key => key.Bottom));
        sunTint = Channels(keys, key => key.SunTint);
        // At night, the light keeps the color of the last or next sunlight.
        SkyKey dawn = keys[2], dusk = keys[6];
        sunLight = Channels([dusk, dawn, dawn, keys[3], keys[4], keys[5], dusk, dusk], key => key.SunLight);
        (stars, sunIntensity) = (Through(keys, key => key.Stars), Through(keys, key => key.SunIntensity));
        // Sun and moon have the same intensity at dawn and dusk, when they replace each other.
        this.moonIntensity = At(moonIntensity, moonIntensity * 0.85f, SkyKey.Twilight, 0, 0, 0, SkyKey.Twilight,
            moonIntensity * 0.85f, moonIntensity);
        moonShown = moonStays ? Curve.Constant(1) : At(1, 1, 0.5f, 0, 0, 0, 0.5f, 1, 1);
    }

    public Color GetTop(float hour) => Read(top, hour);

    public Color GetBottom(float hour) => Read(bottom, hour);

    /// <summary>The visibility of the stars, from 0 to 1.</summary>
    public float GetStars(float hour) => stars.Evaluate(hour);

    public (Color Tint, Color Light, float Intensity) GetSun(float hour) =>
        (Read(sunTint, hour), Read(sunLight, hour), sunIntensity.Evaluate(hour));

    public (Color Tint, Color Light, float Intensity) GetMoon(float hour) =>
        (moonTint * moonShown.Evaluate(hour), moonLight, moonIntensity.Evaluate(hour));

    static Curve[] Channels(SkyKey[] keys, Func<SkyKey, Color> color) =>
        [Through(keys, key => color(key).R), Through(keys, key => color(key).G), Through(keys, key => color(key).B)];

    static Color Read(Curve[] channels, float hour) =>
        new(channels[0].Evaluate(hour), channels[1].Evaluate(hour), channels[2].Evaluate(hour));

    /// <summary>The day ends with the same values as it began.</summary>
    static Curve Through(SkyKey[] keys, Func<SkyKey, float> value) => At([.. keys.Select(value), value(keys[0])]);

    static Curve At(params float[] values) => Curve.Smooth([.. hours.Zip(values)]);
}

/// <summary>A sky at a certain hour.</summary>
/// <param name="Stars">The visibility of the stars, from 0 to 1.</param>
public readonly record struct SkyKey(Color Top, Color Bottom, float Stars, Color SunTint, Color SunLight, float SunIntensity)
{
    /// <summary>The intensity at which sun and moon replace each other.</summary>
    internal const float Twilight = 0.25f;

    /// <summary>Dawn or dusk, with the sun half visible.</summary>
    public SkyKey(Color top, Color bottom, float stars, Color sunLight) : this(top, bottom, stars, sunLight * 0.5f, sunLight, Twilight)
    {
    }

    /// <summary>Night, without the sun.</summary>
    public SkyKey(Color top, Color bottom, float stars) : this(top, bottom, stars, Color.Black, default, 0)
    {
    }
}
