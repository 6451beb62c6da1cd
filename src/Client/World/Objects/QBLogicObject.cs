using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>An object that outputs, receives or shows logic signals, and other ready-made objects that builders place.</summary>
public abstract class QBLogicObject : QBWorldObjectClient
{
    readonly Bounds localBounds;
    CullingSubscriberBase? cullingSubscriberBase;
    SceneObject? lodSceneObject;

    protected QBLogicObject(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        PlayInteractionType = PlayInteractionType.ExcludeFromInteraction;
        PreviewLayerMask |= LayerFlags.Logic;
        SceneObject.Layer = LayerUtil.GetLayerNumber(LayerFlags.Logic);
        localBounds = FindLocalBounds(Template.OrNull() ?? throw new InvalidOperationException($"{GetType().Name} has no template."));
    }

    protected override Vector3 GridSize => Vector3.One;

    public override Bounds GetLocalBounds(BoundsContext boundsContext) => localBounds;

    /// <summary>False while the world is loading, when events are from before the player joined.</summary>
    protected static bool IsNews => QBGameControllerBase.JoinState == QBJoinState.Playing;

    /// <summary>Whether players can see it too, not only builders.</summary>
    protected virtual bool HasVisualsInPlaymode => true;

    public override void Initialize()
    {
        base.Initialize();
        if (QBGameControllerBase.EditModeUI is { } screens)
            screens.EditModeChange += UpdatePlayed;
        UpdatePlayed();
    }

    public override void Destroy()
    {
        if (QBGameControllerBase.EditModeUI is { } screens)
            screens.EditModeChange -= UpdatePlayed;
        cullingSubscriberBase?.Destroy();
        cullingSubscriberBase = null;
        base.Destroy();
    }

    public override void PositionChangedNotify()
    {
        cullingSubscriberBase?.Position = WorldPosition;
        base.PositionChangedNotify();
    }

    public override void ShowWhole(Action look)
    {
        bool wasAwake = lodSceneObject.OrNull()?.ActiveSelf != false;
        lodSceneObject.OrNull()?.ActiveSelf = true;
        base.ShowWhole(look);
        lodSceneObject.OrNull()?.ActiveSelf = wasAwake;
    }

    /// <summary>
    /// Called when players start to use the object, or when builders can edit it again. Each may need a different collider.
    /// </summary>
    protected virtual void SetPlayed(bool isPlayed)
    {
    }

    /// <summary>Deactivates a part of the object while it is out of view, or too far away for its size.</summary>
    protected void SetupCulling(SceneObject lodSceneObject, float radius)
    {
        if (!HasVisualsInPlaymode && QBGameControllerBase.EditModeUI is null)
            return;
        cullingSubscriberBase?.Destroy();
        this.lodSceneObject = lodSceneObject;
        cullingSubscriberBase = new LodSphere(this);
        cullingSubscriberBase.Setup(radius, WorldPosition);
    }

    void UpdatePlayed() => SetPlayed(SessionState.IsInPlay);

    static Bounds FindLocalBounds(SceneObject template) =>
        template.Get<ObjectTemplate>() is { } parts ? parts.LocalBounds ??= ComputeLocalBounds(template) : ComputeLocalBounds(template);

    /// <summary>The bounds of all renderers; a unit cube if there are none.</summary>
    static Bounds ComputeLocalBounds(SceneObject template)
    {
        var bounds = template.Transform.GetVisibleBounds();
        return bounds?.Transform(template.Transform.WorldToLocal) ?? new(Vector3.Zero, Vector3.One);
    }

    /// <summary>A subclass, because an action for each of thousands of objects would take more memory.</summary>
    sealed class LodSphere(QBLogicObject owner) : CullingSubscriberBase
    {
        public override void OnStateChanged(SphereChange change) =>
            owner.lodSceneObject.OrNull()?.ActiveSelf = CullingApiWrapper.Visible(change, DistanceBandIndex);
    }
}
