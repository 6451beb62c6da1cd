/*
 * Shows another player's building figure. Initialize prepares limbs and pointer but leaves the
 * figure hidden until Activate places it, shows it and starts culling; DeActivate hides it again.
 * Meanwhile the late update turns the limbs and hides the body while the camera is too close.
 */
using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>Another builder. He is seen while he builds.</summary>
[Kind(WorldObjectType.BuildModeAvatar)]
public sealed class QBBuildModeAvatarRemote(WorldObjectTable data, WorldObjectMap worldObjects)
: QBBuildModeAvatar(data, worldObjects), ISpawnRoleRemote
{
    const float CullingRadius = 3.5f;

    /// <summary>Metres from his feet to his middle, and from there to where his hat ends.</summary>
    const float Middle = 1.2f, Reach = 1.7f;

    readonly DynamicCullingHandler cullingHandler = new(CullingRadius);

    public override void Initialize()
    {
        base.Initialize();
        // The body must have been added as a child before this. AddChild switched it off, so it is
        // switched on here; without a body LimbManager stays null and the late update turns no
        // limbs.
        if (Body is { } body)
        {
            LimbManager = new AvatarLimbManagerRemote(Transform, (QBBodyObject)body.Component!,
                SceneObject.Get<AvatarEnabledChangeHandler>(), LimbRotationRuntimeData);
            body.StartAnimation("Idle");
            body.SceneObject.SetActive(true);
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

    /// <summary>Builders fly through each other: who is within him sees past him.</summary>
    public override void UpdateControllerLateUpdate()
    {
        base.UpdateControllerLateUpdate();
        // Measured from the camera to a point 1.2 above the figure's origin: at 1.5 away the body
        // is hidden, at 2 it is shown. SetActive is called only when that changes.
        bool isSeen = Vector3.Distance(MainCameraManager.Instance.Transform.Position, WorldPosition + new Vector3(0, Middle, 0)) > Reach;
        if (Body?.SceneObject.OrNone() is { } body && body.ActiveSelf != isSeen)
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
        // Repeated here because the figure can be destroyed without DeActivate having run.
        cullingHandler.DeActivateCulling();
    }

    protected override Vector3 GetLookDirection() => Transform.Forward;
}
