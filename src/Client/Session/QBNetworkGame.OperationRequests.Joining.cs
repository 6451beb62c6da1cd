/*
 * Sends the requests that take the client into a session, and tells which operations are still
 * pending. JoinGame describes the session to the server, Syncronize and StartSessionTime send a
 * bare code, and all three use Send with its reliable delivery. QBNetworkGame reports each answer
 * through TryRemovePendingOperation.
 */
namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    public sealed partial class OperationRequests
    {
        readonly OperationResponsePendingManager operationResponsePendingManager = new(peer);

        /// <summary>
        /// QBNetworkGame removes a code only after the handlers of its answer have run, so a
        /// pending code still counts as pending inside them.
        /// </summary>
        public bool IsOperationPending(QBOperationCodes code) => operationResponsePendingManager.IsOperationPending(code);

        /// <summary>The server has answered.</summary>
        public void TryRemovePendingOperation(QBOperationCodes code) => operationResponsePendingManager.TryRemovePendingOperation(code);

        public void JoinGame(GameSessionData session)
        {
            if (session.gameMode == QBGameMode.CharacterEditor)
                Log.Info("Setting planetId to -1 as GameMode CharacterEditor is not using a planet");
            Send(QBOperationCodes.Join, new()
            {
                { 86, session.planetID },
                { 116, (int)session.gameMode },
                { 154, session.language },
                { 167, session.token },
                { 171, session.newToken },
                { 172, session.newPlanetName },
                { 188, (byte)QBGameControllerBase.BuildTarget },
                { 209, QBGameControllerBase.ReAuthTries },
                { 217, QBGameControllerBase.PavuroSettings.VersionString },
                { 207, (int)GetJoinSessionFlags(session) },
            });
        }

        /// <summary>Asks for the world.</summary>
        public void Syncronize() => Send(QBOperationCodes.Syncronize);

        public void StartSessionTime() => Send(QBOperationCodes.StartSessionTime);

        /// <summary>
        /// Each condition adds its flag or 0, so flags combine: an embedded session of a returning
        /// player gives just IsReturning if the other two preferences are false.
        /// </summary>
        static JoinSessionFlags GetJoinSessionFlags(GameSessionData session) =>
            (session.embedded ? 0 : JoinSessionFlags.IsOnSite)
            | (PlayerPrefsManager.IsFirstTimeSession ? JoinSessionFlags.IsFirstTimeSession : 0)
            | (PlayerPrefsManager.IsReturningPlayer ? JoinSessionFlags.IsReturning : 0)
            | (PlayerPrefsManager.IsReturningAsSignedUp ? JoinSessionFlags.IsReturningAsSignedUp : 0);
    }
}
