using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Logic;

/// <summary>
/// The object that moves between a platform's nodes. It faces its direction. On a vertical path, it has the rotation from the world data.
/// </summary>
[Kind(BlueprintType.MovingPlatform)]
public sealed class QBMovingPlatform(WorldObjectTable data, WorldObjectMap worldObjects) : QBMovable(data, worldObjects)
{
    /// <summary>In meters. A smaller horizontal distance between the nodes is a rounding error, and the path is vertical.</summary>
    const float MinHorizontalWay = 0.01f;

    QBMovingPlatformNode? start, end;
    CullingSubscriberBase? cullingSubscriber;

    /// <summary>From the first node to the second, at the speed that the builder has set.</summary>
    public override Vector3 WorldVelocity => start is null || end is null
        ? base.WorldVelocity
        : start.Transform.Parent!.VectorToWorld(Vectors.Normalize(end.Position - start.Position) * Velocity.Length());

    public override void Initialize()
    {
        base.Initialize();
        if (CubeModel is not { } cubeModel)
        {
            Log.Warning(
                $"Moving platform {Id} init - movable's cube model is NULL! If this is a new platform group restart the session. Otherwise it is broken.");
            return;
        }
        LimitCubes(CubeModelPart, cubeModel);
        // Clicking the model selects the whole platform.
        cubeModel.InteractionFlags &= ~InteractionFlags.DirectlySelectable;
        cubeModel.BeingEditedChanged += (_, _) => PausedMovement = cubeModel.BeingEdited;
        cullingSubscriber = new(change => SetVisible(CullingApiWrapper.Visible(change, cullingSubscriber!.DistanceBandIndex)));
        FitSphere();
    }

    /// <summary>Only the speed is read from the settings. The rest depends on the nodes.</summary>
    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        RecalculateMovement();
    }

    /// <summary>The server copies the rotation from the world data, not the current one.</summary>
    public override QBWorldObjectClient Clone(int ownerActorNumber, int cloneGroupId, CloneBookkeeping cloneBookkeeping,
        WorldObjectMap worldObjects, PrototypeMap prototypes)
    {
        var copy = base.Clone(ownerActorNumber, cloneGroupId, cloneBookkeeping, worldObjects, prototypes);
        ((QBMovingPlatform)copy).LocalRotation = LocalRotation;
        return copy;
    }

    public override void Destroy()
    {
        cullingSubscriber?.Destroy();
        cullingSubscriber = null;
        base.Destroy();
    }

    public override void OnSelectedChanged(bool selected)
    {
        Pause(selected);
        base.OnSelectedChanged(selected);
    }

    /// <summary>Stops the platform while a builder edits its path.</summary>
    public void Pause(bool paused) => PausedMovement = paused;

    public void MoveBetweenNodes(QBMovingPlatformNode start, QBMovingPlatformNode end)
    {
        (this.start, this.end) = (start, end);
        RecalculateMovement();
    }

    /// <summary>Call this when a node has moved.</summary>
    public void RecalculateMovement()
    {
        if (start is null || end is null)
            return;
        var way = end.WorldPosition - start.WorldPosition;
        Transform.Position = start.WorldPosition;
        var level = way with { Y = 0 };
        if (level.Length() > MinHorizontalWay)
            Transform.Rotation = Rotations.Look(Vectors.Normalize(level));
        else
            // Not the previous one, which players who join later don't know.
            Transform.LocalRotation = LocalRotation;
        Distance = way.Length();
        // The speed must not be lost if a builder drags one node through the other.
        if (Vectors.Normalize(way) is var direction && direction != Vector3.Zero)
            Velocity = direction * (Velocity == Vector3.Zero ? 1 : Velocity.Length());
        FitSphere();
    }

    /// <summary>The sphere covers the whole path.</summary>
    void FitSphere()
    {
        if (CubeModel is not { } cubeModel || start is null || end is null)
            return;
        cullingSubscriber?.Setup(cubeModel.GetWorldBounds().Extents.Length() + Distance / 2, (start.WorldPosition + end.WorldPosition) / 2);
    }
}
