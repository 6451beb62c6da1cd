using Pavuro.Client.Session;

namespace Pavuro.Client.Vehicles;

/// <summary>Access to the local player's vehicles.</summary>
public static class VehiclesAccess
{
    extension(QBNetworkGame game)
    {
        public PlayerVehicles PlayerVehicles => game.Require<PlayerVehicles>();
    }
}
