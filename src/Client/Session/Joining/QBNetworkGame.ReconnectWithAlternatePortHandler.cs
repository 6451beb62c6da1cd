/*
 * Gives a failed first connection one more attempt on another port. StatusChangedHandling passes
 * each status to IsHandling first and stops if the result is true. While the first attempt is
 * connecting, errors are swallowed until Disconnect arrives, which starts the second attempt. From
 * then on, triedAlternatePort leaves all statuses to the normal handling.
 */
using Pavuro.Network;

namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    /// <summary>Some networks only allow certain ports: if the first can't be reached, one more is tried.</summary>
    sealed class ReconnectWithAlternatePortHandler(QBNetworkGame networkGame)
    {
        const int AlternateSecureWebSocketPort = 19091, AlternateWebSocketPort = 19090;

        bool triedAlternatePort;

        /// <summary>Whether the status needs no further handling.</summary>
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
            // Set before joining again, so a second failure ends the session instead of starting a
            // third attempt.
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
