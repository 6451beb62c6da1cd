using System.Numerics;

namespace Pavuro.Engine;

/// <summary>A lamp at its object's place, or light that falls along its object's forward axis everywhere.</summary>
public sealed class Light : Component
{
    static readonly List<Light> all = [];

    internal static List<Light> All => all;

    /// <summary>The strongest light that falls everywhere.</summary>
    public static Light? Sun => FindFar().Sun;

    public LightKind Kind { get; set; } = LightKind.Point;

    public Color Color { get; set; } = Color.White;

    public float Intensity { get; set; } = 1;

    /// <summary>How far a lamp reaches, in world units.</summary>
    public float Range { get; set; } = 10;

    /// <summary>How dark the shade of a far light is, from 0 to 1.</summary>
    public float Shade { get; set; } = 0.75f;

    /// <summary>The sun, which is the strongest light that falls everywhere, and the next after it.</summary>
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

/// <summary>Light for pictures, which stays the same whatever time it is in the scene.</summary>
/// <param name="Ambient">From everywhere.</param>
/// <param name="Sun">From one side.</param>
/// <param name="Direction">In which that falls, as the camera sees it.</param>
/// <param name="HasLamps">The scene's lamps shine here, too.</param>
public sealed record StudioLight(Color Ambient, Color Sun, Vector3 Direction, bool HasLamps = true);
