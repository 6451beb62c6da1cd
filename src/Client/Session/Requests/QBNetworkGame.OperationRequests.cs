using Pavuro.Network;

namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    /// <summary>
    /// Sends all operations to the game server, in order and with the next update of the connection, unless a method says otherwise.
    /// Modules add their own methods as extensions (ObjectRequests.cs, LogicRequests.cs …).
    /// </summary>
    [OnlyInSessions("QBGameControllerBase.GameOrNull?.OperationRequestSender")]
    public sealed partial class OperationRequests(QBNetworkGame networkGame)
    {
        readonly OperationResponsePendingManager operationResponsePendingManager = new(networkGame.Peer);

        /// <summary>The session that the requests belong to.</summary>
        public QBNetworkGame Game => networkGame;

        public bool IsOperationPending(QBOperationCodes code) => operationResponsePendingManager.IsOperationPending(code);

        /// <summary>The server has responded.</summary>
        public void TryRemovePendingOperation(QBOperationCodes code) => operationResponsePendingManager.TryRemovePendingOperation(code);

        public void Send<T>(T operation, Delivery delivery = Delivery.Reliable) where T : IOperation =>
            networkGame.Peer.Send(operation, delivery);

        /// <summary>
        /// Sends an operation whose response only concerns the caller, such as an open window. Use this for all requests of a type or for
        /// none, because responses are assigned in order.
        /// </summary>
        /// <param name="onAnswer">
        /// Also called if the caller has been closed in the meantime. Callers need a timeout if the response is an extension, because other
        /// servers send none.
        /// </param>
        public void Ask<T>(T operation, Action<Answer>? onAnswer) where T : IAnsweredOperation
        {
            if (networkGame.Peer.Send(operation) && (networkGame.Peer.UsesExtensions || !MessageCode<T>.HasExtensionResponse))
                networkGame.messages.Await<T>(onAnswer);
        }

        /// <summary>Sends an operation unless it is pending. Returns whether it was sent.</summary>
        /// <param name="onAnswer">Only called if it was sent.</param>
        public bool SendOnce<T>(T operation, Action<Answer>? onAnswer = null) where T : IAnsweredOperation
        {
            bool isSent = operationResponsePendingManager.AddOperationCodeToPending(operation);
            if (isSent)
                networkGame.messages.Await<T>(onAnswer);
            return isSent;
        }

        /// <summary>The actor number of a new object's owner.</summary>
        public int OwnerNumber(bool localOwner) => localOwner ? networkGame.LocalPlayer.ActorNr : 0;

        /// <summary>Queries the server's database. The rows arrive in events.</summary>
        public void RequestLargeDBQuery(QBOperationCodes code, DBQuery query, ParameterTable data, int rowsPerReturn) =>
            networkGame.Peer.SendOperation((byte)code, new() { { 0, (byte)query }, { 2, data }, { 6, rowsPerReturn } });
    }
}
