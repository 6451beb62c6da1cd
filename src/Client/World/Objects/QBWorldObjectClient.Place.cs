using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>Where the object is. The scene object keeps it, the record doesn't; whoever moves it through these is heard.</summary>
public abstract partial class QBWorldObjectClient
{
    /// <summary>The place within the group.</summary>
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
    /// What it rode on at a moment of the server's time, if it is somebody who can. Who jumps stays with what carried him before.
    /// </summary>
    public virtual IRide? FindRide(Vector3 position, int serverMilliseconds, IRide? before) => null;

    /// <summary>Degrees within the group.</summary>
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

    /// <summary>The place in the world that moving platforms and seats read and write.</summary>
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

    /// <summary>The point about which the editor turns it.</summary>
    public virtual Vector3 WorldPivot => Transform.GetVisibleCenter();

    /// <summary>Tells where the object is now. To be called by whoever moved it by other ways than these properties.</summary>
    public virtual void PositionChangedNotify() => PositionChanged?.Invoke(this, new(Transform.Position));

    /// <summary>Tells how the object is turned now.</summary>
    protected virtual void RotationChangedNotify() => RotationChanged?.Invoke(this, new(Transform.Rotation));

    /// <summary>Turns about an axis through a point of the world.</summary>
    public void RotateAround(Vector3 pivot, Vector3 axis, float angle)
    {
        var (place, turn) = (Transform.Position, Transform.Rotation);
        Transform.RotateAround(pivot, axis, angle);
        if (Transform.Rotation != turn)
            RotationChangedNotify();
        if (Transform.Position != place)
            PositionChangedNotify();
    }

    /// <summary>Builders place it as if it were a box of that size: its sides lie on the grid, not its middle.</summary>
    protected virtual Vector3 GridSize => Scale;

    public virtual Vector3 GetClosestGridPoint(float gridSize, Vector3 position) =>
        GridPoints.GetClosestGridPoint(position, WorldRotation, gridSize, GridSize);
}
