using System.Numerics;

namespace Pavuro.Engine;

/// <summary>The lens flare of the light on the same object. Fades out when something is in front of the light.</summary>
public sealed class LensFlare : DynamicRenderer
{
    /// <summary>The change of the strength per second, where 1 is the full strength.</summary>
    const float FadeSpeed = 5;

    [Setting] Flare? flare;
    readonly RayHit[] hits = new RayHit[1];
    float strength;

    public Flare? Flare
    {
        get => flare;
        set
        {
            flare = value;
            SharedMaterial = value is null ? null : new Material("GlowThroughWalls") { MainTexture = value.Texture, Queue = 4000 };
        }
    }

    public float Brightness { get; set; } = 1;

    public Color Color { get; set; } = Color.White;

    /// <summary>The layers that can cover the light.</summary>
    public int Blockers { get; set; } = 1;

    /// <summary>A directional light is visible from everywhere.</summary>
    public override Bounds Bounds => new(Transform.Position, new(IsFar ? 1e6f : 1));

    bool IsFar => Get<Light>() is { Kind: LightKind.Directional };

    protected internal override void Fill(Camera camera, QuadBuffer quads)
    {
        if (flare.OrNull() is not { } glints || Brightness <= 0)
            return;
        var eye = camera.Transform.Position;
        var way = IsFar ? -Transform.Forward * camera.Far : Transform.Position - eye;
        var light = camera.WorldToViewport(eye + way);
        bool inView = light is { Z: > 0, X: > -0.1f and < 1.1f, Y: > -0.1f and < 1.1f };
        var ray = new Ray(eye, Vector3.Normalize(way));
        bool free = inView && Colliders.RayCast(ray, way.Length() * 0.99f, Blockers, hits, triggers: false) == 0;
        strength = Math.Clamp(strength + (free ? FadeSpeed : -FadeSpeed) * Time.RealDelta, 0, 1);
        if (strength <= 0 || light.Z <= 0)
            return;

        float depth = camera.Near * 2, height = Vector3.Distance(camera.ScreenToWorld(default, depth),
            camera.ScreenToWorld(new(0, camera.PixelHeight), depth));
        var (right, up) = (camera.Transform.Right * (height / 2), camera.Transform.Up * (height / 2));
        var start = new Vector2(light.X, light.Y);
        var corners = quads.Add(glints.Spots.Length);
        for (int i = 0; i < glints.Spots.Length; i++)
        {
            var spot = glints.Spots[i];
            var place = start + (new Vector2(0.5f) - start) * spot.Place;
            var middle = camera.ScreenToWorld(place * new Vector2(camera.PixelWidth, camera.PixelHeight), depth);
            uint color = (spot.Color * Color * (strength * Brightness)).ToBytes();
            var (x, y) = (right * spot.Size, up * spot.Size);
            corners[i * 4] = new(middle - x - y, new(0, 0), color);
            corners[i * 4 + 1] = new(middle - x + y, new(0, 1), color);
            corners[i * 4 + 2] = new(middle + x + y, new(1, 1), color);
            corners[i * 4 + 3] = new(middle + x - y, new(1, 0), color);
        }
    }
}

/// <summary>The spots that a light causes in the lens.</summary>
public sealed class Flare(Texture texture, params FlareSpot[] spots) : Asset
{
    public Texture Texture => texture;

    public FlareSpot[] Spots { get; } = spots;
}

/// <summary>
/// A spot in a lens, on the line from the light (position 0) through the center of the image (1) to the other side (2).
/// <paramref name="Size"/> is a fraction of the image's height.
/// </summary>
public readonly record struct FlareSpot(float Place, float Size, Color Color);
