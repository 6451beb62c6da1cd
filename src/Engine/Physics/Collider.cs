using System.Numerics;

namespace Pavuro.Engine;

/// <summary>A shape that queries find and triggers notice. Nothing pushes it: the game moves its own bodies.</summary>
public abstract class Collider : Component
{
    /// <summary>A trigger only notices: it reports overlaps and takes no part in sweeps unless asked for.</summary>
    public bool IsTrigger;

    /// <summary>World box around the shape as it is now.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>Point of the shape that lies nearest to a world point (the point itself when inside).</summary>
    public abstract Vector3 ClosestPoint(Vector3 worldPoint);
}
