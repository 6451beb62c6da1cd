using Pavuro.Client.Session;

namespace Pavuro.Client.Vehicles;

/// <summary>How everybody reaches the player's vehicles.</summary>
public static class VehiclesAccess
{
    extension(QBNetworkGame game)
    {
        /// <summary>Null before the client has joined.</summary>
        public PlayerVehicles PlayerVehicles => game.Find<PlayerVehicles>()!;
    }
}
