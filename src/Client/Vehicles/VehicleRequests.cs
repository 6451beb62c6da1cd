using Pavuro.Client.Session;

namespace Pavuro.Client.Vehicles;

/// <summary>What the client asks of the game server to get in and out.</summary>
public static class VehicleRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        public void AttachWorldObjectToSeat(int seatOwnerId, int woId, VehicleSeatBase seat) => requests.Send(new AttachWorldObjectToSeat(
            seat.Transform.LocalPosition, seat.Transform.LocalRotation, (byte)seat.SeatID, seat.SeatType, new(seatOwnerId, woId)));

        /// <summary>Asks for a copy of the vehicle that a spawner holds, to sit in it at once.</summary>
        public void SpawnVehicleWithDriver(int spawnerId, int woId, VehicleSeatBase seat) => requests.Send(new SpawnVehicleWithDriver(
            seat.Transform.LocalPosition, seat.Transform.LocalRotation, (byte)seat.SeatID, seat.SeatType, new(spawnerId, woId)));

        public void DetachWorldObjectFromVehicle(int woId) => requests.Send(new DetachWorldObjectFromVehicle(woId));
    }
}
