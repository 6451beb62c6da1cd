/*
 * Runs the pause around a time attack flag in two phases, told apart by isInDebriefing. While it
 * is true, FixedUpdate steers the avatar around the closest flag and FrameUpdate turns the camera.
 * While it is false, the avatar gets no walking direction and is kept facing forward. Activate
 * picks the first phase from the debriefing control and subscribes to its two events, which switch
 * the phase later, and DeActivate unsubscribes. GetAvatarMoveDirection chooses an angle by
 * distance and RotateDirection blends it over time, so the circling passes through the same input
 * controller as a player's movement.
 */
using Pavuro.Client.Cameras;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Avatars;

public sealed partial class QBAvatarLocal
{
    /// <summary>The avatar celebrates around the flag after a time attack run. Before the next run, it faces forward.</summary>
    sealed class TimeAttackFlagDebriefingMode(QBAvatarLocal avatar) : AvatarMode(avatar, SpawnRoleModeType.Playing)
    {
        /// <summary>Degrees between the direction to the flag and the avatar's movement.</summary>
        const float WalkAroundFlagAngle = 80, WalkFromFlagAngle = 100, WalkTowardsFlagAngle = 20;

        /// <summary>Distances from the flag between which the avatar circles it.</summary>
        const float WalkAroundCircleMinRadius = 1, WalkAroundCircleMaxRadius = 1.3f;

        /// <summary>Seconds for changing to a new angle.</summary>
        const float InterpolationDuration = 0.4f;

        /// <summary>
        /// A full turn of the debriefing camera takes 360 / 36 = 10 seconds.
        /// </summary>
        const float CameraDegreesPerSecond = 36;

        Transform? flagTransform;
        /// <summary>
        /// Identity stands for "no direction computed yet": RotateDirection then takes its first
        /// target without blending.
        /// </summary>
        Quaternion currentDirectionRotation = Quaternion.Identity;
        /// <summary>
        /// The angle starts at 0, which is none of the three walking angles, so the first call of
        /// RotateDirection sets the start time.
        /// </summary>
        float lastAngle, directionInterpolationStartTime;
        bool isInDebriefing;

        static FlagDebriefingControl Debriefing => QBGameControllerBase.FlagDebriefingControl;

        public override void Activate(AvatarRuntimeState fromMode)
        {
            base.Activate(fromMode);
            Avatar.inputController.Rotation = Avatar.WorldRotation;
            flagTransform = GetClosestTimeAttackFlag();
            // Without a flag there is nothing to circle, so this returns before the camera, the
            // culling and the event handlers are touched.
            if (flagTransform is null)
            {
                Log.Error("Entered TimeAttackFlagDebriefingMode without there being a timeAttackFlag in the game!");
                Avatar.SetMode(AvatarRuntimeState.Playing);
                return;
            }
            Avatar.OwnHands.Empty();
            isInDebriefing = Debriefing.IsInFlagDebriefing;
            // When the debriefing is already running, the enter handler is called directly instead
            // of waiting for its event. The handler doesn't use the score, so 0 has no effect.
            if (isInDebriefing)
            {
                // Distances for culling are measured from the flag until
                // OnExitTimeAttackFlagDebriefing or DeActivate sets the main camera as the
                // reference again.
                CullingApiWrapper.SetDistanceReferencePoint(flagTransform);
                OnEnterTimeAttackFlagDebriefing(0);
            }
            else
            {
                Avatar.Cameras.PushCamera(CameraType.LobbyState);
            }
            Debriefing.OnFlagDebriefing += OnEnterTimeAttackFlagDebriefing;
            Debriefing.OnFlagDebriefingEnd += OnExitTimeAttackFlagDebriefing;
        }

        public override void DeActivate(AvatarRuntimeState toMode)
        {
            Avatar.InteractableLocal.AddModifier(AvatarModifierPackageType.SpawnProtection, -1);
            Debriefing.OnFlagDebriefing -= OnEnterTimeAttackFlagDebriefing;
            Debriefing.OnFlagDebriefingEnd -= OnExitTimeAttackFlagDebriefing;
            // The player has died or left the game before the next run.
            if (isInDebriefing)
                CullingApiWrapper.SetDistanceReferencePoint(MainCameraManager.Instance.Transform);
        }

        public override void FrameUpdate(InputToInGameAction interactionMap)
        {
            if (Avatar.RigidBody.Enabled)
                Avatar.RigidBody.UpdateFunction();
            // Runs again in each frame until the countdown camera is shown. If the camera set
            // lacks it, Push does nothing, and the current camera is turned to the avatar's
            // direction instead.
            if (!isInDebriefing && !IsShown(CameraType.TimeAttackFlagCountdownCamera))
            {
                Push(CameraType.TimeAttackFlagCountdownCamera);
                MainCameraManager.Instance.CurrentCamera.OrNull()?.Transform.Rotation = Avatar.WorldRotation;
            }
            // Scaling by the frame time keeps the speed independent of the frame rate: a frame of
            // 0.02 seconds turns the view by 0.72 degrees.
            if (IsShown(CameraType.TimeAttackFlagDebriefingCamera)
                && MainCameraManager.Instance.CurrentCamera.OrNull()?.Transform is { } view)
                view.Rotation *= Rotations.FromAngles(0, CameraDegreesPerSecond * Time.Delta, 0);
            if (!isInDebriefing)
                (Avatar.inputController.Rotation, Avatar.inputController.Direction) = (Avatar.WorldRotation, Avatar.Transform.Forward);
        }

        public override void FixedUpdate(IInputToPlayerMovement movementMap)
        {
            // Nobody else caused this fall, so the message names the local player as both victim
            // and killer. The return skips movement for this step.
            if (Avatar.HasFallen())
            {
                Avatar.Health.Value = 0;
                int victim = QBGameControllerBase.LocalPlayer.ActorNr;
                QBGameControllerBase.OperationRequests.PostGameMsg(
                    QBGameMsgType.AvatarKilled, GameMessages.MakePlayerKilledMessage(victim, victim, PlayerKilledByType.FallOffWorld));
                return;
            }
            var motor = Avatar.RigidBody;
            if (!motor.Enabled)
            {
                motor.UpdateVelocity();
                return;
            }
            Avatar.InteractableLocal.AddModifier(AvatarModifierPackageType.TimeAttackFlagDebriefSlow, -1);
            // Only the jump and the aiming state still come from outside this mode. The direction
            // is computed, and shooting is always off.
            Avatar.inputController.HandleInput(
                GetAvatarMoveDirection(), movementMap.Jump, didShoot: false, Vector3.Zero, Avatar.OwnHands.AreAiming,
                Avatar.ForceRotateAvatarToFiringDirection);
            motor.FixedUpdateFunction(Avatar.inputController);
            // Here, body is the animation component, not the avatar's body. While "Jump" is still
            // playing, nothing is restarted, so the jumps follow each other without being cut off.
            if (!isInDebriefing || Avatar.Body?.Animation.OrNull() is not { } body || body.IsPlaying("Jump"))
                return;
            // Starts the next jump as soon as the last one has ended.
            Avatar.SetAnimation("Idle");
            Avatar.SetAnimation("Jump");
            body.Play("Jump");
        }

        /// <summary>
        /// Without a current camera, the comparison is between null and a camera type, which gives
        /// false.
        /// </summary>
        static bool IsShown(CameraType camera) => MainCameraManager.Instance.CurrentCamera.OrNull()?.CameraType == camera;

        /// <summary>Not every set of cameras contains those for this mode.</summary>
        void Push(CameraType type)
        {
            if (Avatar.Cameras.GetCameraBases().Exists(camera => camera.CameraType == type))
                Avatar.Cameras.PushCamera(type);
        }

        /// <summary>
        /// Squared distances have the same order as distances and need no square root. Without any
        /// flag, the result is null, which Activate checks.
        /// </summary>
        Transform? GetClosestTimeAttackFlag() => QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.TimeAttackFlag)
            .MinBy(flag => Vector3.DistanceSquared(flag.WorldPosition, Avatar.WorldPosition))?.Transform;

        void OnEnterTimeAttackFlagDebriefing(int score)
        {
            if (Avatar.IsInVehicle)
                Avatar.LeaveSeat();
            Avatar.OwnHands.CeaseFire();
            Push(CameraType.TimeAttackFlagDebriefingCamera);
            isInDebriefing = true;
        }

        /// <summary>
        /// The order matters: clearing the flag first leaves no culling reset for DeActivate, the
        /// avatar steps aside only once it is at its spawn point, and the camera is reset after the
        /// avatar has moved.
        /// </summary>
        void OnExitTimeAttackFlagDebriefing()
        {
            isInDebriefing = false;
            Avatar.inputController.Rotation = Avatar.WorldRotation;
            Avatar.Cameras.PushCamera(IsShown(CameraType.TimeAttackFlagDebriefingCamera) ? CameraType.LobbyState : CameraType.ThirdPerson);
            CullingApiWrapper.SetDistanceReferencePoint(MainCameraManager.Instance.Transform);
            Avatar.ResetAvatar();
            Avatar.SetToSpawnTransform();
            Avatar.StepAside(isForAll: false);
            MainCameraManager.Instance.CurrentCamera.OrNull()?.Reset();
            Avatar.Body?.Animation.Play("Idle");
        }

        Vector3 GetAvatarMoveDirection()
        {
            if (!isInDebriefing || flagTransform is null)
                return Vector3.Zero;
            // Dropping the height makes the distance horizontal, so a flag above or below the
            // avatar doesn't distort the circle.
            var toFlag = (flagTransform.Position - Avatar.WorldPosition) with { Y = 0 };
            // Angles above 90 degrees lead away from the flag and those below lead towards it. At
            // a distance of 3, the avatar approaches at 20 degrees, at 1.2 it circles at 80,
            // slowly drifting inwards, and at 0.5 it drifts outwards at 100. Exactly 1 and 1.3
            // still count as circling.
            return RotateDirection(toFlag, toFlag.Length() switch
            {
                < WalkAroundCircleMinRadius => WalkFromFlagAngle,
                > WalkAroundCircleMaxRadius => WalkTowardsFlagAngle,
                _ => WalkAroundFlagAngle,
            });
        }

        /// <summary>Converts a direction to the input that a player would need for it, which is relative to the view.</summary>
        Vector3 RotateDirection(Vector3 direction, float angle)
        {
            if (angle != lastAngle)
                (lastAngle, directionInterpolationStartTime) = (angle, Time.Now);
            var view = MainCameraManager.Instance.CurrentCamera.OrNull()?.Transform.Rotation ?? Quaternion.Identity;
            // The inverse of the view cancels the camera's rotation. As the camera keeps turning
            // during the debriefing, the target changes even while the angle stays the same.
            var target = Quaternion.Inverse(view) * Rotations.FromAngles(0, angle, 0);
            // The weight of the target grows from 0 at a change of angle to 1 after 0.4 seconds,
            // for example 0.25 after 0.1 seconds. Each step blends from the previous result, not
            // from the rotation at the change, so the turn runs ahead of a linear one.
            if (currentDirectionRotation != Quaternion.Identity)
                target = Quaternion.Normalize(Quaternion.Lerp(
                    currentDirectionRotation, target,
                    Math.Clamp((Time.Now - directionInterpolationStartTime) / InterpolationDuration, 0, 1)));
            currentDirectionRotation = target;
            return Vector3.Transform(direction, target);
        }
    }
}
