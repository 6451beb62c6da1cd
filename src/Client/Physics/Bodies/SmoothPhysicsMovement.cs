using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Physics;

/// <summary>
/// Shows a scene object where a body was one fixed step ago, between the poses that it had in the steps around that time.
/// </summary>
public sealed class SmoothPhysicsMovement : Component
{
    readonly record struct Package(Vector3 Position, Quaternion Rotation, double Time);

    /// <summary>More steps than that no frame takes.</summary>
    const int Most = 100;

    readonly Queue<Package> packages = new();
    Package? current, next;
    CullingSubscriberBase? cullingSubscriberBase;
    QBWorldObjectClient? worldObjectOwner;
    Transform? targetTransform;

    /// <param name="targetTransform">The body, which stands beside this scene object.</param>
    /// <param name="worldObjectOwner">Takes on the pose that is seen.</param>
    public void Init(Transform targetTransform, CullingSubscriberBase? cullingSubscriberBase, QBWorldObjectClient? worldObjectOwner)
    {
        this.targetTransform = targetTransform;
        this.cullingSubscriberBase = cullingSubscriberBase;
        this.worldObjectOwner = worldObjectOwner;
    }

    /// <summary>In every frame.</summary>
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

    /// <summary>Brings the body to where this object was put, and forgets the way there.</summary>
    public void Reset()
    {
        packages.Clear();
        current = next = null;
        targetTransform?.SetPose(Transform.Position, Transform.Rotation);
    }

    protected override void FixedUpdate()
    {
        // Nobody shows a body while its owner sits somewhere.
        if (packages.Count > Most)
            packages.Dequeue();
        if (targetTransform is not null)
            packages.Enqueue(new(targetTransform.LocalPosition, targetTransform.LocalRotation, Time.Fixed));
    }
}
