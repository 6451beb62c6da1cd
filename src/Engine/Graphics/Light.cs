using System.Numerics;

namespace Pavuro.Engine;

/// <summary>A point light at its object's position, or a directional light along its object's forward axis.</summary>
public sealed class Light : Component
{
    static readonly List<Light> all = [];

    internal static List<Light> All => all;

    /// <summary>The strongest directional light.</summary>
    public static Light? Sun => FindFar().Sun;

    public LightKind Kind { get; set; } = LightKind.Point;

    public Color Color { get; set; } = Color.White;

    public float Intensity { get; set; } = 1;

    /// <summary>The range of a point light, in world units.</summary>
    public float Range { get; set; } = 10;

    /// <summary>The darkness of a directional light's shadow, from 0 to 1.</summary>
    public float ShadowStrength { get; set; } = 0.75f;

    /// <summary>The strongest directional light, which is the sun, and the second strongest.</summary>
    internal static (Light? Sun, Light? Second) FindFar()
    {
        Light? sun = null, second = null;
        foreach (var light in all)
        {
            if (light.Kind != LightKind.Directional || light.Intensity <= 0)
                continue;
            if (sun is null || light.Intensity > sun.Intensity)
                (sun, second) = (light, sun);
            else if (second is null || light.Intensity > second.Intensity)
                second = light;
        }
        return (sun, second);
    }

    protected internal override void OnEnable() => all.Add(this);

    protected internal override void OnDisable() => all.Remove(this);
}

public enum LightKind
{
    Point,
    Directional,
}

/// <summary>Light for images that doesn't depend on the time of day in the scene.</summary>
/// <param name="Ambient">The ambient light.</param>
/// <param name="Sun">The directional light.</param>
/// <param name="Direction">The direction of the directional light, relative to the camera.</param>
/// <param name="HasLamps">Whether the scene's point lights are used, too.</param>
public sealed record StudioLight(Color Ambient, Color Sun, Vector3 Direction, bool HasLamps = true);
