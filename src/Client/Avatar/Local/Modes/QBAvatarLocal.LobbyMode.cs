using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Avatar;

public sealed partial class QBAvatarLocal
{
    /// <summary>Nobody else sees the avatar; it looks at its player.</summary>
    sealed class LobbyMode(QBAvatarLocal avatar) : AvatarMode(avatar, SpawnRoleModeType.Hidden)
    {
        static readonly Quaternion toCamera = Rotations.FromAngles(0, 180, 0);

        public override void Activate(AvatarRuntimeState fromMode)
        {
            bool isAlone = QBGameControllerBase.GameMode != QBGameMode.Edit
                || QBGameControllerBase.EditModeUI is { IsInPlayInEditMode: true };
            base.Activate(fromMode);
            SetBodyLayer(LayerFlags.CamRotateTarget);
            if (isAlone)
                MainCameraManager.Instance.CamMaskMode = MaskMode.AvatarLobbyFocus;
            EnterLobby();
            Avatar.Body?.Rotation = toCamera;
            // Some begin here, and have never played.
            Avatar.LimbManager?.SetLimbRotatorActivity(false);
            Avatar.ResetAvatar();
            Avatar.SetToSpawnTransform();
            Avatar.Cameras.PushCamera(CameraType.LobbyState);
            Avatar.Cameras.LobbyStateCamera.SetRotation(Avatar.WorldRotation);
            Avatar.Body?.Visible = true;
        }

        public override void DeActivate(AvatarRuntimeState toMode)
        {
            Avatar.Body?.Rotation = Quaternion.Identity;
            MainCameraManager.Instance.CamMaskMode = MaskMode.Default;
            SetBodyLayer(LayerFlags.Player);
            Avatar.Cameras.RemoveCamera(CameraType.LobbyState);
        }

        /// <summary>A camera can show nothing but this layer.</summary>
        void SetBodyLayer(LayerFlags layer)
        {
            if (Avatar.Body is { } body)
                LayerUtil.SetLayerRecursively(body.Transform, LayerUtil.GetLayerNumber(layer));
        }
    }

    /// <summary>For the next round.</summary>
    sealed class WaitMode(QBAvatarLocal avatar) : AvatarMode(avatar, SpawnRoleModeType.Hidden)
    {
        readonly AvatarInputControllerDead inputController = new();

        public override void Activate(AvatarRuntimeState fromMode)
        {
            base.Activate(fromMode);
            Avatar.ResetAvatar();
            Avatar.SetToSpawnTransform();
            inputController.Rotation = Avatar.WorldRotation;
            Avatar.ShowFromBehind();
            NotificationController.PushNotification(NotificationType.WaitCountDown, new ParameterTable { [NotificationKey.ShowNow] = true },
                NotificationLifetime.High);
            if (fromMode == AvatarRuntimeState.Ghost)
                Avatar.SetMode(AvatarRuntimeState.Ghost);
        }

        public override void FrameUpdate(InputToInGameAction interactionMap)
        {
            Avatar.RigidBody.UpdateFunction();
            if (GameState != QBGameStateType.RoundEnded)
                Avatar.SetMode(AvatarRuntimeState.Playing);
        }

        public override void FixedUpdate(IInputToPlayerMovement movementMap) => Avatar.RigidBody.FixedUpdateFunction(inputController);
    }
}
