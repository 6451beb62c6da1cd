/*
 * Keeps the players, their teams, statistics, roles and avatars in step with the server.
 * RegisterPlayerEvents binds the codes, and the handlers find a player in QBPlayerContainer by
 * actor number. Another player enters with Join as not ready, becomes ready with SetActorReady and
 * goes with Leave; Join and Leave refuse the local player. When the local player becomes ready,
 * JoinState turns to Playing, which the handlers of movements and object messages wait for. Scores
 * are taken off while the player's old team is still known.
 */
using Pavuro.Client.SpawnRoles;

namespace Pavuro.Client.Session;

/// <summary>Who comes, who goes, and who changes.</summary>
public sealed partial class QBNetworkGame
{
    /// <summary>What is known of the avatars in the avatar editor.</summary>
    public QbAvatarMetaDataWoMap AvatarMetaDataWoMap { get; private set; } = new();

    void RegisterPlayerEvents()
    {
        eventHandling.On(QBEventCodes.Join, OnPlayerJoined);
        eventHandling.On(QBEventCodes.Leave, data => OnPlayerLeft(data.Get<int>(Param.Actor)));
        eventHandling.On(QBEventCodes.SetActorReady, data => OnActorReady(data.Get<int>(Param.Actor)));
        // Only posts a message; the player is added by Join.
        eventHandling.On(QBEventCodes.JoinNotification, data =>
        {
            Log.Info("QBEventCodes.JoinNotification");
            QBGameControllerBase.PostGameMsg(QBGameMsgType.UserJoined, new ParameterTable { { GameMessages.Actor, data.Get<int>(Param.Actor) } });
        });
        eventHandling.On(QBEventCodes.SetTeam, data => OnSetTeamEvent(data.Get<int>(Param.Actor), data.Get<QBTeam>(Param.Team)));
        eventHandling.On(QBEventCodes.LevelChanged, data => OnLevelChanged(data.Get<int>(Param.Actor), data.Get<int>(Param.Level)));
        eventHandling.On(QBEventCodes.PropertiesChanged, data =>
        {
            // The changed properties are logged and go no further.
            foreach (var (key, value) in data.Get<ParameterTable>(251))
                Log.Info($"{key}: {value}");
        });

        eventHandling.On(QBEventCodes.SetActiveSpawnRole, data => QBPlayerContainer[data.Get<int>(Param.Actor)].SpawnRolesManager
            .ActivateSpawnRole(data.Get<int>(Param.Id), TransformHelper.GetPosition(data), TransformHelper.GetRotation(data)));
        // The role data comes as JSON text under Payload, and the player gets the change handler
        // for remote roles with it.
        eventHandling.On(QBEventCodes.ReplicateSpawnRoleData, data => QBPlayerContainer.GetPlayerUnsafe(data.Get<int>(Param.Actor))
            .SetupSpawnRoleManager(new SpawnRoleChangeHandlerRemote(), ReadRecord<SpawnRolesRuntimeData>(data)));
        eventHandling.On(QBEventCodes.SetSpawnRoleBody, data => OnSetSpawnRoleBody(ReadRecord<SpawnRoleBodySwitchData>(data)));

        eventHandling.On(QBEventCodes.UpdateAvatarMetaData, data =>
        {
            var avatar = new QbAvatarMetaData(new BytePacker(data.Get<byte[]>(Param.AvatarMetaData)));
            Log.Info($"{avatar}");
            // Kept under the id of the world object, not under that of the player.
            AvatarMetaDataWoMap.Add(data.Get<int>(Param.Object), avatar);
        });
        // Replaces the whole map: what UpdateAvatarMetaData has added before stays only if the new
        // map contains it.
        eventHandling.On(QBEventCodes.InitializeAvatarEdit, data => AvatarMetaDataWoMap = new(new(data.Get<byte[]>(Param.AvatarMetaDataMap))));
    }

    /// <summary>What the message is there for, as a record.</summary>
    static T ReadRecord<T>(ParameterTable data) => JsonText.Read<T>(data.Get<string>(Param.Payload));

    void OnPlayerJoined(ParameterTable data)
    {
        int actorNr = data.Get<int>(Param.Actor);
        if (actorNr == LocalPlayer.ActorNr)
        {
            Log.Error("Received join event for localPlayerActorNumber");
            return;
        }
        // Everything is read before Add is called, so a profile that can't be parsed throws and
        // leaves no half-filled player behind. The player stays unready until SetActorReady comes.
        QBPlayerContainer.Add(new QBPlayer(actorNr, data.Get<int>(Param.ProfileId), data.Get<string>(Param.Language), data.Get<BuildTarget>(Param.BuildTarget),
            JsonText.Read<UserProfileData>(data.Get<string>(Param.UserProfile)), isReady: false)
        {
            Team = data.Get<QBTeam>(Param.Team),
        });
    }

    void OnPlayerLeft(int actorNr)
    {
        if (actorNr == LocalPlayer.ActorNr)
        {
            Log.Error("Local player leave event");
            return;
        }
        // For an unknown actor there is no message and no score to correct.
        if (QBPlayerContainer.TryGetValue(actorNr, out var player))
        {
            // Message and score need the player's name, profile and team, so all this happens
            // before the player is removed.
            QBGameControllerBase.PostGameMsg(QBGameMsgType.UserLeft, new ParameterTable
            {
                { GameMessages.Actor, actorNr }, { GameMessages.UserName, player.UserProfileData.UserName },
                { GameMessages.IsFriend, Friends.IsFriend(player.ProfileID) },
            });
            // The team's score is corrected before the actor's own statistics go, in the same
            // order as in OnSetTeamEvent.
            GameStatCounterManager.RemoveTeamScoreOnActorLeave(actorNr, player.Team);
            GameStatCounterManager.RemoveStatsFromActor(actorNr);
        }
        QBPlayerContainer.Remove(actorNr);
    }

    /// <summary>Somebody is in the world now; the player at this machine can play from this moment on.</summary>
    void OnActorReady(int actorNr)
    {
        if (actorNr == LocalPlayer.ActorNr)
        {
            // From here on EventHandling.OnEvent no longer updates the join screen, and movements
            // and object messages take effect.
            QBGameControllerBase.JoinState = QBJoinState.Playing;
            HandleActorReadyMetric();
            GameCoinManager.Reset(this);
            OperationRequestSender.StartSessionTime();
        }
        // Applies to the local player as well as to others.
        QBPlayerContainer.SetPlayerReady(actorNr);
    }

    void OnLevelChanged(int actorNr, int level)
    {
        Log.Info("QBNetworkGame.OnLevelChanged");
        QBPlayerContainer.GetPlayerUnsafe(actorNr).Level = level;
    }

    void OnSetTeamEvent(int actorNr, QBTeam team)
    {
        // The score is taken off the old team, so this must come before UpdateTeam overwrites it.
        // A change from team A to B corrects A; a message that repeats A leaves the team's score
        // alone, though the player's statistics are still removed below.
        if (!QBPlayerContainer.TryGetValue(actorNr, out var player))
            Log.Error($"!Players.ContainsKey(actorNr): {actorNr}");
        else if (player.Team != team)
            GameStatCounterManager.RemoveTeamScoreOnActorLeave(actorNr, player.Team);
        QBPlayerContainer.UpdateTeam(actorNr, team);
        GameStatCounterManager.RemoveStatsFromActor(actorNr);
        // A team that is assigned before play has begun resets nothing, and neither does the
        // change of another player.
        if (actorNr == LocalPlayer.ActorNr && IsPlaying)
            ResetPlayer();
    }

    /// <summary>The player begins the round anew.</summary>
    void ResetPlayer()
    {
        WorldObjectClientManager.ResetLocalWorldObject();
        GameCoinManager.Reset(this);
        LocalPlayer.ResetCheckpoint();
        // After a change of team these are gone already; removing them here makes the reset
        // complete without that step.
        GameStatCounterManager.RemoveStatsFromActor(LocalPlayer.ActorNr);
    }

    void OnSetSpawnRoleBody(SpawnRoleBodySwitchData bodies)
    {
        // Both old bodies leave the world before the creator gets the new one, whether or not the
        // creator is found.
        World.OnUnregisterWorldObject(bodies.deletedProtoBodyWoId);
        World.OnUnregisterWorldObject(bodies.deletedBodyWoId);
        if (WorldObjectClientManager.GetWorldObjectClient(bodies.spawnRoleCreatorWoId) is QBAvatarSpawnRoleCreator creator)
            creator.UpdateAvatarBody(bodies);
        else
            Log.Error($"World object {bodies.spawnRoleCreatorWoId} describes no role.");
    }
}
