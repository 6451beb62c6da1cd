/*
 * Keeps one world-space solid per collider and answers every query from it. Place asks the
 * subclass for a new solid through Shape and returns its bounds. ClosestPoint calls Settle first,
 * while Touches and Cast read the solid as it stands, so Place must have run before them.
 */
using System.Numerics;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Pavuro.Engine;

/// <summary>A collider without dents.</summary>
public abstract class SolidCollider : Collider
{
    Solid solid;

    /// <summary>In the space of its object.</summary>
    public Vector3 Center
    {
        get;
        set
        {
            field = value;
            ShapeChanged();
        }
    }

    private protected abstract Solid Shape();

    private protected sealed override Bounds Place()
    {
        solid = Shape();
        return solid.Bounds;
    }

    public override Vector3 ClosestPoint(Vector3 worldPoint)
    {
        Settle();
        return solid.ClosestPoint(worldPoint);
    }

    internal sealed override bool Touches(Vector3 point, float radius) => solid.Touches(point, radius);

    internal sealed override bool Touches<T>(in T shape, Bounds around) =>
        NarrowPhase.Overlap(solid, shape, JQuaternion.Identity, JVector.Zero);

    /// <summary>
    /// Hands its own solid to the other collider's generic overload, so neither side needs to know
    /// the other's type.
    /// </summary>
    internal sealed override bool Touches(Collider other) => other.Touches(solid, Bounds);

    internal sealed override bool Cast(Ray ray, float radius, float length, ref RayHit hit)
    {
        // A miss also overwrites Distance, Point and Normal, because they are passed as out. Only
        // Triangle keeps its value.
        if (!solid.Cast(ray.Origin, ray.Direction, radius, length, out hit.Distance, out hit.Point, out hit.Normal))
            return false;
        hit.Triangle = -1;
        return true;
    }
}
