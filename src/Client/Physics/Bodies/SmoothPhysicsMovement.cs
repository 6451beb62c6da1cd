using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Physics;

/// <summary>Shows a scene object where its body was one fixed step ago, interpolated between the poses of the surrounding steps.</summary>
public sealed class SmoothPhysicsMovement : Component
{
    readonly record struct Package(Vector3 Position, Quaternion Rotation, double Time);

    /// <summary>Maximum number of stored poses. No frame needs more steps.</summary>
    const int MaxPackages = 100;

    readonly Queue<Package> packages = new();
    Package? current, next;
    CullingSubscriberBase? cullingSubscriberBase;
    QBWorldObjectClient? worldObjectOwner;
    Transform? targetTransform;

    /// <param name="targetTransform">The body, a sibling of this scene object.</param>
    /// <param name="worldObjectOwner">Receives the visible pose.</param>
    public void Init(Transform targetTransform, CullingSubscriberBase? cullingSubscriberBase, QBWorldObjectClient? worldObjectOwner)
    {
        this.targetTransform = targetTransform;
        this.cullingSubscriberBase = cullingSubscriberBase;
        this.worldObjectOwner = worldObjectOwner;
    }

    /// <summary>Call it every frame.</summary>
    public void SmoothMove()
    {
        double shown = Time.NowExact - Time.FixedDelta;
        if (current is null && packages.TryDequeue(out var first))
            current = first;
        if (current is not null && next is null && packages.TryDequeue(out var second))
            next = second;
        if (current is null || next is null)
            return;
        while (next.Value.Time <= shown && packages.TryDequeue(out var later))
            (current, next) = (next, later);

        var (from, to) = (current.Value, next.Value);
        float share = (float)((shown - from.Time) / Time.FixedDelta);
        Transform.LocalPosition = Vectors.Lerp(from.Position, to.Position, share);
        Transform.LocalRotation = Rotations.Slerp(from.Rotation, to.Rotation, share);
        if (worldObjectOwner is not null)
        {
            worldObjectOwner.WorldPosition = Transform.Position;
            worldObjectOwner.WorldRotation = Transform.Rotation;
        }
        if (cullingSubscriberBase is not null)
            cullingSubscriberBase.Position = Transform.Position;
    }

    /// <summary>Moves the body to this object's new position and discards the stored poses.</summary>
    public void Reset()
    {
        packages.Clear();
        current = next = null;
        targetTransform?.SetPose(Transform.Position, Transform.Rotation);
    }

    protected override void FixedUpdate()
    {
        // While the owner is in a seat, its own body isn't shown and these poses aren't used.
        if (packages.Count > MaxPackages)
            packages.Dequeue();
        if (targetTransform is not null)
            packages.Enqueue(new(targetTransform.LocalPosition, targetTransform.LocalRotation, Time.Fixed));
    }
}
