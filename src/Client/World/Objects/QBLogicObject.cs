using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>What gives, takes or shows logic signals, and whatever else builders place as a ready-made thing.</summary>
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
        localBounds = FindLocalBounds(Template.OrNone() ?? throw new InvalidOperationException($"{GetType().Name} has no template."));
    }

    protected override Vector3 GridSize => Vector3.One;

    public override Bounds GetLocalBounds(BoundsContext boundsContext) => localBounds;

    /// <summary>False as long as the world is opening: nobody hears what happened before he came.</summary>
    protected static bool IsNews => QBGameControllerBase.JoinState == QBJoinState.Playing;

    /// <summary>Players see something of it as well, not only builders.</summary>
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
        bool wasAwake = lodSceneObject.OrNone()?.ActiveSelf != false;
        lodSceneObject.OrNone()?.ActiveSelf = true;
        base.ShowWhole(look);
        lodSceneObject.OrNone()?.ActiveSelf = wasAwake;
    }

    /// <summary>Players use it from now on, or builders pick it up and link it: it may need another collider for each.</summary>
    protected virtual void SetPlayed(bool isPlayed)
    {
    }

    /// <summary>Has a part of it sleep while it is out of sight, or too far away for its size.</summary>
    protected void SetupCulling(SceneObject lodSceneObject, float radius)
    {
        if (!HasVisualsInPlaymode && QBGameControllerBase.EditModeUI is null)
            return;
        cullingSubscriberBase?.Destroy();
        this.lodSceneObject = lodSceneObject;
        cullingSubscriberBase = new LodSphere(this);
        cullingSubscriberBase.Setup(radius, WorldPosition);
    }

    void UpdatePlayed() => SetPlayed(SessionState.IsPlayed);

    static Bounds FindLocalBounds(SceneObject template) =>
        template.Get<ObjectTemplate>() is { } parts ? parts.LocalBounds ??= ComputeLocalBounds(template) : ComputeLocalBounds(template);

    /// <summary>Around all that the template draws; a cube where it draws nothing.</summary>
    static Bounds ComputeLocalBounds(SceneObject template)
    {
        var bounds = template.Transform.GetVisibleBounds();
        return bounds?.Transform(template.Transform.WorldToLocal) ?? new(Vector3.Zero, Vector3.One);
    }

    /// <summary>One for each of thousands of things: an action would take more memory.</summary>
    sealed class LodSphere(QBLogicObject owner) : CullingSubscriberBase
    {
        public override void OnStateChanged(SphereChange change) =>
            owner.lodSceneObject.OrNone()?.ActiveSelf = CullingApiWrapper.Visible(change, DistanceBandIndex);
    }
}
