using System.Numerics;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Pavuro.Engine;

/// <summary>A shape that queries find and triggers notice. Nothing pushes it: the game moves its own bodies.</summary>
public abstract class Collider : Component, ITransformWatcher
{
    static Collider() => Loop.ContactStep += Contacts.Step;

    int shapeVersion, settledShape = -1, settledPlace = -1;
    Solid solid;

    /// <summary>Number in the index of active colliders, or -1.</summary>
    internal int Number = -1;

    internal bool IsWaiting, IsIndexed;

    /// <summary>The moving thing that it belongs to, and its place among the colliders of such things.</summary>
    internal Body? Body;

    internal int MoverSlot = -1;

    /// <summary>A trigger only notices: it reports overlaps and takes no part in sweeps unless asked for.</summary>
    public bool IsTrigger { get; set; }

    /// <summary>What the game knows about the collider, to be had at once when a query finds it. Copies start without.</summary>
    public object? Meaning { get; private set; }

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

    /// <summary>World box around the shape as it is now, on inactive objects too.</summary>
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

    /// <summary>Point of the shape that lies nearest to a world point (the point itself when inside).</summary>
    public Vector3 ClosestPoint(Vector3 worldPoint)
    {
        Settle();
        return solid.ClosestPoint(worldPoint);
    }

    /// <summary>Whether a ball touches the shape; with radius 0, whether the point lies in it. Call <see cref="Settle"/> before.</summary>
    internal bool Touches(Vector3 point, float radius) => solid.Touches(point, radius);

    internal bool Touches(in Solid other) => NarrowPhase.Overlap(solid, other, JQuaternion.Identity, JVector.Zero);

    internal bool Touches(Collider other)
    {
        Settle();
        return other.Touches(solid);
    }

    /// <summary>Where a ball that doesn't touch the shape yet meets it. Radius 0 is a ray.</summary>
    internal bool Cast(Ray ray, float radius, float length, ref RayHit hit) =>
        solid.Cast(ray.Origin, ray.Direction, radius, length, out hit.Distance, out hit.Point, out hit.Normal);

    /// <summary>In the world.</summary>
    private protected abstract Solid Shape();

    private protected void ShapeChanged()
    {
        shapeVersion++;
        Colliders.Changed(this);
    }

    /// <summary>Brings the shape in line with its object's place and its own values.</summary>
    internal void Settle()
    {
        if (settledShape == shapeVersion && settledPlace == Transform.Version)
            return;
        // Reading the matrix also asks for the next notice.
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
