using Pavuro.Client.Session;
using Pavuro.Network;

namespace Pavuro.Client.Items;

/// <summary>Requests to the game server about held items.</summary>
public static class ItemRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        /// <summary>Sends where an item owner aims. The message may get lost, because the next one follows soon.</summary>
        public void UpdateLineOfFire(int pickupOwnerId, Vector3 direction, Vector3 origin) =>
            requests.Send(new UpdateLineOfFire(pickupOwnerId, origin, direction), Delivery.Sequenced);
    }
}
