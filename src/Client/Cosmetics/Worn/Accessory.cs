namespace Pavuro.Client.Cosmetics;

/// <summary>Something that a body wears, with all that moves, flies and sounds about it.</summary>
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

    /// <summary>Where it came from.</summary>
    public string Path { get; set; } = "";

    /// <summary>How far it reaches above its slot, in metres.</summary>
    public float Top { get; set; }

    /// <summary>Around all that is made of cubes; for what only flies about, a box around the wearer.</summary>
    public Bounds LocalBounds { get; set; }

    /// <summary>Made of something, and not only of what flies about.</summary>
    public bool IsSolid { get; set; }

    /// <summary>How far along a ray the first of its cubes lies, in metres; null where it passes by.</summary>
    public float? DistanceTo(Ray ray) => Object.GetAllBelow<WornCubes>().Min(part => part.DistanceTo(ray));

    /// <summary>Whether a ray passes through the box around it.</summary>
    public bool IsNear(Ray ray)
    {
        var (origin, direction) = (Transform.ToLocal(ray.Origin), Transform.DirectionToLocal(ray.Direction) / Transform.Scale);
        var (one, other) = ((LocalBounds.Min - origin) / direction, (LocalBounds.Max - origin) / direction);
        var (enters, leaves) = (Vector3.Min(one, other), Vector3.Max(one, other));
        float near = MathF.Max(enters.X, MathF.Max(enters.Y, enters.Z)), far = MathF.Min(leaves.X, MathF.Min(leaves.Y, leaves.Z));
        return near <= far && far > 0;
    }

    /// <param name="isVisible">Otherwise nothing is to be seen of it.</param>
    /// <param name="isShadow">Its shadow at most.</param>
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

    /// <summary>The wearer begins to do something.</summary>
    /// <param name="name">Of a movement, or of what he says without words.</param>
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

/// <summary>Does something when the wearer moves. Lies in what he wears.</summary>
public interface IFollowsWearer
{
    void OnMovement(string name);
}
