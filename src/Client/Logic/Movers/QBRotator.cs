/*
 * Turns a cube model with the clock-based poses of QBMovable, and decides when the turning pauses
 * and whether the model is in view. Initialize sets up culling only if the base class has found a
 * cube model. Later changes of chunks or position refit the culling sphere, whose callback passes
 * visibility to SetVisible. Selection and cube editing both write PausedMovement.
 */
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Logic;

/// <summary>A cube model that rotates by itself.</summary>
[Kind(BlueprintType.Rotator)]
public sealed class QBRotator(WorldObjectTable data, WorldObjectMap worldObjects) : QBMovable(data, worldObjects)
{
    const int DistanceBand = 2;

    /// <summary>The rotators that builders have selected. A rotator only stops if it is the only one.</summary>
    sealed class Selection : HashSet<QBRotator>;

    CullingSubscriberBase? cullingSubscriber;

    public override Vector3 WorldPivot => WorldPosition;

    /// <summary>
    /// AngularVelocity is axis times speed, so axis "0 1 0" at speed 2 gives (0, 2, 0), a
    /// horizontal rotator. Speed 0 or a slanted axis gives Missing.
    /// </summary>
    public override QBWorldObjectDocumentationType DocumentationType => AngularVelocity switch
    {
        { X: 0, Y: not 0, Z: 0 } => QBWorldObjectDocumentationType.HorizontalRotator,
        { X: not 0, Y: 0, Z: 0 } => QBWorldObjectDocumentationType.VerticalRotator,
        _ => QBWorldObjectDocumentationType.Missing,
    };

    public override void Initialize()
    {
        base.Initialize();
        if (CubeModel is not { } cubeModel)
        {
            Log.Warning(
                $"Rotator {Id} init - movable's cube model is NULL! If this is a new platform group restart the session. Otherwise it is broken.");
            return;
        }
        LimitCubes(CubeModelPart, cubeModel);
        // Clicking the model selects the whole rotator.
        cubeModel.InteractionFlags &= ~InteractionFlags.DirectlySelectable;
        // After a pause, the angle comes from the clock again, so the model jumps ahead instead of
        // continuing from where it stopped.
        cubeModel.BeingEditedChanged += (_, _) => PausedMovement = cubeModel.BeingEdited;
        if (HasInteractionFlag(InteractionFlags.IsPreview))
        {
            cubeModel.PreviewOwnerProfileId = PreviewOwnerProfileId;
            cubeModel.InteractionFlags |= InteractionFlags.IsPreview;
            cubeModel.AddPreviewBox();
        }
        cullingSubscriber = new(change => SetVisible(CullingApiWrapper.Visible(change, cullingSubscriber!.DistanceBandIndex)));
        FitSphere();
        cubeModel.ChunksChanged += _ => FitSphere();
        PositionChanged += (_, _) => FitSphere();
    }

    public override void Destroy()
    {
        // If it stayed in the set, a rotator selected later would not count as the only one and
        // would keep turning.
        SessionState.Get<Selection>().Remove(this);
        cullingSubscriber?.Destroy();
        cullingSubscriber = null;
        base.Destroy();
    }

    public override void OnSelectedChanged(bool selected)
    {
        // The set must be up to date before the test below. If A is selected and then B, A stays
        // stopped and B keeps turning.
        if (selected)
            SessionState.Get<Selection>().Add(this);
        else
            SessionState.Get<Selection>().Remove(this);
        // Deselected rotators always continue, because nothing would restart them later.
        if (CubeModel is not { BeingEdited: true } && (!selected || SessionState.Get<Selection>().All(other => other == this)))
            PausedMovement = selected;
        base.OnSelectedChanged(selected);
    }

    /// <summary>The cube model has its own box.</summary>
    public override void AddPreviewBox()
    {
    }

    public override void SetWorldObjectToPurchased()
    {
        base.SetWorldObjectToPurchased();
        CubeModel?.SetWorldObjectToPurchased();
    }

    /// <summary>Preview images need space for the model at every angle.</summary>
    public override Bounds GetLocalBounds(BoundsContext boundsContext)
    {
        // For previews, the box is joined with its mirror image about the origin: center x = 1 and
        // width 2 span 0 to 2, which becomes -2 to 2.
        var bounds = base.GetLocalBounds(boundsContext);
        if (boundsContext == BoundsContext.Preview)
            bounds.Encapsulate(new Bounds(-bounds.Center, bounds.Size));
        return bounds;
    }

    /// <summary>The sphere covers every rotation.</summary>
    void FitSphere()
    {
        if (cullingSubscriber is not { } sphere)
            return;
        var bounds = CubeModel!.GetWorldBounds();
        // With the bounds' center 3 meters from the pivot and extents (1, 2, 2), the radius is 3 +
        // 3 = 6.
        sphere.Setup(Vector3.Distance(WorldPosition, bounds.Center) + bounds.Extents.Length(), WorldPosition, DistanceBand);
    }
}
