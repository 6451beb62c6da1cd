using Pavuro.Client.Cameras;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Avatars;

public sealed partial class QBAvatarLocal
{
    /// <summary>Whether the player is just entering the game. Work that isn't urgent can wait until that has finished.</summary>
    public bool IsArriving => CurrentState == AvatarRuntimeState.Hidden && QBGameControllerBase.GameMode == QBGameMode.Play
        && (!Arrival.HasBegun || Arrival.IsRunning);

    static ArrivalInGame Arrival => QBGameControllerBase.Game.Get<ArrivalInGame>();

    /// <summary>The avatar is invisible to others and faces its player. On entering the game it falls from the sky and waves.</summary>
    sealed class LobbyMode(QBAvatarLocal avatar) : AvatarMode(avatar, SpawnRoleModeType.Hidden)
    {
        const string Arrive = "Arrive", Idle = "Idle";

        /// <summary>Duration in seconds of the transition to standing: after the arrival, and if the player interrupts it.</summary>
        const float CalmSeconds = 0.3f, CalledSeconds = 0.15f;

        const float MeasuringInterval = 1;

        readonly PointerGaze gaze = new();
        float measuredAt = float.NegativeInfinity;

        static bool IsSeen => !Camera.IsScreenCovered && MainCameraManager.Instance.CamMaskMode == MaskMode.AvatarLobbyFocus;

        public override void Activate(AvatarRuntimeState fromMode)
        {
            bool isAlone = QBGameControllerBase.GameMode != QBGameMode.Edit
                || QBGameControllerBase.EditModeUI is { IsInPlayInEditMode: true };
            base.Activate(fromMode);
            if (isAlone)
                MainCameraManager.Instance.CamMaskMode = MaskMode.AvatarLobbyFocus;
            EnterLobby();
            // Some avatars start in this mode without having played.
            Avatar.LimbManager?.SetLimbRotatorActivity(false);
            Avatar.ResetAvatar();
            // Only now, because leaving a ball turns the body forward.
            FaceThePlayer();
            Avatar.SetToSpawnTransform();
            Avatar.Cameras.PushCamera(CameraType.LobbyState);
            Avatar.Cameras.LobbyStateCamera.SetRotation(Avatar.WorldRotation);
            Avatar.Body?.Visible = true;
        }

        public override void DeActivate(AvatarRuntimeState toMode)
        {
            if (Arrival.IsRunning)
                Avatar.Body?.Animation.AvatarAnimation.CrossFade(Idle, CalledSeconds);
            (Arrival.HasBegun, Arrival.IsRunning) = (true, false);
            Avatar.Body?.Rotation = Quaternion.Identity;
            MainCameraManager.Instance.CamMaskMode = MaskMode.Default;
            SetBodyLayer(LayerFlags.Player);
            Avatar.Cameras.RemoveCamera(CameraType.LobbyState);
        }

        public override void FrameUpdate(InputToInGameAction interactionMap)
        {
            if (Avatar.Body is not { } body || QBGameControllerBase.GameMode != QBGameMode.Play)
                return;
            // The player may have switched to another body.
            if (body.SceneObject.Layer != LayerUtil.GetLayerNumber(LayerFlags.CamRotateTarget))
                FaceThePlayer();
            var movements = body.Animation.AvatarAnimation;
            if (!Arrival.HasBegun && IsSeen)
            {
                Arrival.HasBegun = Arrival.IsRunning = true;
                movements.Play(Arrive);
            }
            else if (Arrival.IsRunning && !movements.IsPlayingClip(Arrive))
            {
                Arrival.IsRunning = false;
                movements.CrossFade(Idle, CalmSeconds);
            }
            // The avatar is taller during its jumps, so reserve space for its hat until it stands.
            if (Arrival.IsRunning)
                Avatar.Cameras.LobbyStateCamera.AvatarHeight = LobbyStateCamera.MinHeight + body.Accessories.HatHeight;
            if (Time.Now - measuredAt < MeasuringInterval || !movements.IsPlayingClip(Idle))
                return;
            measuredAt = Time.Now;
            Avatar.Cameras.LobbyStateCamera.AvatarHeight = body.MeasureHeight();
        }

        public override void LateUpdate()
        {
            if (Avatar.Body is { } body && IsSeen)
                gaze.Update(body.Transform, body.BodyData.GetPartBone(BodyData.PartIndex.Head), isActive: !Arrival.IsRunning);
        }

        /// <summary>Uses a layer that a camera can show alone.</summary>
        void FaceThePlayer()
        {
            SetBodyLayer(LayerFlags.CamRotateTarget);
            Avatar.Body?.Rotation = toPlayer;
        }

        void SetBodyLayer(LayerFlags layer)
        {
            if (Avatar.Body is { } body)
                LayerUtil.SetLayerRecursively(body.Transform, LayerUtil.GetLayerNumber(layer));
        }
    }

    /// <summary>Played once per session. Players who return to the lobby just stand there.</summary>
    sealed class ArrivalInGame
    {
        public bool HasBegun { get; set; }

        public bool IsRunning { get; set; }
    }

    /// <summary>Waits for the next round.</summary>
    sealed class WaitMode(QBAvatarLocal avatar) : AvatarMode(avatar, SpawnRoleModeType.Hidden)
    {
        readonly AvatarInputControllerDead inputController = new();

        public override void Activate(AvatarRuntimeState fromMode)
        {
            base.Activate(fromMode);
            Avatar.ResetAvatar();
            Avatar.SetToSpawnTransform();
            inputController.Rotation = Avatar.WorldRotation;
            // The avatar may be transparent because the camera was close.
            Avatar.SetTransparency(1);
            Avatar.ShowFromBehind();
            // Game modes with runs have their own countdown at the start of the round. A second one would be confusing.
            if (!WinningConditionControl.HasRuns)
                NotificationController.PushNotification(NotificationType.WaitCountDown,
                    new ParameterTable { [NotificationKey.ShowNow] = true }, NotificationLifetime.High);
            if (fromMode == AvatarRuntimeState.Ghost)
                Avatar.SetMode(AvatarRuntimeState.Ghost);
        }

        public override void FrameUpdate(InputToInGameAction interactionMap)
        {
            Avatar.RigidBody.UpdateFunction();
            if (QBGameControllerBase.Game.IsRoundOver)
                return;
            // If the ground was destroyed in the last round, the avatar has fallen. Now the ground is there again.
            if (!Avatar.CanStandAt(Avatar.WorldPosition))
                Avatar.SetToSpawnTransform();
            Avatar.SetMode(AvatarRuntimeState.Playing);
        }

        public override void FixedUpdate(IInputToPlayerMovement movementMap) => Avatar.RigidBody.FixedUpdateFunction(inputController);
    }
}
