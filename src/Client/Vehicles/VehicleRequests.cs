using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>Requests to enter and leave vehicles.</summary>
public static class VehicleRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        public void AttachWorldObjectToSeat(int seatOwnerId, int woId, VehicleSeatBase seat) => requests.Send(new AttachWorldObjectToSeat(
            seat.Transform.LocalPosition, seat.Transform.LocalRotation, (byte)seat.SeatID, seat.SeatType, new(seatOwnerId, woId)));

        /// <summary>Requests a copy of a spawner's vehicle and its driver's seat.</summary>
        public void SpawnVehicleWithDriver(int spawnerId, int woId, VehicleSeatBase seat) => requests.Send(new SpawnVehicleWithDriver(
            seat.Transform.LocalPosition, seat.Transform.LocalRotation, (byte)seat.SeatID, seat.SeatType, new(spawnerId, woId)));

        public void DetachWorldObjectFromVehicle(int woId)
        {
            // The avatar continues from where the vehicle is, and earlier positions may have been lost.
            requests.ReportPlace(woId);
            requests.Send(new DetachWorldObjectFromVehicle(woId));
        }
    }
}
