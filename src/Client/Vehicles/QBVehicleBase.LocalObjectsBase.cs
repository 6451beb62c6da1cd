/*
 * Manages what a vehicle needs while this client controls it. Enter and Leave run the subclass's
 * actions and then switch between driven and left; the instance survives Leave, because the
 * controller keeps updating a vehicle that was left. Destroy ends it, for example when another
 * player takes a seat. OnHealthChange, to which subclasses subscribe, turns a health of 0 into the
 * vehicle's death.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.Session;

namespace Pavuro.Client.Vehicles;

public abstract partial class QBVehicleBase
{
    /// <summary>Components that a vehicle has only while the local player controls it.</summary>
    public abstract class LocalObjectsBase : ILocalObject
    {
        /// <summary>Seconds until a wreck is removed.</summary>
        const float TimeBeforeUnregisterAfterDeath = 3;

        /// <summary>Actions added by subclasses.</summary>
        protected Action? onEnter, onLeave, onDestroy;

        public abstract int Id { get; }

        public abstract QBVehicleBase Owner { get; }

        /// <summary>The components that control the vehicle.</summary>
        protected List<Component> LocalComponents { get; } = [];

        public abstract InputToInGameAction? Update(InputToInGameAction? interactionMap);

        public abstract IInputToPlayerMovement? FixedUpdate(IInputToPlayerMovement? movementMap);

        public IEnumerable<T> GetLocalComponents<T>() => LocalComponents.OfType<T>();

        public virtual void Enter()
        {
            onEnter?.Invoke();
            Find<QBInteractable>().OrNull()?.RemoveModifier(AvatarModifierPackageType.DisableVehiclePickup, -1);
            Find<QBRigidBody>().OrNull()?.IsPlayerControlled = true;
        }

        public virtual void Leave()
        {
            onLeave?.Invoke();
            // The next Enter removes this modifier again, so the two calls must stay paired.
            Find<QBInteractable>().OrNull()?.AddModifier(AvatarModifierPackageType.DisableVehiclePickup, -1);
            Find<QBRigidBody>().OrNull()?.IsPlayerControlled = false;
        }

        public virtual void Destroy()
        {
            // Runs first, while the components still exist.
            onDestroy?.Invoke();
            foreach (var component in LocalComponents)
                component.Destroy();
        }

        /// <summary>When the health reaches 0, ejects the driver and removes the vehicle soon after.</summary>
        protected void OnHealthChange(object? health)
        {
            if ((float)health! > 0 || Owner.IsDead)
                return;
            // Must precede the next call: getting out puts the vehicle among the controller's
            // dismounted ones, and only there can its 30 seconds be cut to 3.
            Owner.TraverseRecursiveTail(static wo => (wo as QBAvatarLocal)?.LeaveSeat());
            QBGameControllerBase.Game.PlayerVehicles.OverrideRemoveTimeForDismountedWorldObject(Id, TimeBeforeUnregisterAfterDeath);
            // Its change triggers the explosion, and further health changes then stop at the check
            // above.
            Owner.IsVehicleDead.Value = true;
        }

        T? Find<T>() where T : class
        {
            // Subclasses should list exactly one component of each type sought. With none the
            // result is null, with several the first one listed; both log a warning.
            var found = GetLocalComponents<T>().ToList();
            if (found.Count != 1)
                Log.Warning($"Expected one {typeof(T).Name} in {Owner}, found {found.Count}");
            return found.FirstOrDefault();
        }
    }
}
