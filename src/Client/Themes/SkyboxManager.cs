namespace Pavuro.Client.Themes;

/// <summary>
/// The sky of worlds without a theme: a clear afternoon, unless sky cubes change it. If there are several, it is their average. Changes
/// take a few seconds. Disabled while a theme controls the sky.
/// </summary>
public sealed class SkyboxManager : Component
{
    /// <summary>The speed of transitions, which accelerate. They are practically complete after the given seconds.</summary>
    const float BlendSpeed = 0.15f, BlendSeconds = 7;

    /// <summary>
    /// How much the top of the sky differs from the given color. The horizon doesn't differ, because distant land fades into it.
    /// </summary>
    const float Contrast = 0.1f;

    /// <summary>If the color differs from the default by at least this distance, the scene's own sky isn't used anymore.</summary>
    const float OwnFrom = 0.2f;

    /// <summary>The same values as those of a new sky cube. With them, the sun keeps its position from the scene.</summary>
    static readonly SkySetting usual = new(new(95 / 255f, 180 / 255f, 254 / 255f), 80, 0.007f);

    readonly List<QBSkybox> cubes = [];
    SkySetting from, to;
    float since = BlendSeconds;
    bool hasBegun;
    Vector3 sunPlace;
    float sunIntensity;
    Color top, bottom;

    /// <summary>The material from the scene.</summary>
    public required Material Sky { get; set; }

    public required Light Sun { get; set; }

    SkySetting Now => since >= BlendSeconds ? to : SkySetting.Lerp(from, to, 1 - MathF.Exp(-BlendSpeed * since * since));

    /// <summary>Called when the world is complete. Shows the sky of its cubes without a transition.</summary>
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

    /// <summary>Called when a cube's settings have changed, or its links have switched it.</summary>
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

    /// <summary>
    /// Uses the given color. Close to the default color, blends with the scene's own sky, which is a deeper blue at the top.
    /// </summary>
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

    /// <summary>Bright skies give white light, dark ones light in their own color.</summary>
    static Color AmbientOf(Color sky)
    {
        float gray = sky.R * 0.299f + sky.G * 0.587f + sky.B * 0.114f, bright = gray * gray * (3 - 2 * gray);
        return Color.Lerp(sky, Color.White, bright) * (0.765f * (1 - bright) + 0.4f);
    }

    /// <summary>Moves each color channel away from the middle.</summary>
    static Color Overhead(Color color)
    {
        return new(Shift(color.R), Shift(color.G), Shift(color.B));

        static float Shift(float part) => Math.Clamp(part > 0.5f ? part + Contrast : part - Contrast, 0, 1);
    }
}

/// <summary>The settings of a sky cube.</summary>
/// <param name="SunAngle">In degrees, from sunrise (0) to sunset (180).</param>
readonly record struct SkySetting(Color Color, float SunAngle, float FogDensity)
{
    /// <summary>The resulting angle of the sun.</summary>
    public float SunHeight { get; init; }

    public static SkySetting Lerp(SkySetting a, SkySetting b, float t) =>
        new(Color.Lerp(a.Color, b.Color, t), Numbers.Lerp(a.SunAngle, b.SunAngle, t), Numbers.Lerp(a.FogDensity, b.FogDensity, t))
            { SunHeight = Numbers.Lerp(a.SunHeight, b.SunHeight, t) };
}
