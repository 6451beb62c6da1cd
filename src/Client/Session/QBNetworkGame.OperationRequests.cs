using Pavuro.Network;

namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    /// <summary>
    /// The one place where operations for the game server are put together. So far those that the foundations send; the others
    /// are being built here.
    /// </summary>
    public sealed partial class OperationRequests(NetworkPeer peer)
    {
        public void SetMouseSensitivity(float value) => Send(QBOperationCodes.SetMouseSensitivity, new() { { 216, value } });

        /// <summary>One part of an upload.</summary>
        public void UploadData(int id, byte[] data) => Send(QBOperationCodes.UploadBytes, new() { { 191, id }, { 245, data } });

        public void IncrementStatRequest(IncrementStatRequestType type, int value)
        {
            var parameters = new ParameterTable { { 191, (short)type } };
            if (value != 0)
                parameters.Add(160, value);
            Send(QBOperationCodes.IncrementStatRequest, parameters);
        }

        /// <summary>Leaves at once: after an error there may be no next frame.</summary>
        public void SendClientLog(string text, string stackTrace, LogType logType, DataDictionary extra, DataDictionary tags)
        {
            Send(QBOperationCodes.ClientLog, new() { { 146, text }, { 147, stackTrace }, { 148, (byte)logType }, { 153, extra }, { 187, tags } });
            peer.SendOutgoingCommands();
        }

        bool Send(QBOperationCodes code, ParameterTable? parameters = null, Delivery delivery = Delivery.Reliable) =>
            peer.SendOperation((byte)code, parameters, delivery);
    }
}
