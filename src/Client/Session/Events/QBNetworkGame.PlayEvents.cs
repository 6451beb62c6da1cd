/*
 * Passes on what happens in play to the objects concerned. RegisterPlayEvents reads the ids from
 * the messages; the handlers look the object up, check that it is of the expected kind and then
 * call it. An object that is missing or of another kind mostly costs a log entry or nothing, while
 * a missing vehicle spawner throws. Taking a seat goes through PlayerController, and a vehicle
 * that is spawned with its driver must be copied into the world before anybody can sit in it.
 */
using Pavuro.Client.Avatar;
using Pavuro.Client.GameModes;
using Pavuro.Client.Items;
using Pavuro.Client.Logic;
using Pavuro.Client.Vehicles;

namespace Pavuro.Client.Session;

/// <summary>What happens to things in the game: volumes, pickups, weapons and vehicles.</summary>
public sealed partial class QBNetworkGame
{
    void RegisterPlayEvents()
    {
        // Enter and Exit are only checked and logged; the box itself is called by StayBegin and
        // StayEnd below.
        eventHandling.On(QBEventCodes.TriggerBoxEnter, data => CheckTriggerBox(data.Get<int>(Param.Object), "OnTriggerBoxEnterEvent"));
        eventHandling.On(QBEventCodes.TriggerBoxExit, data => CheckTriggerBox(data.Get<int>(Param.Object), "OnTriggerBoxExitEvent"));
        eventHandling.On(QBEventCodes.TriggerBoxStayBegin, data =>
            FindTriggerBox(data.Get<int>(Param.Object), "OnTriggerBoxStayBegin")?.Enter(data.Get<int>(Param.Actor)));
        eventHandling.On(QBEventCodes.TriggerBoxStayEnd, data => FindTriggerBox(data.Get<int>(Param.Object), "OnTriggerBoxStayEnd")?.Exit());
        eventHandling.On(QBEventCodes.PickupItemStateChange, data =>
            OnPickupItemStateChangeEvent(data.Get<PickupItemState>(Param.PickupState), data.Get<int>(Param.Object)));
        eventHandling.On(QBEventCodes.CollectiblePickedUp, data => OnCollectiblePickedUp(data.Get<int>(Param.Actor), data.Get<int>(Param.Object)));
        eventHandling.On(QBEventCodes.UpdateLineOfFire, OnUpdateLineOfFire);

        eventHandling.On(QBEventCodes.AttachWorldObjectToSeat, data =>
        {
            // Objects holds a nested table here, with the ids under their roles. In
            // ForceDetachWorldObjectFromVehicle the same key holds a plain array.
            var roles = data.Get<ParameterTable>(Param.Objects);
            PlayerController.OnAttachWorldObjectToSeat(data.Get<int>(Param.Actor), roles.Get<int>(SeatOwner), roles.Get<int>(Passenger), data.Get<byte>(Param.Seat));
        });
        // An object that is missing or no avatar becomes null through the cast, and the event
        // passes without a log entry.
        eventHandling.On(QBEventCodes.DetachWorldObjectFromVehicle, data =>
            (WorldObjectClientManager.GetWorldObjectClient(data.Get<int>(Param.Object)) as QBAvatar)?.OnLeaveVehicle());
        eventHandling.On(QBEventCodes.SpawnVehicleWithDriver, OnSpawnVehicleWithDriver);
        eventHandling.On(QBEventCodes.ForceDetachWorldObjectFromVehicle, data =>
        {
            int[] ids = data.Get<int[]>(Param.Objects);
            // The order in the array decides: first the vehicle, then the passenger.
            ForceDetachFromVehicle(ids[0], ids[1]);
        });
    }

    /// <summary>Who comes in and goes out makes no difference here: only whether anybody is inside.</summary>
    void CheckTriggerBox(int id, string message)
    {
        // Nothing changes in the world, whatever the outcome. The check goes by WorldObjectType,
        // while FindTriggerBox asks for the interface that it needs to call.
        if (WorldObjectClientManager.GetWorldObjectClient(id) is not { } wo)
            Log.Error($"{message} received, but worldObjectID: {id} does not exist");
        else if (wo.WorldObjectType != WorldObjectType.TriggerBox)
            Log.Error($"{message} received, but worldObjectID: {id} is not a triggerbox or a togglebox");
    }

    /// <summary>
    /// Logs the reason itself before it returns null, so callers need only a conditional call. The
    /// message serves the log alone.
    /// </summary>
    ITriggerBoxEventsHandler? FindTriggerBox(int id, string message)
    {
        var wo = WorldObjectClientManager.GetWorldObjectClient(id);
        if (wo is ITriggerBoxEventsHandler triggerBox)
            return triggerBox;
        Log.Error($"{message} received, but worldObjectID: {id} {(wo is null ? "does not exist" : "is not a triggerbox or a togglebox")}");
        return null;
    }

    void OnPickupItemStateChangeEvent(PickupItemState state, int id)
    {
        var wo = WorldObjectClientManager.GetWorldObjectClient(id);
        // A type test is false for null, so the missing object falls through to its own branch: a
        // warning there, an error for an object of the wrong kind.
        if (wo is IPickupStateHandler pickup)
            pickup.HandleStateChange(state);
        else if (wo is null)
            Log.Warning($"OnPickupItemStateChangeEvent failed, since WorldObjectID does not exist. WOID: {id}");
        else
            Log.Error("PickUpItemStateChangeEvent failed, since WOID is not derived from QBPickupItemBase");
    }

    void OnCollectiblePickedUp(int actorNr, int id)
    {
        var wo = WorldObjectClientManager.GetWorldObjectClient(id);
        if (wo is QBCollectible collectible)
            collectible.OnPickup(actorNr);
        else if (wo is not null)
            Log.Error("Attempt to call WO that is not collectible, OnCollectiblePickedUpEvent");
    }

    void OnUpdateLineOfFire(ParameterTable data)
    {
        var wo = WorldObjectClientManager.GetWorldObjectClient(data.Get<int>(Param.Object));
        // A missing object and one without a pickup owner both end as null here, and so in the
        // same error.
        if (wo?.SceneObject.Get<QBPickupOwner>() is { } owner)
            owner.SetLineOfFire(GetVector(data, Param.AimOrigin), GetVector(data, Param.AimDirection));
        else
            Log.Error("Pickup owner not found");
    }

    /// <summary>
    /// Reads x, y and z from three successive keys: a key of 10 would read 10, 11 and 12. The two
    /// keys after AimOrigin and after AimDirection therefore belong to these vectors. Adding to a
    /// byte gives an int, hence the casts.
    /// </summary>
    static Vector3 GetVector(ParameterTable data, byte key) => new(
        QBMath.TryValidateFloat(data.Get<float>(key)), QBMath.TryValidateFloat(data.Get<float>((byte)(key + 1))),
        QBMath.TryValidateFloat(data.Get<float>((byte)(key + 2))));

    /// <summary>A player gets a copy of the vehicle that the spawner holds, and sits in it already.</summary>
    void OnSpawnVehicleWithDriver(ParameterTable data)
    {
        var roles = data.Get<ParameterTable>(Param.Objects);
        int ownerActorNr = data.Get<int>(Param.Actor), copyId = roles.Get<int>(SpawnedVehicle);
        // Throws before anything is copied, so a missing spawner leaves no vehicle behind without
        // a driver.
        var spawner = WorldObjectClientManager.GetWorldObjectClient<QBWorldObjectSpawnerVehicle>(roles.Get<int>(Spawner))
            ?? throw new InvalidOperationException("The vehicle's spawner isn't there.");
        // The copy gets the id that the server chose, which the seating below relies on. The 0
        // stands where OnCloneWorldObjectTree passes the preview's owner. Clearing the flags
        // applies to the copy, not to the vehicle that the spawner holds.
        World.OnCloneWorldObjectTreeEvent(ownerActorNr, 0, cloneToRootGroup: true, spawner.SpawnWorldObjectID, copyId,
            data.Get<int>(Param.Link), data.Get<int>(Param.ObjectLink)).TraverseRecursiveTail(wo => wo.InteractionFlags = InteractionFlags.None);
        PlayerController.OnAttachWorldObjectToSeat(ownerActorNr, copyId, roles.Get<int>(Passenger), data.Get<byte>(Param.Seat));
        // Comes last, so the spawner is not told of a vehicle whose copying or seating has thrown.
        spawner.Take(data.Get<int>(Param.Time));
    }

    void ForceDetachFromVehicle(int vehicleId, int passengerId)
    {
        Log.Info("QBEventCodes.ForceDetachWorldObjectFromVehicle");
        // Acts only when the vehicle is known, the passenger is the local avatar, and that avatar
        // still belongs to this vehicle. An order for vehicle 12 is ignored when the avatar sits
        // in 15 by now.
        if (!WorldObjectClientManager.Contains(vehicleId) || WorldObjectClientManager.GetWorldObjectClient(passengerId) is not QBAvatarLocal avatar
            || avatar.GroupId != vehicleId)
            return;
        // The avatar leaves first; the controller then hears of a detachment that has already
        // happened.
        avatar.LeaveVehicle(becauseOfServer: true);
        PlayerController.HandleDetachWorldObjectFromVehicle(success: true);
    }
}
