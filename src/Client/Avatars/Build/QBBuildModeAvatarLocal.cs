/*
 * Runs the local player's avatar in build mode, linking the builder component, the edit mode, the
 * laser pointer and the spawn role receiver. Initialize has to come first, because Activate and
 * Update use the objects it creates. Between Activate and DeActivate, moves and scale changes
 * reach the receiver, and a kill command returns the builder to a spawn point. Suspend and
 * UnSuspend only switch the network object, so subscriptions and the receiver survive a
 * suspension.
 */
using Pavuro.Client.Cameras;
using Pavuro.Client.GameModes;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Avatars;

/// <summary>The flying avatar of the local builder. Its body isn't visible to the builder.</summary>
[Kind(WorldObjectType.BuildModeAvatar, AvatarOwner.ThisPlayer)]
public sealed partial class QBBuildModeAvatarLocal(WorldObjectTable data, WorldObjectMap worldObjects)
    : QBBuildModeAvatar(data, worldObjects), ILocalObject, ISpawnRoleLocal
{
    AvatarLocalBuildMode builder = null!;

    /// <summary>Null until the avatar is initialized. The session can end before that.</summary>
    EditMode? editMode;

    LaserPointer laserPoint = null!;

    /// <summary>Receives the avatar's state; null while the player has another avatar.</summary>
    SpawnRoleDataReceiver? spawnRoleDataReceiver;

    AvatarCamerasDesktopBuildMode Cameras => builder.AvatarCamerasDesktopBuildMode;

    public override void Initialize()
    {
        builder = SceneObject.Get<AvatarLocalBuildMode>()!;
        builder.Initialize(this);
        editMode = new(this);
        // The handlers stay subscribed and look up the receiver on each change, so they do nothing
        // while it is null.
        PositionChanged += (_, _) => spawnRoleDataReceiver?.Position.Value = WorldPosition;
        ScaleChanged += (_, _) => spawnRoleDataReceiver?.Scale.Value = Scale;
        laserPoint = InitLaser(isLocal: true);
        // The pointer stays hidden until Activate shows it.
        laserPoint.Object.SetActive(false);
        base.Initialize();
        if (Body is { } body)
            LimbManager = new AvatarLimbManagerLocal(Transform, (QBBodyObject)body.Component!,
                SceneObject.Get<AvatarEnabledChangeHandler>(), LimbRotationRuntimeData);
        QBGameControllerBase.Game.QBPlayerContainer.GetPlayerUnsafe(OwnerActorNr)?.NotifyAvatarCreated(Id);
    }

    public void Activate(int idFrom, SpawnRoleDataReceiver receiver, Vector3 position, Quaternion rotation)
    {
        SetNetworkObject(true);
        spawnRoleDataReceiver = receiver;
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.OnKillSelf += SetToSpawn;
        QBGameControllerBase.Game.PlayerController.SetAvatarLocalObject(this);
        builder.Activate();
        laserPoint.Object.SetActive(true);
        // Appends to the callback already registered for this command, so hiding the UI still does
        // its earlier work and also hides the pointer.
        ChatCommandManager.UpdateChatCommandCallback(ChatCommand.HideAllUI,
            ChatCommandManager.GetChatCommandCallback(ChatCommand.HideAllUI) + HideEditCube);
        (WorldPosition, WorldRotation) = (position, rotation);
        // Written directly too, so the receiver has the start position even if the assignment
        // above raises no PositionChanged.
        receiver.Position.Value = WorldPosition;
        receiver.WoId.Value = Id;
        CullingApiWrapper.SetDistanceReferencePoint(Transform);
    }

    public void DeActivate(int idTo, SpawnRoleDataReceiver receiver)
    {
        // Cleared first, so later moves no longer reach the receiver.
        spawnRoleDataReceiver = null;
        HideEditCube();
        // Subtraction takes out one occurrence, so each Activate needs one matching DeActivate.
        ChatCommandManager.UpdateChatCommandCallback(ChatCommand.HideAllUI,
            ChatCommandManager.GetChatCommandCallback(ChatCommand.HideAllUI) - HideEditCube);
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.OnKillSelf -= SetToSpawn;
    }

    public void Suspend() => RemoveNetworkObject();

    public void UnSuspend() => SetNetworkObject(true);

    /// <summary>
    /// Advances the edit mode by one frame and passes the input map on unchanged.
    /// </summary>
    public InputToInGameAction? Update(InputToInGameAction? interactionMap)
    {
        editMode!.FrameUpdate();
        return interactionMap;
    }

    public IInputToPlayerMovement? FixedUpdate(IInputToPlayerMovement? movementMap) => movementMap;

    public override void Destroy()
    {
        editMode?.Destroy();
        (LimbManager as AvatarLimbManagerLocal)?.Destroy();
        base.Destroy();
    }

    protected override Vector3 GetLookDirection() => Vector3.Normalize(MainCameraManager.Instance.FireDirection);

    /// <summary>
    /// Hides the whole laser object; a missing pointer is skipped.
    /// </summary>
    void HideEditCube() => laserPoint.OrNull()?.Object.SetActive(false);

    void SetToSpawn()
    {
        // Without a valid spawn point, the builder stays in place and the camera isn't reset.
        if (QBGameControllerBase.WOCM.GetValidSpawnPoint() is not { } spawnPoint)
            return;
        (WorldPosition, WorldRotation) = (spawnPoint.WorldPosition, spawnPoint.WorldRotation);
        MainCameraManager.Instance.CurrentCamera.OrNull()?.Reset();
    }
}
