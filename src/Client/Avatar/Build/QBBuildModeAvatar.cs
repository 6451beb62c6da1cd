using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>A builder's figure.</summary>
public abstract class QBBuildModeAvatar : QBGroup, IUpdatecontrollerSubscriberLateUpdate
{
    protected QBBuildModeAvatar(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        CurrentItem = RuntimeDataVariables.New(LiveValue.CurrentItem, 0, writeThrough: true);
        LimbRotationRuntimeData = new(RuntimeDataVariables);
    }

    /// <summary>The pointer with which builders show each other what they do.</summary>
    public QBRuntimeDataVariable CurrentItem { get; }

    public LimbRotationRuntimeData LimbRotationRuntimeData { get; }

    /// <summary>None before a body has limbs.</summary>
    public AvatarLimbManager? LimbManager { get; protected set; }

    public QBBody? Body { get; private set; }

    public override void Initialize()
    {
        base.Initialize();
        UpdateController.AddLateUpdateObject(this);
    }

    public override void Destroy()
    {
        UpdateController.RemoveLateUpdateObject(this);
        base.Destroy();
    }

    /// <summary>The pointer with which others see what it does.</summary>
    protected LaserPointer InitLaser(bool isLocal)
    {
        var laser = TemplatePool.Instance.LaserPointer.Object.Copy().Get<LaserPointer>()!;
        laser.Initialize(isLocal, CurrentItem, SceneObject);
        return laser;
    }

    public override void AddChild(QBWorldObjectClient child)
    {
        base.AddChild(child);
        Body = child as QBBody ?? Body;
        child.SceneObject.SetActive(false);
    }

    /// <summary>The limbs follow the view.</summary>
    public virtual void UpdateControllerLateUpdate() => LimbManager?.UpdateLimbRotations(GetLookDirection());

    protected abstract Vector3 GetLookDirection();
}
