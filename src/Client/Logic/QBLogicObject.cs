namespace Pavuro.Client.Logic;

/// <summary>What gives, takes or shows logic signals, and whatever else builders place as a ready-made thing.</summary>
public abstract class QBLogicObject : QBWorldObjectClient
{
    readonly Bounds localBounds;

    protected QBLogicObject(WorldObjectTable data, ObjectTemplate template, WorldObjectMap worldObjects) : base(data, template, worldObjects)
    {
        InteractionFlags |= InteractionFlags.Selectable | InteractionFlags.CanRotateY | InteractionFlags.CanClone;
        PlayInteractionType = PlayInteractionType.ExcludeFromInteraction;
        PreviewLayerMask |= LayerFlags.Logic;
        SceneObject.Layer = LayerUtil.GetLayerNumber(LayerFlags.Logic);
        localBounds = ComputeLocalBounds(template.Object);
    }

    public override Bounds GetLocalBounds(BoundsContext boundsContext) => localBounds;

    /// <summary>Around all that the template draws; a cube where it draws nothing.</summary>
    static Bounds ComputeLocalBounds(SceneObject template)
    {
        var bounds = SharedCubeFunctions.GetAxisAlignedBoundsRecursively(template.Transform);
        return bounds?.Transform(template.Transform.WorldToLocal) ?? new(Vector3.Zero, Vector3.One);
    }
}
