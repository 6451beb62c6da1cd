/*
 * Keeps vehicles, their passengers and the local player's PlayerVehicles in step with the server.
 * Register routes messages and answers, and OnJoined creates the PlayerVehicles that seating and
 * the answers rely on, so it must run before they arrive. OnDetached handles the exits of remote
 * avatars. The local one leaves on the answer to a request or through ForceDetachFromVehicle, and
 * both end in HandleDetachWorldObjectFromVehicle.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>Handles vehicles and their passengers.</summary>
public sealed class VehiclesModule : GameModule
{
    public override void Register(MessageDispatcher messages)
    {
        messages.On<WorldObjectAttachedToSeat>(change =>
            Game.PlayerVehicles.OnAttachWorldObjectToSeat(change.Objects.Vehicle, change.Objects.Passenger, change.Seat));
        messages.On<WorldObjectDetachedFromVehicle>(change => OnDetached(change.Passenger));
        messages.On<VehicleSpawnedWithDriver>(OnVehicleSpawnedWithDriver);
        messages.On<WorldObjectForcedFromVehicle>(change => ForceDetachFromVehicle(change.Objects[0], change.Objects[1]));

        messages.OnAnswer<AttachWorldObjectToSeat>(answer => Game.PlayerVehicles.HandleAttachWorldObjectToSeat(answer.IsDone));
        messages.OnAnswer<SpawnVehicleWithDriver>(answer => Game.PlayerVehicles.HandleAttachWorldObjectToSeat(answer.IsDone));
        messages.OnAnswer<DetachWorldObjectFromVehicle>(answer => Game.PlayerVehicles.HandleDetachWorldObjectFromVehicle(answer.IsDone));
    }

    public override void OnJoined(JoinAnswer answer)
    {
        Game.Set(new PlayerVehicles(Game.WorldObjectClientManager, Game.PlayerController));
        Game.World.TerrainRestored += static () =>
        {
            // PlayerVehicles is looked up at each event instead of being captured, so the handler
            // works on the one that the game holds then. Ids whose object is gone or isn't a
            // vehicle are passed over.
            foreach (int id in Game.PlayerVehicles.LocalControlledWorldObjects)
                (Game.WorldObjectClientManager.GetWorldObjectClient(id) as QBVehicleBase)?.LeaveGround();
        };
    }

    /// <summary>A player gets a copy of the spawner's vehicle and is seated in it immediately.</summary>
    static void OnVehicleSpawnedWithDriver(VehicleSpawnedWithDriver spawned)
    {
        var (spawnerId, driver, vehicle) = spawned.Objects;
        int copyId = vehicle!.Value;
        var spawner = Game.WorldObjectClientManager.GetWorldObjectClient<QBWorldObjectSpawnerVehicle>(spawnerId)
            ?? throw new InvalidOperationException($"Vehicle spawner {spawnerId} not found");
        // Cloning comes first because seating refers to the copy by its id. The returned root
        // serves twice: to clear the flags of its whole tree, and to let the spawner know which
        // copy was taken.
        var copy = Game.World.OnCloneWorldObjectTreeEvent(spawned.Actor, 0, cloneToRootGroup: true, spawner.SpawnWorldObjectID, copyId,
            spawned.FirstLink, spawned.FirstObjectLink);
        copy.TraverseRecursiveTail(wo => wo.InteractionFlags = InteractionFlags.None);
        Game.PlayerVehicles.OnAttachWorldObjectToSeat(copyId, driver, spawned.Seat);
        spawner.Take(spawned.Time, copy);
    }

    /// <summary>Another player has left a vehicle.</summary>
    static void OnDetached(int passengerId)
    {
        if (Game.WorldObjectClientManager.GetWorldObjectClient(passengerId) is not QBAvatarRemote passenger)
            return;
        // Group is read only after this call, which must therefore leave it in place: if it were
        // cleared here, Detach would be skipped and the error logged.
        passenger.OnLeaveVehicle();
        if (passenger.Group is QBVehicleBase vehicle)
            vehicle.Detach(passenger);
        else
            Log.Error($"{passenger} left a vehicle, but wasn't in one");
    }

    static void ForceDetachFromVehicle(int vehicleId, int passengerId)
    {
        Log.Info("QBEventCodes.ForceDetachWorldObjectFromVehicle");
        // The vehicle must exist and be the one in which the local avatar sits now. If he sits in
        // vehicle 7 when a message about vehicle 5 comes, nothing happens.
        if (!Game.WorldObjectClientManager.Contains(vehicleId)
            || Game.WorldObjectClientManager.GetWorldObjectClient(passengerId) is not QBAvatarLocal { Group: QBVehicleBase vehicle } avatar
            || vehicle.Id != vehicleId)
            return;
        vehicle.Leave(avatar, leaveBecauseOfServer: true);
        // The server has acted by itself, so success is reported here, to the handler that
        // otherwise gets the answer to the player's request.
        Game.PlayerVehicles.HandleDetachWorldObjectFromVehicle(success: true);
    }
}
