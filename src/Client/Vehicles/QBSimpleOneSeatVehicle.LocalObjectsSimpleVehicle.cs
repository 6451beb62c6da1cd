/*
 * Lets the local player drive a one-seat vehicle, and keeps it going for a while after he has
 * left. The constructor adds the components for driving to the vehicle's scene object. From then
 * on, the controller calls FixedUpdate with the movement and Update with the actions, or both with
 * null once the vehicle is left. One instance can go through Enter and Leave several times, until
 * Destroy removes the components.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.Items;
using Pavuro.Client.Physics;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

public abstract partial class QBSimpleOneSeatVehicle
{
    /// <summary>Passes the driver's input to the vehicle's motor and weapon.</summary>
    protected class LocalObjectsSimpleVehicle : LocalObjectsBase
    {
        readonly QBSimpleOneSeatVehicle owner;
        readonly VehiclePickupOwner pickupOwner;
        readonly PickupGUI pickupGUI;
        readonly VehicleEquipable equipable;
        readonly QBTriggerHandler triggerHandler;

        public LocalObjectsSimpleVehicle(QBSimpleOneSeatVehicle owner, SmoothCharacterController body, SimpleVehicleMotorBase motor)
        {
            (this.owner, Motor) = (owner, motor);
            var vehicle = owner.SceneObject;
            owner.Health.OnChange += OnHealthChange;
            var interactable = vehicle.Add(new VehicleInteractable());
            interactable.Init(owner.Modifiers, owner.Health, owner.Shield);
            motor.Init(body, interactable);
            onLeave += motor.OnLocalVehicleLeave;
            equipable = vehicle.Add(new VehicleEquipable());
            equipable.Init(interactable, owner.CurrentItem);
            pickupOwner = vehicle.Get<VehiclePickupOwner>()!;
            pickupOwner.IsLocal = true;
            // Its last driver still had ammo, for example because of a booster.
            if (pickupOwner.CurrentItem.OrNull() is { IsAmmoDepleted: true } weapon)
                weapon.ResetAmmo();
            // The vehicle's Initialize has added the pickup owner, and it isn't in
            // LocalComponents. It outlives these objects, so the flag must be taken back here.
            onDestroy += () => pickupOwner.IsLocal = false;
            pickupGUI = vehicle.Add(new PickupGUI());
            pickupGUI.Initialize(pickupOwner);
            onEnter += pickupGUI.Enter;
            onLeave += pickupGUI.Leave;
            triggerHandler = vehicle.Add(new QBTriggerHandler());
            LocalComponents.AddRange([interactable, body, motor, equipable, triggerHandler, pickupGUI]);
        }

        public override int Id => owner.Id;

        public override QBVehicleBase Owner => owner;

        protected SimpleVehicleMotorBase Motor { get; }

        public override void Enter()
        {
            base.Enter();
            triggerHandler.Enabled = true;
            triggerHandler.Reset();
        }

        public override void Leave()
        {
            base.Leave();
            // Once the vehicle is left, Update gets null and returns before HandleFire, so it
            // wouldn't clear the flag any more.
            owner.IsFiring.Value = false;
            triggerHandler.Reset();
            pickupOwner.CurrentItem.OrNull()?.OnLeaveVehicleWithWeapon();
        }

        public override void Destroy()
        {
            // Leaves all trigger volumes immediately. Components are only destroyed at the end of the frame.
            triggerHandler.Enabled = false;
            base.Destroy();
            // Health belongs to the vehicle, which can get new local objects later. Without this,
            // the old ones would react to it as well.
            owner.Health.OnChange -= OnHealthChange;
        }

        public override InputToInGameAction? Update(InputToInGameAction? interactionMap)
        {
            // Comes before the null check, so that a vehicle without a driver is updated too.
            Motor.UpdateFunction();
            if (interactionMap is null)
                return null;
            pickupOwner.HandleFire(interactionMap.Fire, owner.IsFiring);
            // HandleFire has read the button by now. A weapon that isn't holstered uses it up;
            // otherwise it stays set in the map that is returned.
            if (pickupOwner.CurrentItem.OrNull() is { IsHolstered: false })
                interactionMap.Fire = false;
            if (interactionMap.Drop)
                equipable.Unequip();
            if (Motor.IsStuck())
                Log.Info("Vehicle is stuck");
            interactionMap.IgnorePickupOwner = true;
            return interactionMap;
        }

        public override IInputToPlayerMovement? FixedUpdate(IInputToPlayerMovement? movementMap)
        {
            // With null, direction and jump keep their last values, so this flag must tell the
            // motor to disregard them before it runs.
            Motor.HandleInput = movementMap is not null;
            if (movementMap is not null)
                (Motor.DirectInputMoveMap, Motor.Jump) = (movementMap.Direction, movementMap.Jump);
            Motor.VehicleUpdateFunction();
            return movementMap;
        }
    }
}
