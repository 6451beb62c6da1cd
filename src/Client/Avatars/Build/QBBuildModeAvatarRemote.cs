using Pavuro.Client.Cameras;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>The avatar of another builder. It is only visible while the player is building.</summary>
[Kind(WorldObjectType.BuildModeAvatar)]
public sealed class QBBuildModeAvatarRemote(WorldObjectTable data, WorldObjectMap worldObjects)
: QBBuildModeAvatar(data, worldObjects), ISpawnRoleRemote
{
    const float CullingRadius = 3.5f;

    /// <summary>In meters: from the feet to the center of the body, and from there to the top of a hat.</summary>
    const float Middle = 1.2f, Reach = 1.7f;

    readonly DynamicCullingHandler cullingHandler = new(CullingRadius);

    public override void Initialize()
    {
        base.Initialize();
        if (Body is { } body)
        {
            LimbManager = new AvatarLimbManagerRemote(Transform, (QBBodyObject)body.Component!,
                SceneObject.Get<AvatarEnabledChangeHandler>(), LimbRotationRuntimeData);
            body.StartAnimation("Idle");
            body.SceneObject.SetActive(true);
            body.Accessories.Changed += RaisePlate;
            RaisePlate();
        }
        InitLaser(isLocal: false);
        SceneObject.SetActive(false);
        QBGameControllerBase.Game.QBPlayerContainer.GetPlayerUnsafe(OwnerActorNr)?.NotifyAvatarCreated(Id);
    }

    public void Activate(int idFrom, Vector3 position, Quaternion rotation)
    {
        (Position, Rotation) = (position, rotation);
        (QBGameControllerBase.Game.TransformNetworkManager.GetNetworkObject(Id) as QBNetworkListener)?.SetToCurrentPosition();
        SceneObject.SetActive(true);
        cullingHandler.ActivateCulling(SceneObject);
    }

    /// <summary>Hides the avatar while the camera is inside it, because builders fly through each other.</summary>
    public override void UpdateControllerLateUpdate()
    {
        base.UpdateControllerLateUpdate();
        bool isSeen = Vector3.Distance(MainCameraManager.Instance.Transform.Position, WorldPosition + new Vector3(0, Middle, 0)) > Reach;
        if (Body?.SceneObject.OrNull() is { } body && body.ActiveSelf != isSeen)
            body.SetActive(isSeen);
    }

    public void DeActivate(int idTo)
    {
        cullingHandler.DeActivateCulling();
        SceneObject.SetActive(false);
    }

    public override void Destroy()
    {
        base.Destroy();
        cullingHandler.DeActivateCulling();
    }

    protected override Vector3 GetLookDirection() => Transform.Forward;

    void RaisePlate() => SceneObject.Get<AvatarUIHandlerRemote>()?.Plate.HatHeight = Body!.Accessories.HatHeight;
}
