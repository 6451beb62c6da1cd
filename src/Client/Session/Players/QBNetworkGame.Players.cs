/*
 * Turns the server's messages about players into changes of QBPlayerContainer and news for the
 * rest of the client. A player who joins is added as pending, and OnActorReady later moves them
 * into the world, so the join must be handled first. Join and leave events for the local player
 * are only logged as errors.
 */
namespace Pavuro.Client.Session;

/// <summary>Handles players who join, leave or change.</summary>
public sealed partial class QBNetworkGame
{
    void RegisterPlayerEvents()
    {
        messages.On<PlayerJoined>(OnPlayerJoined);
        messages.On<PlayerLeft>(left => OnPlayerLeft(left.Actor));
        messages.On<ActorReady>(ready => OnActorReady(ready.Actor));
        messages.On<JoinNotified>(joined =>
        {
            Log.Info("QBEventCodes.JoinNotification");
            QBGameControllerBase.PostGameMsg(QBGameMsgType.UserJoined, new ParameterTable { { GameMessages.Actor, joined.Actor } });
        });
        messages.On<LevelChanged>(change =>
        {
            Log.Info("QBNetworkGame.OnLevelChanged");
            // Finds pending players too, and throws if the player is gone. The setter raises
            // OnLevelChanged before it sets IsLevelKnown, so listeners can tell a first level from
            // a level-up.
            QBPlayerContainer.GetPlayerUnsafe(change.Actor).Level = change.Level;
        });
        // Kills are frequent and shown immediately, so their tables are reused. Other messages may be queued, and keep theirs.
        messages.On<GameMsgPosted>(news =>
        {
            QBGameControllerBase.PostGameMsg(news.Type, news.Message);
            if (news.Type == QBGameMsgType.AvatarKilled)
                news.Message.ReturnToPool();
        });
        messages.On<NotificationPosted>(notice =>
        {
            QBGameControllerBase.PostNotification(notice.Type, notice.Data);
            if (notice.Type == NotificationType.Kill)
                notice.Data.ReturnToPool();
        });
    }

    void OnPlayerJoined(PlayerJoined joined)
    {
        // A second entry for the local player would throw as a duplicate key or leave the number
        // in both lists, which Remove refuses.
        if (joined.Actor == LocalPlayer.ActorNr)
        {
            Log.Error("Received join event for localPlayerActorNumber");
            return;
        }
        QBPlayerContainer.Add(new QBPlayer(joined.Actor, joined.ProfileId, joined.Region, joined.BuildTarget,
            joined.UserProfile, isReady: false)
        {
            Team = joined.Team,
        });
    }

    void OnPlayerLeft(int actorNr)
    {
        if (actorNr == LocalPlayer.ActorNr)
        {
            Log.Error("Local player leave event");
            return;
        }
        // Finds only players in the world, so areas hear nothing of a pending player who leaves.
        // They are told before the removal, while the container still has the player.
        if (QBPlayerContainer.TryGetValue(actorNr, out var player))
            foreach (var area in QBGameControllerBase.PresentAreas)
                area.OnPlayerLeft(player);
        QBPlayerContainer.Remove(actorNr);
    }

    /// <summary>A player has entered the world. If it is the local player, they can play from now on.</summary>
    void OnActorReady(int actorNr)
    {
        if (actorNr == LocalPlayer.ActorNr)
        {
            // Listeners run while the local player is still pending; OnLocalPlayerReady follows in
            // SetPlayerReady.
            QBGameControllerBase.JoinState = QBJoinState.Playing;
            HandleActorReadyMetric();
            OperationRequestSender.StartSessionTime();
        }
        QBPlayerContainer.SetPlayerReady(actorNr);
    }
}
