/*
 * Sends typed messages, whose fields are given by their constructors, instead of pairing an
 * operation code with a parameter table by hand. JoinGame gathers the session, build and player
 * details that the server gets on joining, and Syncronize then asks for the world. Notifications
 * and game messages take loose dictionaries, which are turned into parameter tables before
 * sending. Syncronize and SendClientLog also make the peer send what is queued at once; the other
 * methods leave that to the peer.
 */
using Pavuro.Network;

namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    // Requests for joining, notifications, statistics and logs.
    public sealed partial class OperationRequests
    {
        public void JoinGame(GameSessionData session)
        {
            if (session.gameMode == QBGameMode.CharacterEditor)
                Log.Info("Setting planetId to -1 as GameMode CharacterEditor is not using a planet");
            Send(new JoinGame(session.planetID, session.gameMode, session.language, session.token, session.newToken, session.newPlanetName,
                QBGameControllerBase.BuildTarget, QBGameControllerBase.ReAuthTries, QBGameControllerBase.PavuroSettings.VersionString,
                GetJoinSessionFlags(session)));
        }

        /// <summary>Requests the world. Sent immediately, because the player is waiting.</summary>
        public void Syncronize()
        {
            Send(new Syncronize(KnowsCrystalsTaken: true));
            networkGame.Peer.SendOutgoingCommands();
        }

        /// <summary>Confirms to the server that the client is still building the world.</summary>
        public void SyncronizePing() => Send(new SyncronizePing());

        public void StartSessionTime() => Send(new StartSessionTime());

        /// <summary>Notifies the others that this player has joined. Guests aren't announced.</summary>
        public void JoinNotification()
        {
            var player = networkGame.LocalPlayer;
            if (player.IsTourist)
                return;
            // One table serves both notices. A player with the XPBoost benefit sends PlayerJoined
            // and then SubscriberJoined with the same actor number and region; others send only
            // the first.
            var data = ParameterTable.From(new PlayerNotice(player.ActorNr, player.RegionCode));
            PostNotificationOperation(NotificationType.PlayerJoined, data);
            if (player.SubscriptionRules.HasBenefit(SubscriptionBenefit.XPBoost))
                PostNotificationOperation(NotificationType.SubscriberJoined, data);
        }

        public void PostNotificationOperation(NotificationType type, IDictionary<byte, object?> data) =>
            Send(new PostNotification(type, ParameterTable.Of(data)));

        public void PostGameMsg(QBGameMsgType type, IDictionary<byte, object?> data) =>
            Send(new PostGameMsg(type, ParameterTable.Of(data)));

        /// <summary>
        /// Zero is sent as null, so a value of 5 arrives as 5, but a 0 can't be told from no value
        /// at all.
        /// </summary>
        public void IncrementStatRequest(IncrementStatRequestType type, int value) =>
            Send(new IncrementStatRequest(type, value == 0 ? null : value));

        /// <summary>Sent immediately: after an error there may be no next frame.</summary>
        public void SendClientLog(string text, string stackTrace, LogType logType, DataDictionary extra, DataDictionary tags)
        {
            Send(new ClientLog(text, stackTrace, (byte)logType, extra, tags));
            networkGame.Peer.SendOutgoingCommands();
        }

        /// <summary>Sends one chunk of an upload.</summary>
        public void UploadData(int id, byte[] data) => Send(new UploadBytes(id, data));

        public void CustomDevCommands() => Send(new CustomDevCommands());

        /// <summary>
        /// The flags are independent and joined with OR. An embedded session contributes nothing
        /// for the site, so with only IsFirstTimeSession set the result is that single flag; the
        /// same session on the site gives IsOnSite as well.
        /// </summary>
        static JoinSessionFlags GetJoinSessionFlags(GameSessionData session) =>
            (session.embedded ? 0 : JoinSessionFlags.IsOnSite)
            | (PlayerPrefsManager.IsFirstTimeSession ? JoinSessionFlags.IsFirstTimeSession : 0)
            | (PlayerPrefsManager.IsReturningPlayer ? JoinSessionFlags.IsReturning : 0)
            | (PlayerPrefsManager.IsReturningAsSignedUp ? JoinSessionFlags.IsReturningAsSignedUp : 0);
    }
}
