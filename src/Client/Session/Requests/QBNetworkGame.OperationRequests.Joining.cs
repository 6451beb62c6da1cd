namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    // The way into the world.
    public sealed partial class OperationRequests
    {
        public void JoinGame(GameSessionData session)
        {
            if (session.gameMode == QBGameMode.CharacterEditor)
                Log.Info("Setting planetId to -1 as GameMode CharacterEditor is not using a planet");
            Send(QBOperationCodes.Join, new()
            {
                { Param.World, session.planetID },
                { Param.GameMode, session.gameMode },
                { Param.Language, session.language },
                { Param.Token, session.token },
                { Param.NewToken, session.newToken },
                { Param.NewWorldName, session.newPlanetName },
                { Param.BuildTarget, QBGameControllerBase.BuildTarget },
                { Param.RenewalsLeft, QBGameControllerBase.ReAuthTries },
                { Param.ClientVersion, QBGameControllerBase.PavuroSettings.VersionString },
                { Param.MetaData, GetJoinSessionFlags(session) },
            });
        }

        /// <summary>Asks for the world.</summary>
        public void Syncronize() => Send(QBOperationCodes.Syncronize);

        /// <summary>Answers the server's question whether the client still builds the world.</summary>
        public void SyncronizePing() => Send(QBOperationCodes.SyncronizePing);

        public void StartSessionTime() => Send(QBOperationCodes.StartSessionTime);

        /// <summary>Tells the others that this player has come. Guests come unannounced.</summary>
        public void JoinNotification()
        {
            var player = networkGame.LocalPlayer;
            if (player.IsTourist)
                return;
            ParameterTable data = new() { { 9, player.ActorNr }, { 12, player.RegionCode } };
            PostNotificationOperation(NotificationType.PlayerJoined, data);
            if (player.SubscriptionRules.HasBenefit(SubscriptionBenefit.XPBoost))
                PostNotificationOperation(NotificationType.SubscriberJoined, data);
        }

        static JoinSessionFlags GetJoinSessionFlags(GameSessionData session) =>
            (session.embedded ? 0 : JoinSessionFlags.IsOnSite)
            | (PlayerPrefsManager.IsFirstTimeSession ? JoinSessionFlags.IsFirstTimeSession : 0)
            | (PlayerPrefsManager.IsReturningPlayer ? JoinSessionFlags.IsReturning : 0)
            | (PlayerPrefsManager.IsReturningAsSignedUp ? JoinSessionFlags.IsReturningAsSignedUp : 0);
    }
}
