/*
 * Turns the server's vehicle messages and answers into calls on the game's PlayerController,
 * avatars and spawners. Register ties them to their handlers, and OnJoined supplies the
 * QBLocalObjectController that SpeedOMeter looks up. Seating goes through
 * OnAttachWorldObjectToSeat whether the vehicle was there already or has just been copied from a
 * spawner. A forced exit ends in the same handler as the answer to a request to leave.
 */
using Pavuro.Client.Avatar;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>What players sit in.</summary>
public sealed class VehiclesArea : GameArea
{
    public override void Register(ServerMessages messages)
    {
        messages.On<WorldObjectAttachedToSeat>(change =>
            Game.PlayerController.OnAttachWorldObjectToSeat(change.Actor, change.Objects.Vehicle, change.Objects.Passenger, change.Seat));
        messages.On<WorldObjectDetachedFromVehicle>(change =>
            (Game.WorldObjectClientManager.GetWorldObjectClient(change.Passenger) as QBAvatar)?.OnLeaveVehicle());
        messages.On<VehicleSpawnedWithDriver>(OnVehicleSpawnedWithDriver);
        messages.On<WorldObjectForcedFromVehicle>(change => ForceDetachFromVehicle(change.Objects[0], change.Objects[1]));

        messages.OnAnswer<AttachWorldObjectToSeat>(answer => Game.PlayerController.HandleAttachWorldObjectToSeat(answer.IsDone));
        // Spawning also seats the driver, so its answer goes to the same handler as that of a
        // plain request for a seat.
        messages.OnAnswer<SpawnVehicleWithDriver>(answer => Game.PlayerController.HandleAttachWorldObjectToSeat(answer.IsDone));
        messages.OnAnswer<DetachWorldObjectFromVehicle>(answer => Game.PlayerController.HandleDetachWorldObjectFromVehicle(answer.IsDone));
    }

    public override void OnJoined(JoinAnswer answer) => Game.Set(new QBLocalObjectController(Game.WorldObjectClientManager));

    /// <summary>A player gets a copy of the vehicle that the spawner holds, and sits in it already.</summary>
    static void OnVehicleSpawnedWithDriver(VehicleSpawnedWithDriver spawned)
    {
        var (spawnerId, driver, vehicle) = spawned.Objects;
        int copyId = vehicle!.Value;
        // Looked up before anything is copied, so a missing spawner throws with the world
        // unchanged. The copy has to exist before the driver is seated, since seating knows it
        // only by copyId.
        var spawner = Game.WorldObjectClientManager.GetWorldObjectClient<QBWorldObjectSpawnerVehicle>(spawnerId)
            ?? throw new InvalidOperationException("The vehicle's spawner isn't there.");
        Game.World.OnCloneWorldObjectTreeEvent(spawned.Actor, 0, cloneToRootGroup: true, spawner.SpawnWorldObjectID, copyId, spawned.FirstLink,
            spawned.FirstObjectLink).TraverseRecursiveTail(wo => wo.InteractionFlags = InteractionFlags.None);
        Game.PlayerController.OnAttachWorldObjectToSeat(spawned.Actor, copyId, driver, spawned.Seat);
        spawner.Take(spawned.Time);
    }

    static void ForceDetachFromVehicle(int vehicleId, int passengerId)
    {
        Log.Info("QBEventCodes.ForceDetachWorldObjectFromVehicle");
        // Ignored unless the passenger is the local avatar and still belongs to that very vehicle:
        // with vehicleId 5 and a GroupId of 7, he stays where he is.
        if (!Game.WorldObjectClientManager.Contains(vehicleId)
            || Game.WorldObjectClientManager.GetWorldObjectClient(passengerId) is not QBAvatarLocal avatar || avatar.GroupId != vehicleId)
            return;
        avatar.LeaveVehicle(leaveBecauseOfServer: true);
        Game.PlayerController.HandleDetachWorldObjectFromVehicle(success: true);
    }
}
