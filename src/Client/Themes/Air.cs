namespace Pavuro.Client.Themes;

/// <summary>
/// What a sky does to the world below it: its fog, and the light from everywhere. It begins where the sky ends, so that they always belong
/// together.
/// </summary>
static class Air
{
    /// <summary>
    /// Fog of skies is written for a thicker air than the game's: of the usual one a part is enough. Who wants the thickest gets all of it.
    /// </summary>
    const float FogShare = 2 / 7f, UsualFog = 0.007f, ThickestFog = 0.05f;

    /// <summary>No sky makes a world black.</summary>
    static readonly Color leastLight = new(0.22f, 0.24f, 0.33f), moreLight = new(0.2965f, 0.349f, 0.382f);

    static readonly Color below = new(0.75f, 0.81f, 0.81f);

    /// <summary>The least of it is left, whatever is asked for.</summary>
    public static Color NotBlack(Color light) =>
        new(Math.Max(light.R, leastLight.R), Math.Max(light.G, leastLight.G), Math.Max(light.B, leastLight.B));

    internal static float FogOf(float density)
    {
        float thickness = Math.Clamp((density - UsualFog) / (ThickestFog - UsualFog), 0, 1);
        return density * Numbers.Lerp(FogShare, 1, thickness * thickness);
    }

    /// <param name="sky">Its colours are written, too.</param>
    /// <param name="light">How bright sun or moon are.</param>
    public static void Show(Material sky, Color top, Color bottom, float light, float fogDensity)
    {
        sky.SetColor("_TopColor", top.WithAlpha(1));
        sky.SetColor("_BottomColor", bottom.WithAlpha(1));
        sky.SetColor("_GroundColor", (bottom * below).WithAlpha(1));
        sky.SetColor("_CloudsColor", Color.Lerp(bottom, Color.White, 0.6f * Math.Min(light, 1)).WithAlpha(1));
        Atmosphere.Sky = sky;
        (Atmosphere.FogMode, Atmosphere.FogColor, Atmosphere.FogDensity) =
            (FogMode.ExponentialSquared, bottom.WithAlpha(1), FogOf(fogDensity));
        float grey = bottom.R * 0.3f + bottom.G * 0.59f + bottom.B * 0.11f;
        var pale = Color.Lerp(bottom, new(grey, grey, grey), 0.5f);
        Atmosphere.Ambient = new(leastLight.R + moreLight.R * pale.R, leastLight.G + moreLight.G * pale.G,
            leastLight.B + moreLight.B * pale.B);
    }
}
