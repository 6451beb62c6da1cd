namespace Pavuro.Engine;

/// <summary>What lies over the whole scene: sky, fog, and the light that comes from everywhere.</summary>
public static class Atmosphere
{
    /// <summary>Drawn by every camera that clears to the sky and has none of its own.</summary>
    public static Material? Sky { get; set; }

    public static bool Fog { get; set; }

    public static FogMode FogMode { get; set; } = FogMode.ExponentialSquared;

    public static Color FogColor { get; set; } = "#8FD3FF";

    /// <summary>For the exponential modes.</summary>
    public static float FogDensity { get; set; } = 0.01f;

    /// <summary>For the linear mode, in world units.</summary>
    public static float FogStart { get; set; }

    public static float FogEnd { get; set; } = 300;

    /// <summary>Parts above 1 are allowed.</summary>
    public static Color Ambient { get; set; } = "#8CA3BF";

    /// <summary>What lies over the ambient light, whoever sets that. Parts above 1 make it brighter.</summary>
    public static Color AmbientTint { get; set; } = Color.White;

    /// <summary>What lies deeper is seen through water. None without a value.</summary>
    public static float? WaterLevel { get; set; }

    /// <summary>Of deep water in full light.</summary>
    public static Color WaterColor { get; set; } = "#14506B";

    /// <summary>Off spares weak machines the sun's shade.</summary>
    public static bool Shadows { get; set; } = true;

    /// <summary>How far from the camera things still throw shadows, in world units.</summary>
    public static float ShadowDistance { get; set; } = 60;
}

public enum FogMode
{
    Linear = 1,
    Exponential = 2,
    ExponentialSquared = 3,
}
