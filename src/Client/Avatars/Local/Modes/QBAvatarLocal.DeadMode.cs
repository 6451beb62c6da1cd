/*
 * Covers the time from the avatar's death until it respawns or is revived. Both death modes share
 * LyingMode, which publishes the same Dead role, sets the respawn time, empties the hands and
 * chooses the cameras; they differ in wait, camera delay and statistics. The motor keeps running
 * on an input that asks for no movement. SetMode calls DeActivate before the next Activate, so
 * restarting a mode doesn't double the lobby subscription.
 */
using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Avatars;

public sealed partial class QBAvatarLocal
{
    /// <summary>The avatar lies on the ground. Gravity and impulses still move it.</summary>
    abstract class LyingMode(QBAvatarLocal avatar) : AvatarMode(avatar, SpawnRoleModeType.Dead)
    {
        /// <summary>Seconds until the view switches from third person to the dead avatar's camera.</summary>
        const float CameraDelay = 0.5f;

        readonly AvatarInputControllerDead inputController = new();
        float deadTime;
        bool isDeadCameraDelayed;

        /// <summary>Seconds until the player may play again.</summary>
        protected abstract float Wait { get; }

        /// <summary>Whether the third-person camera is shown first.</summary>
        protected abstract bool DelaysCamera(bool isFirstPerson);

        public override void Activate(AvatarRuntimeState fromMode)
        {
            base.Activate(fromMode);
            deadTime = Time.Now;
            QBGameControllerBase.LocalPlayer.RespawnTime = Time.Now + Wait;
            Avatar.SetAnimation("Dead");
            Avatar.OwnHands.Empty();
            Avatar.LeaveSeat();
            Avatar.triggerHandler.Enabled = false;
            // Evaluated before SetCamera below, because the answer depends on the camera in use at
            // the moment of death.
            isDeadCameraDelayed = DelaysCamera(MainCameraManager.Instance.CurrentCamera is FirstPersonCamera);
            Avatar.Cameras.SetCamera(isDeadCameraDelayed ? CameraType.ThirdPerson : CameraType.DeadCamera);
            QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.OnSetToEditMode += EnterLobby;
        }

        public override void DeActivate(AvatarRuntimeState toMode) =>
            QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.OnSetToEditMode -= EnterLobby;

        public override void FrameUpdate(InputToInGameAction interactionMap)
        {
            if (Avatar.RigidBody.Enabled)
                Avatar.RigidBody.UpdateFunction();
            // For a death at 12.0, the first frame later than 12.5 switches the camera. Clearing
            // the flag then limits this to one switch per activation.
            if (!isDeadCameraDelayed || Time.Now <= deadTime + CameraDelay)
                return;
            isDeadCameraDelayed = false;
            Avatar.Cameras.SetCamera(CameraType.DeadCamera);
        }

        public override void FixedUpdate(IInputToPlayerMovement movementMap)
        {
            if (!Avatar.RigidBody.Enabled)
                return;
            // Copied before each step, so the motor is asked for the rotation the body already
            // has, not an older one.
            inputController.Rotation = Avatar.RigidBody.Controller.Transform.Rotation;
            Avatar.RigidBody.FixedUpdateFunction(inputController);
        }
    }

    sealed class DeadMode : LyingMode
    {
        public DeadMode(QBAvatarLocal avatar) : base(avatar)
        {
            avatar.OnKilled += (_, _, _) => BeginWaiting();
            avatar.OnSuicide += BeginWaiting;
        }

        protected override float Wait => Lives.RespawnDuration;

        public override void Activate(AvatarRuntimeState fromMode)
        {
            base.Activate(fromMode);
            // Restarting this mode passes Dead as fromMode and mustn't count a second death. A
            // revivable death is counted here only on the change from Revive to Dead.
            if (fromMode != AvatarRuntimeState.Dead)
                QBGameControllerBase.OperationRequests.IncrementStatRequest(IncrementStatRequestType.Died, 0);
        }

        public override void DeActivate(AvatarRuntimeState toMode)
        {
            base.DeActivate(toMode);
            // Leaving for Ghost or the lobby skips this call.
            if (toMode == AvatarRuntimeState.Playing)
                Avatar.OnRespawn();
        }

        protected override bool DelaysCamera(bool isFirstPerson) => isFirstPerson && !Avatar.OwnHands.AreAiming;

        /// <summary>Also applies if the player can be revived. Players who decline can respawn as soon as all others.</summary>
        void BeginWaiting() => QBGameControllerBase.LocalPlayer.RespawnTime = Time.Now + Wait;
    }

    /// <summary>The avatar is dead, but the player can still revive it.</summary>
    sealed class ReviveMode(QBAvatarLocal avatar) : LyingMode(avatar)
    {
        protected override float Wait => QBLocalPlayer.ReviveTimeout;

        /// <summary>
        /// Either condition is enough, unlike in DeadMode: a player aiming in first person sees the
        /// third-person view first here, but the dead camera at once there.
        /// </summary>
        protected override bool DelaysCamera(bool isFirstPerson) => isFirstPerson || Avatar.OwnHands.AreAiming;
    }

    /// <summary>Has no movement input and keeps its direction.</summary>
    sealed class AvatarInputControllerDead : IMotorAPI
    {
        public Vector3 Direction { get => Vector3.Zero; set { } }

        public Quaternion Rotation { get; set; } = Quaternion.Identity;

        public bool Jump => false;
    }

    /// <summary>
    /// Does nothing without a play mode UI. As a static method it gives equal delegates, so -=
    /// removes what += added.
    /// </summary>
    static void EnterLobby() => QBGameControllerBase.PlayModeUI?.InLobbyState = true;
}
