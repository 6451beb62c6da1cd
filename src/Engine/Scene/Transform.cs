using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// The position, rotation and scale of a scene object. x points right, y up and z forward. Angles are in degrees and applied around z, then
/// x, then y. World values are computed when they are read, and cached until the object or an ancestor changes.
/// </summary>
public sealed class Transform
{
    internal CompactList<Transform> children;
    Transform? parent;
    Vector3 localPosition, localScale = Vector3.One;
    Quaternion localRotation = Quaternion.Identity;
    Matrix4x4 localToWorld = Matrix4x4.Identity;
    Quaternion rotation = Quaternion.Identity;
    bool stale;
    ITransformWatcher? watcher;

    internal Transform(SceneObject sceneObject) => Object = sceneObject;

    public SceneObject Object { get; }

    public Transform? Parent => parent;

    /// <summary>Incremented whenever the world pose may have changed.</summary>
    public int Version { get; private set; }

    public Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            if (localPosition == value)
                return;
            localPosition = value;
            Invalidate();
        }
    }

    /// <summary>A quaternion of zeros means "not rotated".</summary>
    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            value = Valid(value);
            if (localRotation == value)
                return;
            localRotation = value;
            Invalidate();
        }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            if (localScale == value)
                return;
            localScale = value;
            Invalidate();
        }
    }

    public Vector3 Position
    {
        get => parent is null ? localPosition : LocalToWorld.Translation;
        set => LocalPosition = parent is null ? value : parent.ToLocal(value);
    }

    public Quaternion Rotation
    {
        get
        {
            if (parent is null)
                return localRotation;
            Settle();
            return rotation;
        }
        set => LocalRotation = parent is null ? value : Quaternion.Normalize(Quaternion.Inverse(parent.Rotation) * Valid(value));
    }

    /// <summary>In degrees around x (pitch), y (yaw) and z (roll), each from 0 to below 360.</summary>
    public Vector3 Angles
    {
        get => Rotations.ToAngles(Rotation);
        set => Rotation = Rotations.FromAngles(value);
    }

    public Vector3 LocalAngles
    {
        get => Rotations.ToAngles(localRotation);
        set => LocalRotation = Rotations.FromAngles(value);
    }

    /// <summary>The scale in the world. Inaccurate for rotated objects with an unevenly scaled ancestor.</summary>
    public Vector3 Scale
    {
        get
        {
            if (parent is null)
                return localScale;
            var matrix = LocalToWorld;
            var turned = matrix * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Rotation));
            return new(turned.M11, turned.M22, turned.M33);
        }
    }

    public Vector3 Forward
    {
        get => Vector3.Transform(Vector3.UnitZ, Rotation);
        set => Rotation = Rotations.Look(value, Vector3.UnitY);
    }

    public Vector3 Up
    {
        get => Vector3.Transform(Vector3.UnitY, Rotation);
        set => Rotation = Rotations.FromTo(Vector3.UnitY, value);
    }

    public Vector3 Right
    {
        get => Vector3.Transform(Vector3.UnitX, Rotation);
        set => Rotation = Rotations.FromTo(Vector3.UnitX, value);
    }

    /// <summary>For row vectors: <c>Vector3.Transform(point, LocalToWorld)</c>.</summary>
    public ref readonly Matrix4x4 LocalToWorld
    {
        get
        {
            Settle();
            return ref localToWorld;
        }
    }

    public Matrix4x4 WorldToLocal => Matrix4x4.Invert(LocalToWorld, out var inverse) ? inverse : default;

    public Vector3 ToWorld(Vector3 localPoint) => Vector3.Transform(localPoint, LocalToWorld);

    public Vector3 ToLocal(Vector3 worldPoint) => Vector3.Transform(worldPoint, WorldToLocal);

    /// <summary>Only rotates, so the length stays the same.</summary>
    public Vector3 DirectionToWorld(Vector3 localDirection) => Vector3.Transform(localDirection, Rotation);

    public Vector3 DirectionToLocal(Vector3 worldDirection) => Vector3.Transform(worldDirection, Quaternion.Conjugate(Rotation));

    /// <summary>Rotates and scales, but doesn't translate.</summary>
    public Vector3 VectorToWorld(Vector3 localVector) => Vector3.TransformNormal(localVector, LocalToWorld);

    /// <summary>Rotates around one of the object's own axes.</summary>
    public void Rotate(Vector3 localAxis, float degrees) =>
        LocalRotation = Quaternion.Normalize(localRotation * Rotations.AngleAxis(degrees, localAxis));

    public void RotateAround(Vector3 worldPoint, Vector3 worldAxis, float degrees)
    {
        if (degrees == 0)
            return;
        var turn = Rotations.AngleAxis(degrees, worldAxis);
        var current = Rotation;
        Position = worldPoint + Vector3.Transform(Position - worldPoint, turn);
        Rotation = Quaternion.Normalize(turn * current);
    }

    public void LookAt(Vector3 worldPoint) => LookAt(worldPoint, Vector3.UnitY);

    public void LookAt(Vector3 worldPoint, Vector3 worldUp)
    {
        if (worldPoint != Position)
            Rotation = Rotations.Look(worldPoint - Position, worldUp);
    }

    public void SetPose(Vector3 position, Quaternion rotation)
    {
        Position = position;
        Rotation = rotation;
    }

    internal void SetParentRaw(Transform? newParent, int index)
    {
        parent?.children.Remove(this);
        parent = newParent;
        if (newParent is not null)
            newParent.children.Insert(index < 0 ? newParent.children.Count : Math.Min(index, newParent.children.Count), this);
        Invalidate(force: true);
    }

    internal void SetLocal(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        localPosition = position;
        localRotation = Valid(rotation);
        localScale = scale;
        Invalidate();
    }

    /// <summary>Sets all three together, for callers that do so in every frame.</summary>
    internal void ChangeLocal(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        if (localPosition != position || localRotation != rotation || localScale != scale)
            SetLocal(position, rotation, scale);
    }

    /// <summary>Notifies the watcher once when the pose changes, and again only after the pose has been read.</summary>
    internal void AddWatcher(ITransformWatcher added) => (added.NextWatcher, watcher) = (watcher, added);

    internal void RemoveWatcher(ITransformWatcher removed)
    {
        if (ReferenceEquals(watcher, removed))
            watcher = removed.NextWatcher;
        for (var other = watcher; other is not null; other = other.NextWatcher)
            if (ReferenceEquals(other.NextWatcher, removed))
                other.NextWatcher = removed.NextWatcher;
        removed.NextWatcher = null;
    }

    static Quaternion Valid(Quaternion rotation) => rotation == default ? Quaternion.Identity : rotation;

    // A transform is only up to date if all its ancestors are. So if this one is stale, everything below has already been notified.
    void Invalidate(bool force = false)
    {
        Version++;
        if (stale && !force)
            return;
        stale = true;
        for (var notified = watcher; notified is not null; notified = notified.NextWatcher)
            notified.TransformChanged();
        foreach (var child in children)
            child.Invalidate(force);
    }

    void Settle()
    {
        if (!stale)
            return;
        var local = Matrix4x4.CreateFromQuaternion(localRotation);
        local.M11 *= localScale.X; local.M12 *= localScale.X; local.M13 *= localScale.X;
        local.M21 *= localScale.Y; local.M22 *= localScale.Y; local.M23 *= localScale.Y;
        local.M31 *= localScale.Z; local.M32 *= localScale.Z; local.M33 *= localScale.Z;
        local.M41 = localPosition.X; local.M42 = localPosition.Y; local.M43 = localPosition.Z;
        if (parent is null)
        {
            localToWorld = local;
            rotation = localRotation;
        }
        else
        {
            localToWorld = local * parent.LocalToWorld;
            rotation = parent.Rotation * localRotation;
        }
        stale = false;
    }
}

/// <summary>Notified once when a pose becomes outdated. Reading the pose turns on the next notification.</summary>
interface ITransformWatcher
{
    /// <summary>The next watcher of the same transform.</summary>
    ITransformWatcher? NextWatcher { get; set; }

    void TransformChanged();
}
