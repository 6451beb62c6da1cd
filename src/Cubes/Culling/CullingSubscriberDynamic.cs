namespace Pavuro.Cubes;

/// <summary>The bounding sphere of a moving object. Deactivates its scene object, and optionally others, while it isn't visible.</summary>
public sealed class CullingSubscriberDynamic : ICullingSubscriber, IUpdatecontrollerSubscriberUpdate
{
    readonly int cullingBandIndex;
    readonly SceneObject root;
    readonly SceneObject[] children;

    public CullingSubscriberDynamic(float radius, int cullingBandIndex, SceneObject root, params SceneObject[] children)
    {
        (this.cullingBandIndex, this.root, this.children) = (cullingBandIndex, root, children);
        CullingApiWrapper.Subscribe(this);
        CullingApiWrapper.SphereOf(this) = new(root.Transform.Position, radius);
        UpdateController.AddUpdateObject(this);
    }

    public int CullingIndex { get; set; } = -1;

    /// <summary>Whether the objects stay active behind the camera, because players can hear them.</summary>
    public bool IsAudible { get; init; }

    public void SetCullingRadius(float radius) => CullingApiWrapper.SphereOf(this).Radius = radius;

    public void UpdateControllerUpdate() => CullingApiWrapper.SphereOf(this).Center = root.Transform.Position;

    public void OnStateChanged(SphereChange change)
    {
        bool active = IsAudible ? change.Band <= cullingBandIndex : CullingApiWrapper.Visible(change, cullingBandIndex);
        root.ActiveSelf = active;
        foreach (var child in children)
            child.ActiveSelf = active;
    }

    public void Destroy()
    {
        CullingApiWrapper.UnSubscribe(this);
        UpdateController.RemoveUpdateObject(this);
    }
}
