namespace Pavuro.Client.Themes;

/// <summary>
/// The sun or the moon of a theme. Its light never falls flatter than shadows can bear, and turns in small steps, for the shade of a whole
/// world is drawn anew each time.
/// </summary>
public sealed class SkyBody : Component
{
    const float FlattestLight = 20;

    /// <summary>Of the theme's numbers, in those of the game's light.</summary>
    const float LightShare = 0.72f, DarkestShade = 0.9f;

    /// <summary>So strong are sun and moon when they change places. Nothing throws a shadow then.</summary>
    const float Twilight = 0.25f;

    Vector3 lightAngles = new(float.NaN), wantedAngles;

    /// <summary>In degrees, as long as the body moves on.</summary>
    static float LightStep => Graphics.IsByProcessor ? 6 : 0.1f;

    // Each has an object of its own, as they look different ways.

    public required Light Light { get; set; }

    public required LensFlare Flare { get; set; }

    /// <summary>The body is seen where this looks from.</summary>
    public Transform Place => Flare.Transform;

    /// <summary>The darker, the less of it is seen.</summary>
    public Color Tint { get; set; }

    /// <summary>Sets how much of the sky it covers; 1 is usual.</summary>
    public float Size { get; set; }

    public Color LightColor { get; private set; }

    public float Intensity { get; private set; }

    public float FlareBrightness { get; set; }

    /// <summary>Where a theme without a day has it: from -1 to 1, which is overhead, and in degrees.</summary>
    public float Height { get; set; }

    /// <inheritdoc cref="Height"/>
    public float Axis { get; set; }

    /// <summary>How much its light has of the tint, and how strong it is high above the clouds.</summary>
    public float Contrast { get; set; }

    /// <inheritdoc cref="Contrast"/>
    public float FullIntensity { get; set; }

    /// <summary>As in a theme without a day.</summary>
    /// <param name="cloudsHeight">Below them it gives no light.</param>
    public void StandStill(float cloudsHeight)
    {
        Place.LocalAngles = new(Math.Clamp(Height, -1, 1) * 90, Axis, 0);
        // Lowered clouds don't let it shine from below the horizon.
        float above = Height - Math.Max(0, cloudsHeight);
        SetLight(Color.Lerp(Color.White, Tint, Contrast), FullIntensity * Math.Clamp((above + 0.05f) * 10, 0, 1));
    }

    public void SetLight(Color color, float intensity) => (LightColor, Intensity) = (color, intensity);

    /// <summary>Lets everything in the world have it.</summary>
    public void Shine()
    {
        (Light.Color, Light.Intensity) = (LightColor, Intensity * LightShare);
        Light.Shade = DarkestShade * Math.Clamp((Intensity - Twilight) * 10, 0, 1);
        (Flare.Color, Flare.Brightness) = (LightColor, Intensity * FlareBrightness);
        Flare.Enabled = Flare.Brightness > 0.001f;

        var angles = Rotations.ToAngles(Place.Rotation);
        angles = new(Math.Clamp(Numbers.AngleBetween(0, angles.X), FlattestLight, 90), angles.Y, 0);
        bool rests = angles == wantedAngles;
        wantedAngles = angles;
        if (angles == lightAngles || !rests && Vector3.Distance(angles, lightAngles) < LightStep)
            return;
        lightAngles = angles;
        Light.Transform.Rotation = Rotations.FromAngles(angles);
    }
}
