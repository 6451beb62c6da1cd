/*
 * Runs a worn jetpack by switching between two modes. In walk mode, the wearer's own rigid body
 * does the moving and the jetpack's motor only copies the result; in flight, that rigid body is
 * disabled and the motor moves a controller cloned from the wearer's. FixedUpdate chooses the
 * mode, decides on thrust and updates the heat, in that order, then either hands impulses to the
 * wearer or steps the motor. After Leave, leaveMode replaces the jump input as the source of
 * thrust.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Items;
using Pavuro.Client.Physics;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

public sealed partial class QBJetPack
{
    /// <summary>Flies with the wearer, who can walk normally while on the ground.</summary>
    sealed class LocalObjectsJetPack : LocalObjectsBase
    {
        /// <summary>Seconds of warning before the jetpack overheats.</summary>
        const float ThrustTimeWarning = 1;

        /// <summary>Fixed steps on the ground after which the wearer walks.</summary>
        const int FramesGroundedThreshold = 2;

        readonly QBJetPack owner;
        readonly QBAvatarLocal wearer;
        readonly VehicleInteractable interactable;
        readonly JetPackMotor motor;
        readonly QBTriggerHandler triggerHandler;
        readonly SmoothCharacterController avatarController;
        readonly JetPackVisualization look;
        float thrustTime;
        int framesGrounded;
        bool walkMode = true, leaveMode, wasFiring;

        public LocalObjectsJetPack(QBJetPack owner, QBAvatarLocal wearer, VehicleSeatBase seat)
        {
            (this.owner, this.wearer, look) = (owner, wearer, (JetPackVisualization)owner.Visualization);
            var jetPack = owner.SceneObject;
            avatarController = wearer.SceneObject.Get<SmoothCharacterController>()!;
            var both = avatarController.Clone(jetPack, seat.Transform, null, owner);
            motor = jetPack.Add(new JetPackMotor());
            wearer.RigidBody.OverrideCharacterController(both, motor);
            owner.Health.OnChange += OnHealthChange;
            triggerHandler = jetPack.Add(new QBTriggerHandler());
            interactable = jetPack.Add(new VehicleInteractable());
            interactable.Init(owner.Modifiers, owner.Health, owner.Shield);
            // Collision damage goes to the wearer until Leave passes the jetpack's own
            // interactable to the motor.
            motor.Init(wearer.InteractableLocal, both, owner.WorldIDsRecursive(), owner.parameters);
            var hands = jetPack.Add(new QBEquipableProxy());
            hands.Init(wearer.Equipable);
            LocalComponents.AddRange([triggerHandler, interactable, motor, both, hands]);
        }

        public override int Id => owner.Id;

        public override QBVehicleBase Owner => owner;

        public override void Enter()
        {
            base.Enter();
            triggerHandler.Enabled = true;
            wearer.ForceRotateAvatarToFiringDirection = true;
            wearer.PickupOwner.OnHandleFiring += OnFiring;
        }

        public override void Leave()
        {
            base.Leave();
            (walkMode, leaveMode) = (false, true);
            motor.Leave(interactable);
            // Gives the wearer back the controller that the constructor replaced with the clone.
            wearer.RigidBody.OverrideCharacterController(avatarController);
            wearer.ForceRotateAvatarToFiringDirection = false;
            wearer.PickupOwner.OnHandleFiring -= OnFiring;
        }

        public override void Destroy()
        {
            base.Destroy();
            // Removed here and not in Leave, because the jetpack can still overheat after the
            // wearer has gone.
            owner.Health.OnChange -= OnHealthChange;
        }

        public override InputToInGameAction? Update(InputToInGameAction? interactionMap)
        {
            if (!walkMode)
                motor.UpdateFunction();
            return interactionMap;
        }

        public override IInputToPlayerMovement? FixedUpdate(IInputToPlayerMovement? movementMap)
        {
            bool jumps = movementMap is { Jump: true };
            // A flight begins with the thrust alone, without the speed of the wearer's jump.
            if (walkMode && !jumps)
                motor.Walk(wearer.RigidBody.GroundState);
            // Null input keeps the current mode, which is flight once Leave has run.
            if (movementMap is not null)
                ChooseMode(jumps);
            // IsUnderWater is the reading from the motor's previous step, as the motor only
            // updates it further down.
            motor.Thrust = !owner.IsDead && !motor.IsUnderWater && (jumps || leaveMode);
            Heat(motor.Thrust);
            if (walkMode)
            {
                // Impulses given to the motor would have no effect while the wearer's rigid body
                // does the moving, so they are passed on.
                if (motor.TakeImpulses() is var push && push != Vector3.Zero)
                    wearer.RigidBody.AddImpulse(push, suspendImpactDamage: false);
                return movementMap;
            }
            Quaternion? heading = null;
            if (movementMap is not null && !leaveMode)
            {
                // Input is relative to the camera. Flattening shortens it when the camera is
                // tilted, and normalizing undoes that: looking 60 degrees down, forward keeps a
                // horizontal length of only 0.5, which becomes 1 again. Zero input must skip this,
                // as it has no direction.
                var way = Vector3.Transform(movementMap.Direction, MainCameraManager.Instance.Transform.Rotation);
                motor.InputMoveDirection = movementMap.Direction == Vector3.Zero ? Vector3.Zero : Vectors.Normalize(way with { Y = 0 });
                // The limit is a squared speed, so about 0.03 meters per second. Below it and
                // without firing, heading stays null and the wearer can look around without
                // turning the jetpack.
                if (wasFiring || motor.Velocity.LengthSquared() > 0.001f)
                    heading = Rotations.Look(Vectors.Normalize(wearer.PickupOwner.LookDirection with { Y = 0 }));
            }
            motor.FixedUpdateFunction(heading);
            // The wearer's rigid body is disabled in flight, so its water state is refreshed from
            // here.
            if (!leaveMode)
                wearer.RigidBody.UpdateWater();
            return movementMap;
        }

        void OnFiring(bool isFiring) => wasFiring = isFiring;

        void ChooseMode(bool jumps)
        {
            walkMode = CanWalk(jumps);
            wearer.RigidBody.Enabled = walkMode;
            if (walkMode)
                return;
            wearer.SetAnimation("Idle");
            if (motor.IsStuck())
                Log.Info("Vehicle is stuck");
        }

        /// <summary>
        /// A jump means flight at once and restarts the count. Landing takes three grounded steps
        /// in a row: the count goes 1, 2, 3, and only 3 exceeds the threshold. While walking,
        /// motor.Grounded is the wearer's ground contact, which motor.Walk must have copied before
        /// this call.
        /// </summary>
        bool CanWalk(bool jumps)
        {
            framesGrounded++;
            // The wearer has walked over an edge.
            if (!jumps && walkMode && !wearer.RigidBody.Grounded)
                return false;
            if (!jumps && motor.Grounded)
                return framesGrounded > FramesGroundedThreshold;
            framesGrounded = 0;
            return false;
        }

        /// <summary>
        /// Keeps thrustTime as a heat level that never falls below 0. With the default parameters,
        /// the warning starts above 2 seconds and the health drops to 0 above 3; two seconds of
        /// thrust need four seconds of rest to cool down completely.
        /// </summary>
        void Heat(bool thrusts)
        {
            var parameters = owner.parameters;
            thrustTime = MathF.Max(0, thrustTime + Time.FixedDelta * (thrusts ? 1 : -parameters.CoolDownFactor));
            var mode = thrusts ? JetModeType.On : JetModeType.Off;
            if (thrustTime > parameters.ThrustTimeOverheatThreshold)
                owner.Health.Value = 0;
            else if (thrustTime > parameters.ThrustTimeOverheatThreshold - ThrustTimeWarning)
                Warn(ref mode);
            // Written only on a change, not in every fixed step.
            if ((JetModeType)(byte)owner.JetMode.Value! != mode)
                owner.JetMode.Value = (byte)mode;
        }

        /// <summary>
        /// Replaces On as well as Off, since the warning depends on the heat alone and also shows
        /// while the jetpack cools down through that range.
        /// </summary>
        void Warn(ref JetModeType mode)
        {
            mode = JetModeType.Overheating;
            look.DoOverheatBlinking();
            // The jetpack isn't visible in first-person view.
            if (!leaveMode && MainCameraManager.Instance.CurrentCamera.OrNull()?.CameraType == CameraType.FirstPersonCamera)
                look.ShowOverHeatWarning();
        }
    }
}
