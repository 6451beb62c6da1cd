using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>
/// The position of the object. It is stored in the scene object, not in the record. Setting these properties raises the matching event.
/// </summary>
public abstract partial class QBWorldObjectClient
{
    /// <summary>The position within the group.</summary>
    public override Vector3 Position
    {
        get => Transform.LocalPosition;
        set
        {
            Transform.LocalPosition = value;
            PositionChangedNotify();
        }
    }

    /// <inheritdoc cref="Position"/>
    public override Quaternion Rotation
    {
        get => Transform.LocalRotation;
        set
        {
            Transform.LocalRotation = value;
            RotationChangedNotify();
        }
    }

    /// <summary>
    /// For objects that can ride on others: what this object was riding on at a given server time. Jumping keeps the previous anchor.
    /// </summary>
    public virtual IMovingAnchor? FindRide(Vector3 position, int serverMilliseconds, IMovingAnchor? before) => null;

    /// <summary>In degrees, within the group.</summary>
    public Vector3 EulerAngles
    {
        get => Transform.LocalAngles;
        set => Rotation = Rotations.FromAngles(value);
    }

    public override Vector3 Scale
    {
        get => Transform.LocalScale;
        set
        {
            Transform.LocalScale = value;
            ScaleChanged?.Invoke(this, new(value));
        }
    }

    public override Vector3 WorldPosition
    {
        get => Transform.Position;
        set
        {
            Transform.Position = value;
            PositionChangedNotify();
        }
    }

    public override Quaternion WorldRotation
    {
        get => Transform.Rotation;
        set
        {
            Transform.Rotation = value;
            RotationChangedNotify();
        }
    }

    public Vector3 WorldEulerAngles
    {
        get => Transform.Angles;
        set => WorldRotation = Rotations.FromAngles(value);
    }

    /// <summary>The world position that moving platforms and seats read and write.</summary>
    public virtual Vector3 SyncPos
    {
        get => WorldPosition;
        set => WorldPosition = value;
    }

    /// <inheritdoc cref="SyncPos"/>
    public virtual Quaternion SyncRot
    {
        get => Transform.Rotation;
        set
        {
            Transform.Rotation = value;
            RotationChangedNotify();
        }
    }

    /// <summary>The pivot for rotations in the editor.</summary>
    public virtual Vector3 WorldPivot => Transform.GetVisibleCenter();

    /// <summary>
    /// Raises the event with the current position. Call this after moving the object by other means than these properties.
    /// </summary>
    public virtual void PositionChangedNotify() => PositionChanged?.Invoke(this, new(Transform.Position));

    /// <summary>Call this after moving the object somewhere else at once, which must not look like a movement.</summary>
    public virtual void OnJumped()
    {
        foreach (var trail in SceneObject.GetAllBelow<TrailRenderer>())
            trail.Clear();
    }

    /// <summary>Raises the event with the current rotation.</summary>
    protected virtual void RotationChangedNotify() => RotationChanged?.Invoke(this, new(Transform.Rotation));

    /// <summary>Rotates the object around an axis through a world position.</summary>
    public void RotateAround(Vector3 pivot, Vector3 axis, float angle)
    {
        var (place, turn) = (Transform.Position, Transform.Rotation);
        Transform.RotateAround(pivot, axis, angle);
        if (Transform.Rotation != turn)
            RotationChangedNotify();
        if (Transform.Position != place)
            PositionChangedNotify();
    }

    /// <summary>
    /// The size of the box that is aligned with the grid when a builder places the object. Its sides snap to the grid, not its center.
    /// </summary>
    protected virtual Vector3 GridSize => Scale;

    public Vector3 GetClosestGridPoint(float gridSize, Vector3 position) =>
        GetClosestGridPoint(gridSize, position, WorldRotation);

    /// <param name="rotation">The rotation of the grid.</param>
    internal virtual Vector3 GetClosestGridPoint(float gridSize, Vector3 position, Quaternion rotation) =>
        GridPoints.GetClosestGridPoint(position, rotation, gridSize, GridSize);
}
