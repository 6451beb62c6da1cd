using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>The avatar of a builder.</summary>
public abstract class QBBuildModeAvatar : QBGroup, IUpdatecontrollerSubscriberLateUpdate
{
    protected QBBuildModeAvatar(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        CurrentItem = RuntimeDataVariables.New(LiveValue.CurrentItem, 0, writeThrough: true);
        LimbRotationRuntimeData = new(RuntimeDataVariables);
    }

    /// <summary>The state of the pointer that shows other players what the builder does.</summary>
    public QBRuntimeDataVariable CurrentItem { get; }

    public LimbRotationRuntimeData LimbRotationRuntimeData { get; }

    /// <summary>Null if the avatar has no body.</summary>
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

    /// <summary>Creates the pointer that shows other players what the builder does.</summary>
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

    /// <summary>Makes the limbs follow the view.</summary>
    public virtual void UpdateControllerLateUpdate() => LimbManager?.UpdateLimbRotations(GetLookDirection());

    protected abstract Vector3 GetLookDirection();
}
