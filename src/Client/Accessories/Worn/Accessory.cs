namespace Pavuro.Client.Accessories;

/// <summary>An accessory on a body, including its animations, particles and sounds.</summary>
public sealed class Accessory : Component
{
    readonly List<IFollowsWearer> followers = [];
    readonly List<Renderer> renderers = [];
    Look look;

    enum Look
    {
        Seen,
        Shadow,
        None,
    }

    /// <summary>The path from which it was loaded.</summary>
    public string Path { get; set; } = "";

    /// <summary>The height above its slot, in meters.</summary>
    public float Top { get; set; }

    /// <summary>The box around all cubes. For accessories without cubes, a box around the wearer.</summary>
    public Bounds LocalBounds { get; set; }

    /// <summary>Whether it has cubes, and not only particles.</summary>
    public bool IsSolid { get; set; }

    /// <summary>The distance to the first cube along a ray, in meters. Null if the ray misses it.</summary>
    public float? DistanceTo(Ray ray) => Object.GetAllBelow<WornCubes>().Min(part => part.DistanceTo(ray));

    /// <summary>Whether a ray intersects its bounding box.</summary>
    public bool IsNear(Ray ray)
    {
        var (origin, direction) = (Transform.ToLocal(ray.Origin), Transform.DirectionToLocal(ray.Direction) / Transform.Scale);
        var (one, other) = ((LocalBounds.Min - origin) / direction, (LocalBounds.Max - origin) / direction);
        var (enters, leaves) = (Vector3.Min(one, other), Vector3.Max(one, other));
        float near = MathF.Max(enters.X, MathF.Max(enters.Y, enters.Z)), far = MathF.Min(leaves.X, MathF.Min(leaves.Y, leaves.Z));
        return near <= far && far > 0;
    }

    /// <param name="isVisible">Whether anything is visible.</param>
    /// <param name="isShadow">Whether only its shadow is visible.</param>
    public void Show(bool isVisible, bool isShadow)
    {
        var wanted = !isVisible ? Look.None : isShadow ? Look.Shadow : Look.Seen;
        if (wanted == look)
            return;
        look = wanted;
        foreach (var renderer in renderers)
        {
            if (renderer is MeshRenderer && renderer.Shadows != ShadowMode.Off)
                (renderer.Enabled, renderer.Shadows) = (isVisible, isShadow ? ShadowMode.ShadowOnly : ShadowMode.CastAndReceive);
            else
                renderer.Enabled = wanted == Look.Seen;
        }
    }

    /// <summary>Call this when the wearer starts a movement.</summary>
    /// <param name="name">The name of a movement or emote.</param>
    public void OnMovement(string name)
    {
        foreach (var follower in followers)
            follower.OnMovement(name);
    }

    protected override void OnCreate()
    {
        Object.CollectBelow(renderers, includeInactive: true);
        Object.CollectBelow(followers, includeInactive: true);
    }
}

/// <summary>Reacts to the wearer's movements. Part of an accessory.</summary>
public interface IFollowsWearer
{
    void OnMovement(string name);
}
