namespace Pavuro.Client.Themes;

/// <summary>A theme's sky. While it is active, it controls the world's fog and light. Otherwise it only stores its values.</summary>
public sealed class ThemeSkybox : Component
{
    /// <summary>In degrees per second at speed 1.</summary>
    const float CloudsSpeed = 0.2f;

    /// <summary>Each theme uses a copy.</summary>
    public required Material SkyMaterial { get; set; }

    public Material Material { get; private set; } = null!;

    public required CelestialBody Sun { get; set; }

    public required CelestialBody Moon { get; set; }

    public Color TopColor { get; set; }

    public Color BottomColor { get; set; }

    public Color StarsTint { get; set; }

    /// <summary>How quickly stars appear above the haze at the horizon.</summary>
    public float StarsExtinction { get; set; }

    public float StarsTwinklingSpeed { get; set; }

    /// <summary>The height of their lower edge; 1 is overhead.</summary>
    public float CloudsHeight { get; set; }

    /// <summary>Selects the visible part of the clouds' texture.</summary>
    public float CloudsOffset { get; set; }

    public float CloudsRotationSpeed { get; set; }

    public bool FogEnabled { get; set; }

    public float FogDensity { get; set; }

    /// <summary>In meters, for linear fog.</summary>
    public float FogStartDistance { get; set; } = 10;

    /// <inheritdoc cref="FogStartDistance"/>
    public float FogEndDistance { get; set; } = 100;

    /// <summary>The brightness of the whole sky.</summary>
    public float Exposure { get; set; } = 1;

    /// <summary>
    /// Applied immediately, because a theme may be destroyed before the end of the frame. Its successor then has to overwrite all of its
    /// values.
    /// </summary>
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
        Material = SkyMaterial.Copy();
        IsActive = false;
    }

    protected override void OnDestroy() => Material.Destroy();

    protected override void LateUpdate()
    {
        if (IsActive)
            Show();
    }

    void Show()
    {
        Sun.Shine();
        Moon.Shine();
        Air.Show(Material, TopColor * Exposure, BottomColor * Exposure, Math.Max(Sun.Intensity, Moon.Intensity), FogDensity);
        (Atmosphere.Fog, Atmosphere.FogStart, Atmosphere.FogEnd) = (FogEnabled, FogStartDistance, FogEndDistance);
        SetBody(Sun, "_SunTint", "_SunSize", "sunMatrix");
        SetBody(Moon, "_MoonTint", "_MoonSize", "moonMatrix");
        Material.SetColor("_StarsTint", Covering(StarsTint));
        Material.SetFloat("_StarsExtinction", StarsExtinction);
        Material.SetFloat("_StarsTwinklingSpeed", StarsTwinklingSpeed);
        Material.SetFloat("_CloudsHeight", CloudsHeight);
        Material.SetFloat("_CloudsOffset", CloudsOffset);
        Material.SetFloat("_CloudsTurn", (float)(WorldDay.Present.Seconds * CloudsRotationSpeed * CloudsSpeed / 360 % 1));
    }

    void SetBody(CelestialBody body, string tint, string size, string place)
    {
        Material.SetColor(tint, Covering(body.Tint));
        Material.SetFloat(size, body.Size);
        Material.SetMatrix(place, body.Place.WorldToLocal);
    }

    /// <summary>Darker colors hide less of the sky.</summary>
    Color Covering(Color tint) => (tint * Exposure).WithAlpha(Math.Clamp(Math.Max(tint.R, Math.Max(tint.G, tint.B)), 0, 1) * tint.A);
}
