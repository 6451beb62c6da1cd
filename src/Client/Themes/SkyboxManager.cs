namespace Pavuro.Client.Themes;

/// <summary>
/// The sky of worlds without a theme: a clear afternoon, unless sky cubes want something else. Several share it, and a change takes some
/// seconds. Switched off while a theme has the sky.
/// </summary>
public sealed class SkyboxManager : Component
{
    /// <summary>How fast one sky becomes another: ever faster, and as good as done after the last of these seconds.</summary>
    const float BlendSpeed = 0.15f, BlendSeconds = 7;

    /// <summary>A new sky cube says the same as none.</summary>
    static readonly SkySetting usual = new(new(95 / 255f, 180 / 255f, 254 / 255f), 80, 0.007f);

    readonly List<QBSkybox> cubes = [];
    SkySetting from = usual, to = usual;
    float since = BlendSeconds;
    bool hasBegun;
    float sunHeight, sunIntensity;
    Color top, bottom;

    /// <summary>As the scene has it.</summary>
    public Material Sky { get; set; } = null!;

    public Light Sun { get; set; } = null!;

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
        (sunHeight, sunIntensity) = (Sun.Transform.LocalAngles.X, Sun.Intensity);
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
        var sum = new SkySetting(default, 0, 0);
        int count = 0;
        foreach (var cube in cubes)
        {
            if (!cube.InputState)
                continue;
            sum = SkySetting.Lerp(sum, cube.Setting, 1f / ++count);
        }
        return count == 0 ? usual : sum;
    }

    /// <summary>What differs from the usual sky differs from the scene's as much.</summary>
    void Show(SkySetting setting)
    {
        var (color, angle, fog) = setting;
        // It rises at 0 and sets at 180.
        float height = angle <= usual.SunAngle ? angle / usual.SunAngle * sunHeight
            : sunHeight + (angle - usual.SunAngle) / (180 - usual.SunAngle) * (180 - sunHeight);
        float day = Math.Clamp((90 - MathF.Abs(angle - 90)) / usual.SunAngle, 0, 1);
        Sun.Transform.LocalAngles = Sun.Transform.LocalAngles with { X = height };
        Sun.Intensity = sunIntensity * day;
        Color tint = new(color.R / usual.Color.R, color.G / usual.Color.G, color.B / usual.Color.B);
        Air.Show(Sky, Clamped(top * tint), Clamped(bottom * tint), day, fog);
        Atmosphere.Fog = true;
        Sky.SetMatrix("sunMatrix", Sun.Transform.WorldToLocal);
    }

    static Color Clamped(Color color) => new(Math.Min(color.R, 1), Math.Min(color.G, 1), Math.Min(color.B, 1));
}

/// <summary>What a sky cube can say.</summary>
/// <param name="SunAngle">In degrees, from sunrise over noon to sunset at 180.</param>
readonly record struct SkySetting(Color Color, float SunAngle, float FogDensity)
{
    public static SkySetting Lerp(SkySetting a, SkySetting b, float t) =>
        new(Color.Lerp(a.Color, b.Color, t), Numbers.Lerp(a.SunAngle, b.SunAngle, t), Numbers.Lerp(a.FogDensity, b.FogDensity, t));
}
