namespace Pavuro.Engine;

/// <summary>Settings for the whole scene: sky, fog and ambient light.</summary>
public static class Atmosphere
{
    /// <summary>Drawn by every camera that clears to the sky and doesn't have its own.</summary>
    public static Material? Sky { get; set; }

    public static bool Fog { get; set; }

    public static FogMode FogMode { get; set; } = FogMode.ExponentialSquared;

    public static Color FogColor { get; set; } = "#8FD3FF";

    /// <summary>For the exponential modes.</summary>
    public static float FogDensity { get; set; } = 0.01f;

    /// <summary>For the linear mode, in world units.</summary>
    public static float FogStart { get; set; }

    public static float FogEnd { get; set; } = 300;

    /// <summary>Values above 1 are allowed.</summary>
    public static Color Ambient { get; set; } = "#8CA3BF";

    /// <summary>Multiplied with the ambient light, regardless of which code sets that. Values above 1 make it brighter.</summary>
    public static Color AmbientTint { get; set; } = Color.White;

    /// <summary>Everything below this height is seen through water. Null: no water.</summary>
    public static float? WaterLevel { get; set; }

    /// <summary>The color of deep water in full light.</summary>
    public static Color WaterColor { get; set; } = "#14506B";

    /// <summary>Can be turned off on slow machines.</summary>
    public static bool Shadows { get; set; } = true;

    /// <summary>The maximum distance from the camera at which objects cast shadows, in world units.</summary>
    public static float ShadowDistance { get; set; } = 60;
}

public enum FogMode
{
    Linear = 1,
    Exponential = 2,
    ExponentialSquared = 3,
}
