/*
 * Moves the local builder's avatar each frame and adapts its speed, range and camera to the
 * current build state. FrameUpdate turns keys, mouse wheel and view into a level and a vertical
 * step, and Move applies each of them, slowing it near the edge of the allowed area. The handlers
 * for entering and leaving build states set the speed scales and the area that these steps use.
 * The data of an entered state arrives as an object, and its type must match the state, as with
 * the records declared at the end.
 */
using Pavuro.Client.Cameras;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

public sealed partial class QBBuildModeAvatarLocal
{
    /// <summary>
    /// Flies in the direction of the builder's view, slower near small objects, and within a limited distance from the edited object.
    /// </summary>
    sealed class EditMode
    {
        const float MaxSpeed = 1.75f, SpeedModifier = 5;

        /// <summary>Rates per second.</summary>
        const float SpeedSmoothingTime = 10, KeyDamping = 10;

        /// <summary>
        /// Vertical movement: acceleration by keys, which is limited to the speed of horizontal flight; speed per step of the mouse wheel;
        /// and a factor for both.
        /// </summary>
        const float KeyAcceleration = 20, WheelSpeed = 3, HeightAdjustSpeed = 5;

        /// <summary>
        /// Fraction of the maximum distance at which outward movement slows down, and the minimum dot product for movements that count as
        /// leading back.
        /// </summary>
        const float MoveSlowDownPoint = 0.75f, WayBack = 0.5f;

        /// <summary>
        /// Roaming slows vertical flight more than level flight: a top velocity of 8.75 becomes
        /// about 2.19 vertically and 7 horizontally.
        /// </summary>
        const float RoamRadius = 10, TutorialRadius = 25, RoamSpeed = 0.8f, RoamHeightSpeed = 0.25f, BodySpeed = 0.25f, FocusSeconds = 2;

        readonly QBBuildModeAvatarLocal avatar;
        readonly DoubleTapMovementChecker doubleTap = new();
        (Vector3 Center, float Radius)? moveConstraint;
        /// <summary>
        /// The first two carry over from frame to frame for smoothing, before the constant factors
        /// and the scales are applied.
        /// </summary>
        float speed, keyVelocity, xzMovementSpeedScale = 1, yMovementSpeedScale = 1;

        public EditMode(QBBuildModeAvatarLocal avatar)
        {
            // The subscriptions keep this object and its avatar referenced until Destroy removes
            // them.
            this.avatar = avatar;
            Commands.OnEnterBuildStateEvent += OnEnterBuildStateEvent;
            Commands.OnExitBuildStateEvent += OnExitBuildStateEvent;
            Commands.OnSetSpawn += OnSetSpawn;
        }

        static AvatarCommandsBuildModeManager Commands => QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode;

        /// <summary>
        /// Null while a camera of another type is current. It is looked up at each use, so
        /// SetCamera has to come before it.
        /// </summary>
        static JetPackCamera? Eyes => MainCameraManager.Instance.CurrentCamera as JetPackCamera;

        public void Destroy()
        {
            Commands.OnEnterBuildStateEvent -= OnEnterBuildStateEvent;
            Commands.OnExitBuildStateEvent -= OnExitBuildStateEvent;
            Commands.OnSetSpawn -= OnSetSpawn;
        }

        public void FrameUpdate()
        {
            // Must come first, because both velocities below depend on TopSpeed, which reads
            // DoubleTap.
            doubleTap.FrameUpdate();
            float height = GetHeightVelocity() * HeightAdjustSpeed * yMovementSpeedScale;
            var way = GetLevelVelocity() * Time.Delta;
            // Level and vertical steps are checked separately, so that climbing near the edge
            // doesn't slow a level flight back to the center. The second check starts from the
            // position that the first step reached.
            Move(way);
            Move(new(0, height * Time.Delta, 0));
            var angles = avatar.WorldEulerAngles;
            // Only the turn around the vertical axis comes from the camera; the avatar keeps its
            // own other two angles.
            avatar.WorldRotation = Rotations.FromAngles(angles.X, MainCameraManager.Instance.Transform.Angles.Y, angles.Z);
        }

        /// <summary>Ignores the arrow keys while they select controls in a window.</summary>
        static bool IsHeld(PavuroControls control) => !QBInputWrapper.IsInGameInputSuppressed && QBInputWrapper.GetBooleanControl(control);

        static float Held(PavuroControls control) => IsHeld(control) ? 1 : 0;

        /// <summary>
        /// Either 1.75 or, when fast, 8.75. Both directions multiply it by another 5, so full
        /// velocity at scale 1 is 8.75 or 43.75 per second.
        /// </summary>
        float TopSpeed =>
            MaxSpeed * (QBInputWrapper.GetBooleanControl(PavuroControls.EditMoveFast) || doubleTap.DoubleTap ? SpeedModifier : 1);

        /// <summary>The builder also flies up and down with the view while holding the right mouse button.</summary>
        Vector3 GetLevelVelocity()
        {
            var input = new Vector3(Held(PavuroControls.EditMoveRight) - Held(PavuroControls.EditMoveLeft), 0,
                Held(PavuroControls.EditMoveForward) - Held(PavuroControls.EditMoveBackwards));
            var direction = MainCameraManager.Instance.Transform.DirectionToWorld(Vectors.Normalize(input));
            if (!QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelectAlt))
                direction.Y = 0;
            // Normalized again because removing Y shortens the vector; otherwise a steep view
            // would slow level flight.
            direction = Vectors.Normalize(direction);
            // Approaches the top speed by a fraction per frame: with a delta of 0.02 the fraction
            // is 0.2, so the first step from 0 towards 1.75 gives 0.35. Min keeps a long frame
            // from overshooting.
            speed = Numbers.Lerp(speed, direction.Length() * TopSpeed, MathF.Min(1, SpeedSmoothingTime * Time.Delta));
            return direction * (speed * SpeedModifier * xzMovementSpeedScale);
        }

        float GetHeightVelocity()
        {
            // Down wins if both keys are held, and either key takes precedence over the wheel.
            bool isDown = IsHeld(PavuroControls.EditMoveDown);
            float damped = keyVelocity * (1 - MathF.Min(1, KeyDamping * Time.Delta));
            if (isDown || IsHeld(PavuroControls.EditMoveUp))
            {
                // A velocity above the top speed fades instead of dropping at once. If the wheel
                // left 3 and the delta is 0.02, damped is 2.4, so the limit is 2.4 and not 1.75.
                float limit = MathF.Max(TopSpeed, MathF.Abs(damped));
                return keyVelocity = Math.Clamp(keyVelocity + (isDown ? -KeyAcceleration : KeyAcceleration) * Time.Delta, -limit, limit);
            }
            float wheel = QBInputWrapper.GetAxisWithoutSensitivity("Mouse ScrollWheel");
            // Only the direction of the wheel counts, not how far it turned. The velocity then
            // fades over the next frames.
            return keyVelocity = wheel == 0 ? damped : MathF.CopySign(WheelSpeed, wheel);
        }

        void Move(Vector3 way)
        {
            if (way == Vector3.Zero)
                return;
            // Steps within 60 degrees of the direction to the center pass unchanged, so a builder
            // at or beyond the edge can always return.
            if (moveConstraint is var (center, radius)
                && Vector3.Dot(Vectors.Normalize(way), Vectors.Normalize(center - avatar.WorldPosition)) <= WayBack)
            {
                // With a radius of 10, steps that end up to 7.5 from the center keep their full
                // length. For one ending at 8.75, beyond is 0.125 and Pow2 receives 0.5; from 10
                // on it receives 0.
                float beyond = Vector3.Distance(center, avatar.WorldPosition + way) / radius - MoveSlowDownPoint;
                way *= beyond <= 0 ? 1 : MathFunctions.Pow2(MathF.Max(0, 1 - beyond / (1 - MoveSlowDownPoint)));
            }
            avatar.WorldPosition += way;
        }

        void OnSetSpawn(Vector3 position, Quaternion rotation) => (avatar.WorldPosition, avatar.WorldRotation) = (position, rotation);

        void OnEnterBuildStateEvent(EditorEvent state, object? data)
        {
            // A state whose data is null or of another type matches no case and changes nothing,
            // except for the last case, which ignores the data.
            switch (state, data)
            {
                case (EditorEvent.EditCubes, EditCubesSetupData edit):
                    // Models at half scale or larger allow full speed; a scale of 0.25 gives 0.5.
                    SetSpeed(MathF.Min(1, 2 * ScaleOf(edit.FocusWoId)));
                    break;
                case (EditorEvent.CERoamUUI, CERoamUUISetupData roam):
                    MainCameraManager.Instance.BlueModeEnabled = false;
                    moveConstraint = (roam.CenterPos, RoamRadius);
                    (yMovementSpeedScale, xzMovementSpeedScale) = (RoamHeightSpeed, RoamSpeed);
                    avatar.Cameras.SetCamera(CameraType.AvatarEditModeCamera);
                    Eyes.OrNull()?.ResetDistanceAndDirectionToAvatar(roam.LookAtPosition);
                    Commands.LaserCommands.ChangeState(LaserPointerState.Idle);
                    break;
                case (EditorEvent.CEEditBodyUUI, CEEditBodyUUIData body):
                    avatar.Cameras.SetCamera(CameraType.AvatarEditModeCamera);
                    if (QBGameControllerBase.WOCM.GetWorldObjectClient(body.FocusWoId) is { } focused)
                        Eyes.OrNull()?.FocusOnObject(focused, FocusSeconds, Vector3.Zero, Vector3.Zero);
                    SelectionLayers.SetLayerRecursively(avatar.Transform, select: false);
                    MainCameraManager.Instance.BlueModeEnabled = true;
                    SetSpeed(BodySpeed);
                    break;
                case (EditorEvent.ESEditCubeTutorial, ESEditCubeTutorialData tutorial):
                    moveConstraint = (Vector3.Zero, TutorialRadius);
                    // Slower than in EditCubes: a scale of 0.25 stays 0.25.
                    SetSpeed(MathF.Min(1, ScaleOf(tutorial.FocusWoId)));
                    break;
                case (EditorEvent.ESLeaveCubeTutorial, _):
                    // Comes before the focus, which uses the avatar's forward direction to find a
                    // point ahead of the spawn and 2 above it.
                    avatar.SetToSpawn();
                    Eyes.OrNull()?.FocusOnPosition(QBGameControllerBase.SpawnRoleDataMediatorLocal.Position.Value + new Vector3(0, 2, 0)
                        + avatar.Transform.Forward, 0);
                    break;
            }
        }

        void OnExitBuildStateEvent(EditorEvent state, object? data)
        {
            // Only these four states change the speed on entry, so leaving another one must not
            // reset it.
            if (state is not (EditorEvent.EditCubes or EditorEvent.CERoamUUI or EditorEvent.CEEditBodyUUI
                or EditorEvent.ESEditCubeTutorial))
                return;
            SetSpeed(1);
            if (state is EditorEvent.CEEditBodyUUI or EditorEvent.ESEditCubeTutorial)
                Commands.LaserCommands.ChangeState(LaserPointerState.Idle);
            if (state == EditorEvent.CEEditBodyUUI)
                MainCameraManager.Instance.BlueModeEnabled = false;
            if (state != EditorEvent.ESEditCubeTutorial)
                return;
            moveConstraint = null;
            avatar.SetToSpawn();
        }

        /// <summary>
        /// An object that can't be found counts as scale 1, which means full speed. Only X is read,
        /// so it stands for the whole size.
        /// </summary>
        static float ScaleOf(int woId) => QBGameControllerBase.WOCM.GetWorldObjectClient(woId)?.Scale.X ?? 1;

        void SetSpeed(float scale) => xzMovementSpeedScale = yMovementSpeedScale = scale;
    }
}

/// <summary>Sent with <see cref="EditorEvent.EditCubes"/>. Contains the edited model.</summary>
public sealed record EditCubesSetupData(int FocusWoId);

/// <summary>
/// Sent with <see cref="EditorEvent.CERoamUUI"/>. Contains the center of the area in which the builder flies, and the point to look at
/// first.
/// </summary>
public sealed record CERoamUUISetupData(Vector3 CenterPos, Vector3 LookAtPosition);

/// <summary>Sent with <see cref="EditorEvent.CEEditBodyUUI"/>. Contains the edited body.</summary>
public sealed record CEEditBodyUUIData(int FocusWoId);

/// <summary>Sent with <see cref="EditorEvent.ESEditCubeTutorial"/>. Contains the model used in the tutorial.</summary>
public sealed record ESEditCubeTutorialData(int FocusWoId);
