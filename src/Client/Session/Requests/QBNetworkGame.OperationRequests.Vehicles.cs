using Pavuro.Client.Vehicles;
using Pavuro.Network;

namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    // Which part an object plays where several are named in one message.
    const byte Passenger = 0, Spawner = 1, SpawnedVehicle = 3, SeatOwner = 4;

    // Getting in and out, and taking aim.
    public sealed partial class OperationRequests
    {
        public void AttachWorldObjectToSeat(int seatOwnerId, int woId, VehicleSeatBase seat) =>
            SendSeat(QBOperationCodes.AttachWorldObjectToSeat, seat, new() { { SeatOwner, seatOwnerId }, { Passenger, woId } });

        /// <summary>Asks for a copy of the vehicle that a spawner holds, to sit in it at once.</summary>
        public void SpawnVehicleWithDriver(int spawnerId, int woId, VehicleSeatBase seat) =>
            SendSeat(QBOperationCodes.SpawnVehicleWithDriver, seat, new() { { Spawner, spawnerId }, { Passenger, woId } });

        public void DetachWorldObjectFromVehicle(int woId) => Send(QBOperationCodes.DetachWorldObjectFromVehicle, new() { { Param.Object, woId } });

        /// <summary>Tells the others where somebody aims. It may get lost, for the next follows soon.</summary>
        public void UpdateLineOfFire(int pickupOwnerId, Vector3 direction, Vector3 origin) => Send(QBOperationCodes.UpdateLineOfFire, new()
        {
            { Param.Object, pickupOwnerId },
            { Param.AimOrigin, origin.X }, { Param.AimOrigin + 1, origin.Y }, { Param.AimOrigin + 2, origin.Z },
            { Param.AimDirection, direction.X }, { Param.AimDirection + 1, direction.Y }, { Param.AimDirection + 2, direction.Z },
        }, Delivery.Sequenced);

        void SendSeat(QBOperationCodes code, VehicleSeatBase seat, ParameterTable roles)
        {
            var parameters = new ParameterTable();
            AddPose(parameters, seat.Transform.LocalPosition, seat.Transform.LocalRotation);
            parameters.Add(Param.Seat, (byte)seat.SeatID);
            parameters.Add(Param.SeatType, seat.SeatType);
            parameters.Add(Param.Objects, roles);
            Send(code, parameters);
        }
    }
}
