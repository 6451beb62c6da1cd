using Pavuro.Network;

namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    /// <summary>Some networks let only certain ports through: when the first can't be reached, another is tried, once.</summary>
    sealed class ReconnectWithAlternatePortHandler(QBNetworkGame networkGame)
    {
        const int AlternateSecureWebSocketPort = 19091, AlternateWebSocketPort = 19090;

        bool triedAlternatePort;

        /// <summary>True when nobody else has to care about the status.</summary>
        public bool IsHandling(StatusCode statusCode)
        {
            if (triedAlternatePort || QBGameControllerBase.DisconnectIsOk || networkGame.ConnState != QBConnState.Connecting
                || statusCode == StatusCode.Connect)
                return false;
            if (statusCode != StatusCode.Disconnect)
            {
                Log.Warning($"Ignored status code: {statusCode}");
                return true;
            }
            triedAlternatePort = true;
            var session = QBGameControllerBase.GameSessionData!;
            Log.Error($"Retrying to connect with alternate port: Failed connecting to: {session.serverIP}");
            session.serverIP = WithAlternatePort(session.serverIP);
            return networkGame.Join();
        }

        internal static string WithAlternatePort(string address) => GameSessionData.WithPort(address,
            address.Contains("wss://", StringComparison.Ordinal) ? AlternateSecureWebSocketPort
            : address.Contains("ws://", StringComparison.Ordinal) ? AlternateWebSocketPort
            : AlternateUdpPort);
    }
}
