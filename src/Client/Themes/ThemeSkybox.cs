namespace Pavuro.Client.Themes;

/// <summary>The sky of a theme. While it is active it gives the world its fog and light; else it only keeps what it is told.</summary>
public sealed class ThemeSkybox : Component
{
    /// <summary>In degrees a second, at speed 1.</summary>
    const float CloudsSpeed = 0.2f;

    Material sky = null!;

    /// <summary>The theme's own is a copy.</summary>
    public Material SkyMaterial { get; set; } = null!;

    public SkyBody Sun { get; set; } = null!;

    public SkyBody Moon { get; set; } = null!;

    public Color TopColor { get; set; }

    public Color BottomColor { get; set; }

    public Color StarsTint { get; set; }

    /// <summary>How soon stars come out of the haze over the horizon.</summary>
    public float StarsExtinction { get; set; }

    public float StarsTwinklingSpeed { get; set; }

    /// <summary>Of their lower edge; 1 is overhead.</summary>
    public float CloudsHeight { get; set; }

    /// <summary>Which part of their picture is seen.</summary>
    public float CloudsOffset { get; set; }

    public float CloudsRotationSpeed { get; set; }

    public bool FogEnabled { get; set; }

    public float FogDensity { get; set; }

    /// <summary>Makes all of the sky lighter or darker.</summary>
    public float Exposure { get; set; } = 1;

    /// <summary>The theme may be gone by the end of the frame: whoever takes its place writes anew what this one wrote.</summary>
    public bool IsActive
    {
        get;
        set
        {
            field = value;
            Sun.Object.ActiveSelf = Moon.Object.ActiveSelf = value;
            if (value)
                Show();
        }
    }

    protected override void OnCreate()
    {
        sky = SkyMaterial.Copy();
        IsActive = false;
    }

    protected override void OnDestroy() => sky.Destroy();

    protected override void LateUpdate()
    {
        if (IsActive)
            Show();
    }

    void Show()
    {
        Sun.Shine();
        Moon.Shine();
        Air.Show(sky, TopColor * Exposure, BottomColor * Exposure, Math.Max(Sun.Intensity, Moon.Intensity), FogDensity);
        Atmosphere.Fog = FogEnabled;
        SetBody(Sun, "_SunTint", "_SunSize", "sunMatrix");
        SetBody(Moon, "_MoonTint", "_MoonSize", "moonMatrix");
        sky.SetColor("_StarsTint", Covering(StarsTint));
        sky.SetFloat("_StarsExtinction", StarsExtinction);
        sky.SetFloat("_StarsTwinklingSpeed", StarsTwinklingSpeed);
        sky.SetFloat("_CloudsHeight", CloudsHeight);
        sky.SetFloat("_CloudsOffset", CloudsOffset);
        sky.SetFloat("_CloudsTurn", (float)(WorldDay.Present.Seconds * CloudsRotationSpeed * CloudsSpeed / 360 % 1));
    }

    void SetBody(SkyBody body, string tint, string size, string place)
    {
        sky.SetColor(tint, Covering(body.Tint));
        sky.SetFloat(size, body.Size);
        sky.SetMatrix(place, body.Place.WorldToLocal);
    }

    /// <summary>What is darker hides less of the sky.</summary>
    Color Covering(Color tint) => (tint * Exposure).WithAlpha(Math.Clamp(Math.Max(tint.R, Math.Max(tint.G, tint.B)), 0, 1));
}
