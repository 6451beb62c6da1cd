/*
 * Drives the avatar during normal play. FrameUpdate handles the camera, deaths by falling or
 * getting stuck, the use key and the hands, while FixedUpdate passes movement to the motor and
 * then derives sounds and animations from the motor's new state. HandleLeaps must run before
 * SetAnimationState, because it updates the jump and air time fields that the animation depends
 * on. Activate resets what the last life left behind, and moves on to waiting at once if the round
 * is already over.
 */
using Pavuro.Client.Cameras;
using Pavuro.Client.GameModes;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Avatars;

public sealed partial class QBAvatarLocal
{
    /// <summary>The player is playing.</summary>
    sealed class WalkMode : AvatarMode
    {
        /// <summary>Minimum depth in the water at which the avatar swims.</summary>
        const float SwimStartProximity = 0.6f;

        /// <summary>Seconds in the air until the running animation stops. Steps and bumps are shorter.</summary>
        const float MaxStepTime = 0.25f;

        readonly AvatarSound? avatarSound;
        /// <summary>
        /// The first mirrors the avatar's firing state for FixedUpdate. The second holds the
        /// motor's jump state from the last physics step, so that HandleLeaps can notice the start
        /// of a jump.
        /// </summary>
        bool isFiring, isJumping;
        /// <summary>
        /// Time since the avatar last stood on the ground, and its downward speed in the latest
        /// airborne step. The speed is negative while rising.
        /// </summary>
        float airSeconds, fallingSpeed;

        /// <summary>
        /// The handlers are added once per instance and not per activation, so isFiring also stays
        /// current while another mode is active.
        /// </summary>
        public WalkMode(QBAvatarLocal avatar) : base(avatar, SpawnRoleModeType.Playing)
        {
            avatar.IsFiring.OnChange += firing => isFiring = (bool)firing!;
            avatarSound = avatar.SceneObject.Get<AvatarSound>();
            avatar.RigidBody.OnWallJump += () => avatarSound.OrNull()?.HandleWallJump();
            avatar.RigidBody.OnActiveBounce += () => avatarSound.OrNull()?.HandleActiveBounce();
        }

        public override void Activate(AvatarRuntimeState fromMode)
        {
            base.Activate(fromMode);
            // Restoring the health at the start isn't healing.
            Avatar.HealParticleSpawnTime = Time.Now;
            Avatar.Shield.Value = 0;
            Avatar.ResetAvatar();
            // Starting after a deadly fall isn't a landing.
            airSeconds = fallingSpeed = 0;
            // After a countdown, the avatar is already at its position.
            if (fromMode != AvatarRuntimeState.TimeAttackFlagDebriefing)
                Avatar.StepAside(isForAll: fromMode == AvatarRuntimeState.Wait);
            Avatar.NoteStart();
            Avatar.inputController.Rotation = Avatar.WorldRotation;
            Avatar.LimbManager?.SetLimbRotatorActivity(true);
            Avatar.Body?.Visible = true;
            if (QBClientSettings.ReviveEnabled)
                Avatar.ReviveState?.ResetSafePostions();
            // A round that is over sends the avatar straight to waiting. Otherwise the camera
            // moves behind it, except after waiting, when the view is left as it is.
            if (QBGameControllerBase.Game.IsRoundOver)
                Avatar.SetMode(AvatarRuntimeState.Wait);
            else if (fromMode != AvatarRuntimeState.Wait)
                Avatar.ShowFromBehind();
        }

        public override void DeActivate(AvatarRuntimeState toMode)
        {
            Avatar.LimbManager?.SetLimbRotatorActivity(false);
            // Reports zero flight speed, as on the ground, because HandleLeaps no longer runs to
            // do it after this mode ends.
            avatarSound.OrNull()?.HandleFlight(0);
        }

        public override void FrameUpdate(InputToInGameAction interactionMap)
        {
            HandleFocus();
            Avatar.MakeRoom();
            if (Avatar.RigidBody.Enabled)
                Avatar.RigidBody.UpdateFunction();
            if (Avatar.HasFallen())
            {
                Avatar.Health.Value = 0;
                Avatar.InteractableLocal.DieFromFalling();
                return;
            }
            // Players can't enter vehicles before their run starts.
            if (interactionMap.Use && !Avatar.RigidBody.IsMovementLocked && !QBGameControllerBase.FlagDebriefingControl.IsInFlagDebriefing)
                Use();
            Avatar.OwnHands.HandleInput(interactionMap);
            // A seated avatar is exempt from this check. After a death here or above, the return
            // skips the rest of the frame.
            if (!Avatar.IsSeated && Avatar.RigidBody.IsStuck())
            {
                Avatar.Health.Value = 0;
                Avatar.InteractableLocal.DieFromBeingStuck();
                return;
            }
            // Comes after the hands have handled their input, so the camera follows the aiming
            // state of this same frame.
            HandleGunMode();
        }

        public override void FixedUpdate(IInputToPlayerMovement movementMap)
        {
            var motor = Avatar.RigidBody;
            if (!motor.Enabled)
            {
                avatarSound.OrNull()?.HandleFlight(0);
                motor.UpdateVelocity();
                return;
            }
            var direction = movementMap.Direction;
            // During a flag debriefing, the player can't walk or turn in this mode, but jump and
            // firing input still pass through.
            if (QBGameControllerBase.FlagDebriefingControl.IsInFlagDebriefing)
            {
                Avatar.inputController.Rotation = Avatar.WorldRotation;
                direction = Vector3.Zero;
            }
            Avatar.inputController.HandleInput(direction, movementMap.Jump, isFiring, motor.Velocity, Avatar.OwnHands.AreAiming,
                Avatar.ForceRotateAvatarToFiringDirection);
            motor.FixedUpdateFunction(Avatar.inputController);
            HandleLeaps();
            // Checked only after the motor has moved, so that an avatar that is dead by then
            // doesn't get a walking or jumping animation.
            if (!Avatar.IsInMode(SpawnRoleModeType.Dead))
                SetAnimationState(Avatar.inputController.Direction);
        }

        void Use()
        {
            if (Avatar.IsSeated)
                Avatar.LeaveSeat();
            else
                Avatar.OnUse?.Invoke();
        }

        /// <summary>Switches to another camera while the lobby covers the world.</summary>
        void HandleFocus()
        {
            // Without a play mode UI, the pattern doesn't match, which counts as not being in the
            // lobby.
            bool isInLobby = QBGameControllerBase.PlayModeUI is { InLobbyState: true };
            // The type test binds more tightly than the comparison: this returns if the lobby
            // camera is shown exactly when the lobby is open. The camera stack is thus only
            // touched on a change.
            if (MainCameraManager.Instance.CurrentCamera is LobbyStateCamera == isInLobby)
                return;
            if (isInLobby)
            {
                Avatar.Cameras.PushCamera(CameraType.LobbyState);
                // Takes over the direction of the main camera, so the view doesn't swing round
                // when the lobby opens.
                Avatar.Cameras.LobbyStateCamera.SetRotation(MainCameraManager.Instance.Transform.Rotation);
            }
            else
            {
                Avatar.Cameras.RemoveCamera(CameraType.LobbyState);
            }
        }

        /// <summary>If the player lost a weapon while the menu was open, there may be no current camera.</summary>
        void HandleGunMode()
        {
            var camera = MainCameraManager.Instance.CurrentCamera.OrNull()?.CameraType;
            var wanted = Avatar.OwnHands.AreAiming ? CameraType.FirstPersonCamera : CameraType.ThirdPerson;
            // The whole "or" pattern belongs to the type test, so this reads as: differs from the
            // wanted camera, and is missing, third-person or first-person. Others, such as the
            // lobby camera, are left alone.
            if (camera != wanted && camera is null or CameraType.ThirdPerson or CameraType.FirstPersonCamera)
                Avatar.Cameras.SetCamera(wanted);
        }

        void HandleLeaps()
        {
            var motor = Avatar.RigidBody;
            // Only the change from not jumping to jumping plays the sound, not every step of the
            // jump.
            if (motor.IsJumping && !isJumping)
                avatarSound.OrNull()?.HandleJump();
            isJumping = motor.IsJumping;
            avatarSound.OrNull()?.HandleFlight(motor.Grounded || motor.WaterProximity > 0 ? 0 : motor.Velocity.Length());
            if (!motor.Grounded)
            {
                // With physics steps of 0.02 seconds, for example, the 13th step in the air brings
                // this to 0.26 and so past MaxStepTime.
                airSeconds += Time.FixedDelta;
                fallingSpeed = -motor.Velocity.Y;
                return;
            }
            // Uses the speed saved in the last airborne step, since the motor has already handled
            // the ground contact. A vertical velocity of -6 is reported as 6. Small steps, upward
            // movement and water deep enough to swim in make no landing sound.
            if (airSeconds > MaxStepTime && fallingSpeed > 0 && motor.WaterProximity < SwimStartProximity)
                avatarSound.OrNull()?.HandleLanding(fallingSpeed);
            // Clearing the time also ensures that a landing is reported once and not in each step
            // on the ground.
            airSeconds = 0;
        }

        void SetAnimationState(Vector3 moveDirection)
        {
            bool isAirJump = Avatar.RigidBody.IsAirJumping;
            // Deep water takes precedence over jumping. After that, short gaps without ground
            // still count as walking, unless they come from a jump.
            if (Avatar.RigidBody.WaterProximity >= SwimStartProximity)
            {
                Avatar.SetAnimation("Swim");
            }
            else if (!isJumping && airSeconds < MaxStepTime)
            {
                Avatar.SetAnimation(moveDirection == Vector3.Zero ? "Idle" : "Walk");
            }
            else
            {
                // An animation only restarts if it changes, so jumps in the air need another one in between.
                if (isAirJump)
                    Avatar.SetAnimation("Idle");
                Avatar.SetAnimation("Jump");
            }
        }
    }
}
