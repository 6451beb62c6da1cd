/*
 * Drives the avatar through a round in two loops. The frame update picks the camera, checks for
 * deaths by falling and by being stuck, and hands input to the hands; the fixed update feeds
 * movement input to the motor and then reads the motor back for sounds and animation. HandleLeaps
 * refreshes the jump flag and air time that SetAnimationState reads, so it must run first.
 * Activation hands over to the wait mode if the round has ended, and that mode returns here when
 * the next one runs.
 */
using Pavuro.Client.Cameras;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;

namespace Pavuro.Client.Avatar;

public sealed partial class QBAvatarLocal
{
    /// <summary>The player plays.</summary>
    sealed class WalkMode : AvatarMode
    {
        /// <summary>How deep the body is in the water when it begins to swim.</summary>
        const float SwimStartProximity = 0.6f;

        /// <summary>Seconds off the ground after which legs no longer run: a step down or a bump is less.</summary>
        const float LongestStep = 0.25f;

        /// <summary>
        /// Null if the avatar has no sound component, hence the OrNone before each call.
        /// </summary>
        readonly AvatarSound? avatarSound;
        bool isFiring, isJumping;
        /// <summary>
        /// Fixed steps off the ground added up, and the downward speed in the last of them,
        /// positive when falling.
        /// </summary>
        float airSeconds, fallingSpeed;

        /// <summary>
        /// Handlers are added here and not in Activate, because this object is reused for each
        /// return to play and would otherwise collect one more of each every time.
        /// </summary>
        public WalkMode(QBAvatarLocal avatar) : base(avatar, SpawnRoleModeType.Playing)
        {
            avatar.IsFiring.OnChange += firing => isFiring = (bool)firing!;
            avatarSound = avatar.SceneObject.Get<AvatarSound>();
            avatar.RigidBody.OnWallJump += () => avatarSound.OrNone()?.HandleWallJump();
            avatar.RigidBody.OnActiveBounce += () => avatarSound.OrNone()?.HandleActiveBounce();
        }

        public override void Activate(AvatarRuntimeState fromMode)
        {
            base.Activate(fromMode);
            // Who begins anew isn't healed.
            Avatar.HealParticleSpawnTime = Time.Now;
            Avatar.Shield.Value = 0;
            Avatar.ResetAvatar();
            // After a countdown he is at his place already.
            if (fromMode is not (AvatarRuntimeState.Playing or AvatarRuntimeState.TimeAttackFlagDebriefing))
                Avatar.StepAside(isForAll: fromMode == AvatarRuntimeState.Wait);
            Avatar.NoteStart();
            // Comes after the avatar has been reset and moved aside, so that input starts from the
            // rotation it ends up with.
            Avatar.inputController.Rotation = Avatar.WorldRotation;
            Avatar.LimbManager?.SetLimbRotatorActivity(true);
            Avatar.Body?.Visible = true;
            if (QBClientSettings.ReviveEnabled)
                Avatar.ReviveState?.ResetSafePostions();
            // Stays last: SetMode deactivates this mode and activates the next before it returns,
            // so a line below would act on an avatar that already waits. Coming from there,
            // ShowFromBehind is left out, as the wait mode has called it.
            if (GameState == QBGameStateType.RoundEnded)
                Avatar.SetMode(AvatarRuntimeState.Wait);
            else if (fromMode != AvatarRuntimeState.Wait)
                Avatar.ShowFromBehind();
        }

        /// <summary>
        /// Flight is reported in fixed updates of this mode, so it has to be set to 0 here or the
        /// last speed would stand.
        /// </summary>
        public override void DeActivate(AvatarRuntimeState toMode)
        {
            Avatar.LimbManager?.SetLimbRotatorActivity(false);
            avatarSound.OrNone()?.HandleFlight(0);
        }

        public override void FrameUpdate(InputToInGameAction interactionMap)
        {
            HandleFocus();
            Avatar.MakeRoom();
            if (Avatar.RigidBody.Enabled)
                Avatar.RigidBody.UpdateFunction();
            if (Avatar.HasFallen())
            {
                // A death ends the frame here, so that no input reaches the hands and no camera is
                // chosen for him.
                Avatar.Health.Value = 0;
                Avatar.InteractableLocal.DieFromFalling();
                return;
            }
            // Nobody drives off before his run begins.
            if (interactionMap.Use && !Avatar.RigidBody.IsMovementLocked && !QBGameControllerBase.FlagDebriefingControl.IsInFlagDebriefing)
                Use();
            // Before HandleGunMode, which asks the hands whether they aim and so sees this frame's
            // input.
            Avatar.OwnHands.HandleInput(interactionMap);
            if (!Avatar.IsSeated && Avatar.RigidBody.IsStuck())
            {
                Avatar.Health.Value = 0;
                Avatar.InteractableLocal.DieFromBeingStuck();
                return;
            }
            HandleGunMode();
        }

        public override void FixedUpdate(IInputToPlayerMovement movementMap)
        {
            var motor = Avatar.RigidBody;
            if (!motor.Enabled)
            {
                // With the motor off there are no leaps and no animation to work out; just its
                // velocity is kept up to date.
                avatarSound.OrNone()?.HandleFlight(0);
                motor.UpdateVelocity();
                return;
            }
            var direction = movementMap.Direction;
            if (QBGameControllerBase.FlagDebriefingControl.IsInFlagDebriefing)
            {
                // In the debriefing he keeps the rotation he has and gets no direction, whatever
                // the player presses.
                Avatar.inputController.Rotation = Avatar.WorldRotation;
                direction = Vector3.Zero;
            }
            Avatar.inputController.HandleInput(direction, movementMap.Jump, isFiring, motor.Velocity, Avatar.OwnHands.AreAiming,
                Avatar.ForceRotateAvatarToFiringDirection);
            motor.FixedUpdateFunction(Avatar.inputController);
            HandleLeaps();
            if (!Avatar.IsInMode(SpawnRoleModeType.Dead))
                SetAnimationState(Avatar.inputController.Direction);
        }

        void Use()
        {
            // One key does both: seated it gets him out, and whatever listens to OnUse isn't told.
            if (Avatar.IsSeated)
                Avatar.LeaveSeat();
            else
                Avatar.OnUse?.Invoke();
        }

        /// <summary>Another camera shows the avatar while the lobby lies over the world.</summary>
        void HandleFocus()
        {
            bool isInLobby = QBGameControllerBase.PlayModeUI is { InLobbyState: true };
            // Compares two truths: the lobby camera is current, and the lobby is open. While they
            // agree nothing happens, so the camera is pushed or removed once per change and not in
            // each frame.
            if (MainCameraManager.Instance.CurrentCamera is LobbyStateCamera == isInLobby)
                return;
            if (isInLobby)
            {
                Avatar.Cameras.PushCamera(CameraType.LobbyState);
                // Takes over the present view, so that the picture doesn't turn when the lobby
                // opens.
                Avatar.Cameras.LobbyStateCamera.SetRotation(MainCameraManager.Instance.Transform.Rotation);
            }
            else
            {
                Avatar.Cameras.RemoveCamera(CameraType.LobbyState);
            }
        }

        /// <summary>Who lost his weapon while the menu lay over the world comes back to no camera at all.</summary>
        void HandleGunMode()
        {
            var camera = MainCameraManager.Instance.CurrentCamera.OrNone()?.CameraType;
            var wanted = Avatar.OwnHands.AreAiming ? CameraType.FirstPersonCamera : CameraType.ThirdPerson;
            // Replaces a missing camera or one of the two for playing. Another one, such as that
            // of the lobby, stays until whoever pushed it removes it.
            if (camera != wanted && camera is null or CameraType.ThirdPerson or CameraType.FirstPersonCamera)
                Avatar.Cameras.SetCamera(wanted);
        }

        void HandleLeaps()
        {
            var motor = Avatar.RigidBody;
            // Compares with the previous step, so a jump sounds in its first step and not
            // throughout.
            if (motor.IsJumping && !isJumping)
                avatarSound.OrNone()?.HandleJump();
            isJumping = motor.IsJumping;
            // Speed in all directions, not just down; on the ground or touching water it counts as
            // 0.
            avatarSound.OrNone()?.HandleFlight(motor.Grounded || motor.WaterProximity > 0 ? 0 : motor.Velocity.Length());
            if (!motor.Grounded)
            {
                airSeconds += Time.FixedDelta;
                fallingSpeed = -motor.Velocity.Y;
                return;
            }
            // After 0.4 seconds in the air and a last vertical velocity of -6 this reports a
            // landing at 6. A step down of 0.1 seconds is silent, and so is coming down where it
            // is deep enough to swim.
            if (airSeconds > LongestStep && fallingSpeed > 0 && motor.WaterProximity < SwimStartProximity)
                avatarSound.OrNone()?.HandleLanding(fallingSpeed);
            airSeconds = 0;
        }

        /// <summary>
        /// Water goes first, so a swimmer doesn't show a jump. Short gaps under the feet keep the
        /// walk: 0.1 seconds off the ground without a jump is still "Walk", 0.3 is "Jump".
        /// </summary>
        void SetAnimationState(Vector3 moveDirection)
        {
            bool isAirJump = Avatar.RigidBody.IsAirJumping;
            if (Avatar.RigidBody.WaterProximity >= SwimStartProximity)
            {
                Avatar.SetAnimation("Swim");
            }
            else if (!isJumping && airSeconds < LongestStep)
            {
                Avatar.SetAnimation(moveDirection == Vector3.Zero ? "Idle" : "Walk");
            }
            else
            {
                // Only changes are shown: a jump in the air needs one.
                if (isAirJump)
                    Avatar.SetAnimation("Idle");
                Avatar.SetAnimation("Jump");
            }
        }
    }
}
