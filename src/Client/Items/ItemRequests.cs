using Pavuro.Client.Session;
using Pavuro.Network;

namespace Pavuro.Client.Items;

/// <summary>What the client tells the game server about things in the players' hands.</summary>
public static class ItemRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        /// <summary>Tells the others where somebody aims. It may get lost, for the next follows soon.</summary>
        public void UpdateLineOfFire(int pickupOwnerId, Vector3 direction, Vector3 origin) =>
            requests.Send(new UpdateLineOfFire(pickupOwnerId, origin, direction), Delivery.Sequenced);
    }
}
