using Pavuro.Client.Cameras;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Avatar;

public sealed partial class QBAvatarLocal
{
    /// <summary>He is just coming into the game. What isn't urgent waits until he is there.</summary>
    public bool IsArriving => CurrentState == AvatarRuntimeState.Hidden && QBGameControllerBase.GameMode == QBGameMode.Play
        && (!Arrival.HasBegun || Arrival.IsRunning);

    static ArrivalInGame Arrival => QBGameControllerBase.Game.Get<ArrivalInGame>();

    /// <summary>
    /// Nobody else sees the avatar; it looks at its player. Who comes into the game falls out of the sky and waves first.
    /// </summary>
    sealed class LobbyMode(QBAvatarLocal avatar) : AvatarMode(avatar, SpawnRoleModeType.Hidden)
    {
        const string Arrive = "Arrive", Idle = "Idle";

        /// <summary>Seconds in which he passes over to standing: after his arrival, and when he is called away from it.</summary>
        const float CalmSeconds = 0.3f, CalledSeconds = 0.15f;

        const float MeasuringInterval = 1;

        readonly PointerGaze gaze = new();
        float measuredAt = float.NegativeInfinity;

        static bool IsSeen => !Camera.AreCovered && MainCameraManager.Instance.CamMaskMode == MaskMode.AvatarLobbyFocus;

        public override void Activate(AvatarRuntimeState fromMode)
        {
            bool isAlone = QBGameControllerBase.GameMode != QBGameMode.Edit
                || QBGameControllerBase.EditModeUI is { IsInPlayInEditMode: true };
            base.Activate(fromMode);
            if (isAlone)
                MainCameraManager.Instance.CamMaskMode = MaskMode.AvatarLobbyFocus;
            EnterLobby();
            FaceThePlayer();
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
            // He may have put on another one.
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
            // In his leaps he is taller. Until he stands there is room for his hat.
            if (Arrival.IsRunning)
                Avatar.Cameras.LobbyStateCamera.AvatarHeight = LobbyStateCamera.LeastHeight + body.Accessories.HatHeight;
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

        /// <summary>On a layer that a camera can show alone.</summary>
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

    /// <summary>Once in a session: whoever comes back to the lobby just stands there.</summary>
    sealed class ArrivalInGame
    {
        public bool HasBegun { get; set; }

        public bool IsRunning { get; set; }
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
            // Something may just have been close behind him.
            Avatar.SetTransparency(1);
            Avatar.ShowFromBehind();
            // Whoever runs is counted down once the round has begun: twice would be a false start.
            if (!WinningConditionControl.HasRuns)
                NotificationController.PushNotification(NotificationType.WaitCountDown,
                    new ParameterTable { [NotificationKey.ShowNow] = true }, NotificationLifetime.High);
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
