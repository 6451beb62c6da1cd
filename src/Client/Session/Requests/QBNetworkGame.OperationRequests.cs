using Pavuro.Network;

namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    /// <summary>
    /// The one way on which operations leave for the game server: with the next look at the connection and in their order, unless a method
    /// says otherwise. Each area adds its own methods as extensions (ObjectRequests.cs, LogicRequests.cs …).
    /// </summary>
    [OnlyInSessions("QBGameControllerBase.GameOrNone?.OperationRequestSender")]
    public sealed partial class OperationRequests(QBNetworkGame networkGame)
    {
        readonly OperationResponsePendingManager operationResponsePendingManager = new(networkGame.Peer);

        /// <summary>The session that the requests belong to.</summary>
        public QBNetworkGame Game => networkGame;

        public bool IsOperationPending(QBOperationCodes code) => operationResponsePendingManager.IsOperationPending(code);

        /// <summary>The server has answered.</summary>
        public void TryRemovePendingOperation(QBOperationCodes code) => operationResponsePendingManager.TryRemovePendingOperation(code);

        public void Send<T>(T operation, Delivery delivery = Delivery.Reliable) where T : IOperation =>
            networkGame.Peer.Send(operation, delivery);

        /// <summary>Sends what must not be sent again before it was answered; true when it was sent.</summary>
        public bool SendOnce<T>(T operation) where T : IAnsweredOperation =>
            operationResponsePendingManager.AddOperationCodeToPending(operation);

        /// <summary>The number of a new object's owner.</summary>
        public int OwnerNumber(bool localOwner) => localOwner ? networkGame.LocalPlayer.ActorNr : 0;

        /// <summary>Any query of the server's database; the rows come in events.</summary>
        public void RequestLargeDBQuery(QBOperationCodes code, DBQuery query, ParameterTable data, int rowsPerReturn) =>
            networkGame.Peer.SendOperation((byte)code, new() { { 0, (byte)query }, { 2, data }, { 6, rowsPerReturn } });
    }
}
