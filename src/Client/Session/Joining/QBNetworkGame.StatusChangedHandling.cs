/*
 * Turns each status of the connection into the next step of the session. OnStatusChanged first
 * lets the alternate port handler take the status, then records unexpected ones, then acts:
 * Connect sends the join request, an expected Disconnect marks the session as left by the user,
 * and a loss leads to a delayed quit. ConnState carries the result between calls, so that one loss
 * reported by several statuses ends the session once.
 */
using Pavuro.Network;

namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    /// <summary>Reacts to changes of the connection: joins, retries, or ends the session.</summary>
    sealed class StatusChangedHandling(QBNetworkGame networkGame)
    {
        const int FramesBeforeQuit = 5;

        readonly ReconnectWithAlternatePortHandler reconnectWithAlternatePortHandler = new(networkGame);
        /// <summary>
        /// Limits the statistics to the first unexpected status. If ExceptionOnConnect is followed
        /// by Disconnect, only ExceptionOnConnect is counted.
        /// </summary>
        bool registeredFatalStatusCodeInStats;

        public void OnStatusChanged(StatusCode statusCode)
        {
            Log.Info($"PeerStatusCallback():{statusCode}");
            // Has to come first: otherwise a failed first attempt would be recorded as fatal and
            // end the session before the other port is tried.
            if (reconnectWithAlternatePortHandler.IsHandling(statusCode))
                return;
            // HandleQuitDisconnect sets DisconnectIsOk before it disconnects the peer, so the
            // client's own quit is expected here.
            bool isExpected = statusCode == StatusCode.Connect
                || (statusCode == StatusCode.Disconnect && QBGameControllerBase.DisconnectIsOk);
            if (!isExpected)
                RegisterFatalStatusCode(statusCode);
            switch (statusCode)
            {
                case StatusCode.Connect:
                    DebugLogHandler.DidConnectToGameServer = true;
                    networkGame.Peer.DebugOut = networkGame.networkLoggingConfig.DefaultDebugLevel;
                    // From this state on, the alternate port handler no longer steps in, since it
                    // only acts while connecting.
                    networkGame.ConnState = QBConnState.Joining;
                    networkGame.OperationRequestSender.JoinGame(QBGameControllerBase.GameSessionData!);
                    break;
                case StatusCode.Disconnect when isExpected:
                    // A connection that was already lost keeps its state, so QuitConnectionError
                    // doesn't mistake the loss for a choice of the player.
                    if (networkGame.ConnState != QBConnState.Disconnected)
                    {
                        networkGame.ConnState = QBConnState.DisconnectedByUser;
                        Log.Warning("Expecting that this disconnect is done by quiting");
                    }
                    break;
                case StatusCode.EncryptionEstablished or StatusCode.EncryptionFailedToEstablish:
                    Log.Warning($"Unhandled PeerStatusCallback, returnCode: {statusCode}");
                    break;
                // Also receives a Disconnect that wasn't expected, because the case above only
                // matches expected ones.
                default:
                    OnConnectionLost(statusCode);
                    break;
            }
        }

        void RegisterFatalStatusCode(StatusCode statusCode)
        {
            if (registeredFatalStatusCodeInStats)
                return;
            registeredFatalStatusCodeInStats = true;
            StatsWrapper.Count($"StatusCode.{statusCode}", 1);
            Log.Error($"Client disconnected {statusCode}");
        }

        // The cause is reported first, then the disconnection, which no longer has an effect.
        void OnConnectionLost(StatusCode statusCode)
        {
            Log.Info($"Disconnected because: {statusCode}");
            if (networkGame.ConnState is QBConnState.DisconnectedByUser or QBConnState.Disconnected)
                return;
            // Set at once, although the quit comes later, so that the Disconnect that follows the
            // cause returns above and can't replace the reason.
            networkGame.ConnState = QBConnState.Disconnected;
            string? reason = statusCode switch
            {
                StatusCode.DisconnectByServerDiskFull => DiskFullReason,
                StatusCode.DisconnectByServerJoinedElsewhere =>
                    TM.N_("You have opened the game again in another window, or somebody else uses your start command."),
                StatusCode.DisconnectByServerStopped => TM.N_("The host has ended the game."),
                // The web port has just responded, so the game is running.
                StatusCode.ExceptionOnConnect => TM.N_("The game's UDP port doesn't answer. Its host may have to open it."),
                _ => null,
            };
            // QuitConnectionError is created after the wait, so it reads the connection and join
            // state of that moment. If the reason is null, it chooses a general text.
            RoutineHost.Start(WaitForFrames.Frames(FramesBeforeQuit,
                () => QBGameControllerBase.ApplicationQuit(new QuitConnectionError(reason))));
        }
    }
}
