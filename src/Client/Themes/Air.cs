namespace Pavuro.Client.Themes;

/// <summary>Applies a sky's fog and ambient light to the world. They use the sky's own colors, so that they always match.</summary>
static class Air
{
    /// <summary>
    /// The themes' fog values are denser than needed in this game: normal values are reduced, but the maximum applies in full.
    /// </summary>
    const float FogShare = 2 / 7f, UsualFog = 0.007f, ThickestFog = 0.05f;

    /// <summary>Minimum ambient light: no sky makes the world black.</summary>
    static readonly Color minLight = new(0.22f, 0.24f, 0.33f), moreLight = new(0.2965f, 0.349f, 0.382f);

    static readonly Color below = new(0.75f, 0.81f, 0.81f);

    /// <summary>Applies the minimum ambient light.</summary>
    public static Color NotBlack(Color light) =>
        new(Math.Max(light.R, minLight.R), Math.Max(light.G, minLight.G), Math.Max(light.B, minLight.B));

    internal static float FogOf(float density)
    {
        float thickness = Math.Clamp((density - UsualFog) / (ThickestFog - UsualFog), 0, 1);
        return density * Numbers.Lerp(FogShare, 1, thickness * thickness);
    }

    /// <param name="sky">Its colors are also set.</param>
    /// <param name="light">The brightness of the sun or moon.</param>
    public static void Show(Material sky, Color top, Color bottom, float light, float fogDensity)
    {
        sky.SetColor("_TopColor", top.WithAlpha(1));
        sky.SetColor("_BottomColor", bottom.WithAlpha(1));
        sky.SetColor("_GroundColor", (bottom * below).WithAlpha(1));
        sky.SetColor("_CloudsColor", Color.Lerp(bottom, Color.White, 0.6f * Math.Min(light, 1)).WithAlpha(1));
        Atmosphere.Sky = sky;
        (Atmosphere.FogMode, Atmosphere.FogColor, Atmosphere.FogDensity) =
            (FogMode.ExponentialSquared, bottom.WithAlpha(1), FogOf(fogDensity));
        float gray = bottom.R * 0.3f + bottom.G * 0.59f + bottom.B * 0.11f;
        var pale = Color.Lerp(bottom, new(gray, gray, gray), 0.5f);
        Atmosphere.Ambient = new(minLight.R + moreLight.R * pale.R, minLight.G + moreLight.G * pale.G,
            minLight.B + moreLight.B * pale.B);
    }
}
