namespace Pavuro.Client.Themes;

/// <summary>
/// The sky of worlds without a theme: a clear afternoon, unless sky cubes want something else. Several share it, and a change takes some
/// seconds. Switched off while a theme has the sky.
/// </summary>
public sealed class SkyboxManager : Component
{
    /// <summary>How fast one sky becomes another: ever faster, and as good as done after the last of these seconds.</summary>
    const float BlendSpeed = 0.15f, BlendSeconds = 7;

    /// <summary>How much the sky overhead differs from its colour. The horizon doesn't: there the land fades into it.</summary>
    const float Contrast = 0.1f;

    /// <summary>From this distance to the usual colour on, nothing of the scene's own sky is left.</summary>
    const float OwnFrom = 0.2f;

    /// <summary>A new sky cube says the same as none: then the sun stands where the scene has it.</summary>
    static readonly SkySetting usual = new(new(95 / 255f, 180 / 255f, 254 / 255f), 80, 0.007f);

    readonly List<QBSkybox> cubes = [];
    SkySetting from, to;
    float since = BlendSeconds;
    bool hasBegun;
    Vector3 sunPlace;
    float sunIntensity;
    Color top, bottom;

    /// <summary>As the scene has it.</summary>
    public required Material Sky { get; set; }

    public required Light Sun { get; set; }

    SkySetting Now => since >= BlendSeconds ? to : SkySetting.Lerp(from, to, 1 - MathF.Exp(-BlendSpeed * since * since));

    /// <summary>The world stands, and begins with the sky that its cubes want.</summary>
    public void Begin()
    {
        hasBegun = true;
        if (Enabled)
            ShowNow();
    }

    internal void Add(QBSkybox cube)
    {
        cubes.Add(cube);
        cube.IsUsed = Enabled;
        Refresh();
    }

    internal void Remove(QBSkybox cube)
    {
        cubes.Remove(cube);
        Refresh();
    }

    /// <summary>A cube says something else, or its links have switched it.</summary>
    internal void Refresh()
    {
        if (!hasBegun || !Enabled || FindSetting() is var wanted && wanted == to)
            return;
        (from, to, since) = (Now, wanted, 0);
    }

    protected override void OnCreate()
    {
        (top, bottom) = (Sky.GetColor("_TopColor"), Sky.GetColor("_BottomColor"));
        (sunPlace, sunIntensity) = (Sun.Transform.LocalAngles, Sun.Intensity);
    }

    protected override void OnEnable()
    {
        SetUsed(true);
        if (hasBegun)
            ShowNow();
    }

    protected override void OnDisable() => SetUsed(false);

    protected override void Update()
    {
        if (since >= BlendSeconds)
            return;
        since += Time.Delta;
        Show(Now);
    }

    void SetUsed(bool isUsed)
    {
        Sun.Enabled = isUsed;
        foreach (var cube in cubes)
            cube.IsUsed = isUsed;
    }

    void ShowNow()
    {
        (to, since) = (FindSetting(), BlendSeconds);
        Show(to);
    }

    SkySetting FindSetting()
    {
        var (sum, count) = (default(SkySetting), 0);
        foreach (var cube in cubes)
        {
            if (!cube.InputState)
                continue;
            sum = SkySetting.Lerp(sum, cube.Setting, 1f / ++count);
        }
        var mean = count == 0 ? usual : sum;
        return mean with { SunHeight = mean.SunAngle == usual.SunAngle ? sunPlace.X : mean.SunAngle };
    }

    /// <summary>The sky has the colour that it is given; only near the usual one it becomes the scene's own, with its blue above.</summary>
    void Show(SkySetting setting)
    {
        var (color, angle, fog) = setting;
        float day = Math.Clamp((90 - MathF.Abs(angle - 90)) / usual.SunAngle, 0, 1);
        Sun.Transform.LocalAngles = sunPlace with { X = setting.SunHeight };
        Sun.Intensity = sunIntensity * day;
        float own = Math.Min(Vector4.Distance(color.ToVector(), usual.Color.ToVector()) / OwnFrom, 1);
        Air.Show(Sky, Color.Lerp(top, Overhead(color), own), Color.Lerp(bottom, color, own), day, fog);
        Atmosphere.Fog = true;
        Atmosphere.Ambient = Color.Lerp(Atmosphere.Ambient, Air.NotBlack(AmbientOf(color)), own);
        Sky.SetMatrix("sunMatrix", Sun.Transform.WorldToLocal);
    }

    /// <summary>Bright skies shed white light, dark ones their own.</summary>
    static Color AmbientOf(Color sky)
    {
        float grey = sky.R * 0.299f + sky.G * 0.587f + sky.B * 0.114f, bright = grey * grey * (3 - 2 * grey);
        return Color.Lerp(sky, Color.White, bright) * (0.765f * (1 - bright) + 0.4f);
    }

    /// <summary>Each part as much farther from the middle.</summary>
    static Color Overhead(Color color)
    {
        return new(Shift(color.R), Shift(color.G), Shift(color.B));

        static float Shift(float part) => Math.Clamp(part > 0.5f ? part + Contrast : part - Contrast, 0, 1);
    }
}

/// <summary>What a sky cube can say.</summary>
/// <param name="SunAngle">In degrees, from sunrise over noon to sunset at 180.</param>
readonly record struct SkySetting(Color Color, float SunAngle, float FogDensity)
{
    /// <summary>Where the sun stands for it.</summary>
    public float SunHeight { get; init; }

    public static SkySetting Lerp(SkySetting a, SkySetting b, float t) =>
        new(Color.Lerp(a.Color, b.Color, t), Numbers.Lerp(a.SunAngle, b.SunAngle, t), Numbers.Lerp(a.FogDensity, b.FogDensity, t))
            { SunHeight = Numbers.Lerp(a.SunHeight, b.SunHeight, t) };
}
