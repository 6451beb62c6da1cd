using System.Numerics;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Pavuro.Engine;

/// <summary>A shape that queries find and triggers detect. The engine never pushes it: the game moves its own bodies.</summary>
public abstract class Collider : Component, ITransformWatcher
{
    static Collider() => Loop.ContactStep += Contacts.Step;

    int shapeVersion, settledShape = -1, settledPlace = -1;
    Solid solid;

    /// <summary>The index among the active colliders, or -1.</summary>
    internal int Number = -1;

    internal bool IsWaiting, IsIndexed;

    /// <summary>The body that the collider belongs to, and the collider's index in the list of moving colliders.</summary>
    internal Body? Body;

    internal int MoverSlot = -1;

    /// <summary>A trigger only reports overlaps. Queries can leave triggers out.</summary>
    public bool IsTrigger { get; set; }

    /// <summary>The game's own data about the collider. Visitors receive it without another lookup. Not copied.</summary>
    public object? Meaning { get; private set; }

    /// <summary>In the object's local space.</summary>
    public Vector3 Center
    {
        get;
        set
        {
            field = value;
            ShapeChanged();
        }
    }

    /// <summary>The box around the current shape in the world, also for inactive objects.</summary>
    public Bounds Bounds
    {
        get
        {
            Settle();
            return solid.Bounds;
        }
    }

    public void SetMeaning(object? meaning)
    {
        Meaning = meaning;
        Colliders.Describe(this);
    }

    /// <summary>The point of the shape that is closest to a world point, or the point itself if it is inside.</summary>
    public Vector3 ClosestPoint(Vector3 worldPoint)
    {
        Settle();
        return solid.ClosestPoint(worldPoint);
    }

    /// <summary>Whether a sphere touches the shape. With radius 0, whether the point is inside. Call <see cref="Settle"/> before.</summary>
    internal bool Touches(Vector3 point, float radius) => solid.Touches(point, radius);

    internal bool Touches(in Solid other) => NarrowPhase.Overlap(solid, other, JQuaternion.Identity, JVector.Zero);

    internal bool Touches(Collider other)
    {
        Settle();
        return other.Touches(solid);
    }

    /// <summary>Finds where a moving sphere hits the shape. It must not touch the shape at the start. Radius 0 is a ray.</summary>
    internal bool Cast(Ray ray, float radius, float length, ref RayHit hit) =>
        solid.Cast(ray.Origin, ray.Direction, radius, length, out hit.Distance, out hit.Point, out hit.Normal);

    /// <summary>The shape in the world.</summary>
    private protected abstract Solid Shape();

    private protected void ShapeChanged()
    {
        shapeVersion++;
        Colliders.Changed(this);
    }

    /// <summary>Updates the shape if its object has moved or its own values have changed.</summary>
    internal void Settle()
    {
        if (settledShape == shapeVersion && settledPlace == Transform.Version)
            return;
        // Reading the matrix also turns on the next change notification.
        _ = Transform.LocalToWorld;
        settledShape = shapeVersion;
        settledPlace = Transform.Version;
        solid = Shape();
    }

    ITransformWatcher? ITransformWatcher.NextWatcher { get; set; }

    void ITransformWatcher.TransformChanged() => Colliders.Changed(this);

    protected internal override void OnEnable()
    {
        Transform.AddWatcher(this);
        Colliders.Add(this);
    }

    protected internal override void OnDisable()
    {
        Transform.RemoveWatcher(this);
        Colliders.Remove(this);
        Contacts.Leave(this);
    }
}
