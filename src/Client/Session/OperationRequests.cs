using Pavuro.Network;

namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    /// <summary>
    /// What the client asks of the game server, a method for each operation. So far only the one that the foundations send; the others
    /// belong here too and are being built.
    /// </summary>
    public sealed class OperationRequests(NetworkPeer peer)
    {
        public void SetMouseSensitivity(float value) =>
            peer.SendOperation((byte)QBOperationCodes.SetMouseSensitivity, new ParameterTable { { 216, value } });
    }
}
