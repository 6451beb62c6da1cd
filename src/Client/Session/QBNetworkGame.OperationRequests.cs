using Pavuro.Network;

namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    /// <summary>The one place where operations for the game server are put together, a method for each.</summary>
    public sealed partial class OperationRequests(NetworkPeer peer)
    {
        bool Send(QBOperationCodes code, ParameterTable? parameters = null, Delivery delivery = Delivery.Reliable) =>
            peer.SendOperation((byte)code, parameters, delivery);
    }
}
