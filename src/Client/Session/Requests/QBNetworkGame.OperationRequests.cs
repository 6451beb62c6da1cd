using Pavuro.Network;

namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    /// <summary>
    /// The one place where operations for the game server are put together, a method for each. They leave with the next look at the
    /// connection and arrive in their order, unless a method says otherwise.
    /// </summary>
    public sealed partial class OperationRequests(QBNetworkGame networkGame)
    {
        readonly OperationResponsePendingManager operationResponsePendingManager = new(networkGame.Peer);

        public bool IsOperationPending(QBOperationCodes code) => operationResponsePendingManager.IsOperationPending(code);

        /// <summary>The server has answered.</summary>
        public void TryRemovePendingOperation(QBOperationCodes code) => operationResponsePendingManager.TryRemovePendingOperation(code);

        /// <summary>One part of an upload.</summary>
        public void UploadData(int id, byte[] data) => Send(QBOperationCodes.UploadBytes, new() { { Param.Id, id }, { Param.Payload, data } });

        public void IncrementStatRequest(IncrementStatRequestType type, int value)
        {
            var parameters = new ParameterTable { { Param.Id, type } };
            if (value != 0)
                parameters.Add(Param.Value, value);
            Send(QBOperationCodes.IncrementStatRequest, parameters);
        }

        /// <summary>Leaves at once: after an error there may be no next frame.</summary>
        public void SendClientLog(string text, string stackTrace, LogType logType, DataDictionary extra, DataDictionary tags)
        {
            Send(QBOperationCodes.ClientLog, new()
            {
                { Param.LogText, text }, { Param.LogStackTrace, stackTrace }, { Param.LogType, (byte)logType },
                { Param.LogExtra, extra }, { Param.LogTags, tags },
            });
            networkGame.Peer.SendOutgoingCommands();
        }

        public void CustomDevCommands() => Send(QBOperationCodes.CustomDevCommands);

        /// <summary>Any query of the server's database; the rows come in events.</summary>
        public void RequestLargeDBQuery(QBOperationCodes code, DBQuery query, ParameterTable data, int rowsPerReturn) =>
            Send(code, new() { { 0, (byte)query }, { 2, data }, { 6, rowsPerReturn } });

        void Send(QBOperationCodes code, ParameterTable? parameters = null, Delivery delivery = Delivery.Reliable) =>
            networkGame.Peer.SendOperation((byte)code, parameters, delivery);

        /// <summary>Sends what must not be sent again before it was answered; true when it was sent.</summary>
        bool SendOnce(QBOperationCodes code, ParameterTable parameters) => operationResponsePendingManager.AddOperationCodeToPending(code, parameters);

        int OwnerNumber(bool localOwner) => localOwner ? networkGame.LocalPlayer.ActorNr : 0;
    }
}
