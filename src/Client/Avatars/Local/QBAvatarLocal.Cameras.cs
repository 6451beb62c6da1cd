/*
 * Gives cameras a narrow view of the avatar through IFollowedAvatar, and lets the avatar control
 * its cameras in return. The interface members are explicit, so they are reachable only through
 * the interface, and they compute their answers from the current state instead of storing copies.
 * ShowFromBehind and ResetView work in the other direction and change the current camera.
 */
using Pavuro.Client.Cameras;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>The part of the avatar that its cameras use.</summary>
public sealed partial class QBAvatarLocal : IFollowedAvatar
{
    static readonly Quaternion toPlayer = Rotations.FromAngles(0, 180, 0);

    /// <summary>
    /// Forwards to itemTaken, so camera handlers share one event with the avatar's other listeners.
    /// </summary>
    event Action<IFirstPersonItem>? IFollowedAvatar.OnEquip
    {
        add => itemTaken += value;
        remove => itemTaken -= value;
    }

    IFirstPersonItem? IFollowedAvatar.CurrentPickup => OwnHands.Item;

    /// <summary>
    /// A missing rigid body fails the pattern and counts as not in the air. So does any contact
    /// with water.
    /// </summary>
    bool IFollowedAvatar.IsInAir => RigidBody.OrNull() is { Grounded: false, WaterProximity: 0 } && !IsInVehicle;

    bool IFollowedAvatar.IsHidden => IsInMode(SpawnRoleModeType.Hidden);

    SceneObject? IFollowedAvatar.Vehicle =>
        QBGameControllerBase.WOCM.GetWorldObjectClient(QBGameControllerBase.WOCM.GetWoIDWithLocalOwnerHighestInHierarchy(Id))?.SceneObject;

    SceneObject? IFollowedAvatar.Torso => Body?.BodyData.GetPartBone(BodyData.PartIndex.Torso).Object;

    SceneObject? IFollowedAvatar.CopyArm(bool isLeft) => Body?.Component is QBBodyObject body ? AvatarDouble.ArmOf(body, isLeft) : null;

    /// <summary>
    /// Null means that the avatar isn't a ghost, which differs from an opacity of 0.
    /// </summary>
    float? IFollowedAvatar.GhostOpacity => CurrentState is AvatarRuntimeState.Ghost or AvatarRuntimeState.ReviveWait ? GhostTransparency
        : null;

    (Vector3 Position, Quaternion Rotation)? IFollowedAvatar.ReviveView =>
        CurrentState == AvatarRuntimeState.ReviveWait && ReviveState?.SafeGroundedData is { } spot
            ? (spot.CameraPosition, spot.CameraRotation)
            : null;

    /// <summary>In first-person view, the blinking body would be visible from the inside.</summary>
    void IFollowedAvatar.ToggleBlinking(bool on) => Body?.Blinker.Visible = on;

    /// <summary>
    /// The comparison with true turns a missing interactable into false.
    /// </summary>
    bool IFollowedAvatar.HasModifier(AvatarModifierPackageType type) => InteractableLocal.OrNull()?.HasModifier(type) == true;

    PlayCameras Cameras => AvatarLocal.CameraController;

    /// <summary>The camera's distance grows with the avatar.</summary>
    static void ScaleCamera(float scale)
    {
        var type = QBGameControllerBase.Game.GameType;
        if (MainCameraManager.HasSetting(type))
            MainCameraManager.GetSettings(type).ScaleCameraValues(scale);
    }

    /// <summary>Moves the view behind the avatar.</summary>
    public void ResetView() => ResetView(WorldRotation);

    static void ResetView(Quaternion rotation)
    {
        var camera = MainCameraManager.Instance.CurrentCamera;
        camera.OrNull()?.Reset();
        // Set after Reset, so that the requested rotation is the one that remains.
        camera.OrNull()?.Transform.Rotation = rotation;
    }

    /// <summary>Shows the third-person view and clears the damage indicators.</summary>
    void ShowFromBehind()
    {
        Cameras.DamageIndicator.OrNull()?.ResetIndicators();
        MainCameraManager.Instance.CamMaskMode = MaskMode.Default;
        // Must precede ResetView, which acts on whichever camera is current.
        Cameras.SetCamera(CameraType.ThirdPerson);
        ResetView();
        if (MainCameraManager.Instance.HasJustOpened)
            Cameras.LobbyStateCamera.LeadIntoWorld();
    }
}
