namespace Pavuro.Client.Themes;

/// <summary>
/// The sun or moon of a theme. Its light has a minimum angle, because flat light makes shadows too long. It rotates in small steps, because
/// each step renders all shadows again.
/// </summary>
public sealed class CelestialBody : Component
{
    const float MinLightAngle = 20;

    /// <summary>Converts the theme's values to those of the game's lights.</summary>
    const float LightShare = 0.72f, MaxShadow = 0.9f;

    /// <summary>The intensity at which sun and moon replace each other. At this intensity, there are no shadows.</summary>
    const float Twilight = 0.25f;

    /// <summary>In degrees, while the sun or moon is moving.</summary>
    const float LightStep = 0.1f;

    Vector3 lightAngles = new(float.NaN), wantedAngles;

    // Separate objects, because they have different directions.

    public required Light Light { get; set; }

    public required LensFlare Flare { get; set; }

    /// <summary>The sun or moon appears in the direction from which this transform looks.</summary>
    public Transform Place => Flare.Transform;

    /// <summary>Darker colors are more transparent.</summary>
    public Color Tint { get; set; }

    /// <summary>The apparent size in the sky; 1 is normal.</summary>
    public float Size { get; set; }

    public Color LightColor { get; private set; }

    public float Intensity { get; private set; }

    public float FlareBrightness { get; set; }

    /// <summary>The position in themes without a day cycle: from -1 to 1, which is overhead, and in degrees.</summary>
    public float Height { get; set; }

    /// <inheritdoc cref="Height"/>
    public float Axis { get; set; }

    /// <summary>The share of the tint in its light, and the intensity high above the clouds.</summary>
    public float Contrast { get; set; }

    /// <inheritdoc cref="Contrast"/>
    public float FullIntensity { get; set; }

    /// <summary>Places it for themes without a day cycle.</summary>
    /// <param name="cloudsHeight">Below the clouds, it gives no light.</param>
    public void StandStill(float cloudsHeight)
    {
        Place.LocalAngles = new(Math.Clamp(Height, -1, 1) * 90, Axis, 0);
        // Lowered clouds don't allow light from below the horizon.
        float above = Height - Math.Max(0, cloudsHeight);
        SetLight(Color.Lerp(Color.White, Tint, Contrast), FullIntensity * Math.Clamp((above + 0.05f) * 10, 0, 1));
    }

    public void SetLight(Color color, float intensity) => (LightColor, Intensity) = (color, intensity);

    /// <summary>Applies its light to the world.</summary>
    public void Shine()
    {
        (Light.Color, Light.Intensity) = (LightColor, Intensity * LightShare);
        Light.ShadowStrength = MaxShadow * Math.Clamp((Intensity - Twilight) * 10, 0, 1);
        (Flare.Color, Flare.Brightness) = (LightColor, Intensity * FlareBrightness);
        Flare.Enabled = Flare.Brightness > 0.001f;

        var angles = Rotations.ToAngles(Place.Rotation);
        angles = new(Math.Clamp(Numbers.AngleBetween(0, angles.X), MinLightAngle, 90), angles.Y, 0);
        bool rests = angles == wantedAngles;
        wantedAngles = angles;
        if (angles == lightAngles || !rests && Vector3.Distance(angles, lightAngles) < LightStep)
            return;
        lightAngles = angles;
        Light.Transform.Rotation = Rotations.FromAngles(angles);
    }
}
