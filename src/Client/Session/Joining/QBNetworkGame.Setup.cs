using Pavuro.Client.Logic;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.World;

namespace Pavuro.Client.Session;

/// <summary>From the server's first word about the world to the moment in which the player stands in it.</summary>
public sealed partial class QBNetworkGame
{
    /// <summary>The server lets the logic run on by this much at a time.</summary>
    const int logicStepMilliseconds = 1000;

    const int framesBeforeBuilding = 3;

    GameDataQueryManager.GameDataQuery? gameDataQuery;
    LogicObjectManagerClientWrapper? logicObjectManagerClientWrapper;

    /// <summary>The world's logic. Null before the server has told of the world.</summary>
    public LogicObjectManagerClient LogicObjectManager { get; private set; } = null!;

    /// <summary>How far the logic may be computed, in ms of logic time.</summary>
    public int StepTimeStamp => logicObjectManagerClientWrapper?.StepTimeStamp ?? 0;

    void RegisterSetupEvents()
    {
        eventHandling.On(QBEventCodes.SetupUserPlayMode, data =>
        {
            AllModesSetup(data);
            PlayModeSetup(data);
        });
        eventHandling.On(QBEventCodes.SetupUserBuildMode, data =>
        {
            AllModesSetup(data);
            PlayModeSetup(data);
        });
        eventHandling.On(QBEventCodes.SetupUserAvatarEdit, AllModesSetup);
        eventHandling.On(QBEventCodes.GameSnapshotData, data =>
            HandleGameSnapshotData(new(data.Get<byte[]>(Param.Payload)), data.Get<QueryType>(Param.QueryType), data.Get<bool>(Param.MoreBatches)));
    }

    void AllModesSetup(ParameterTable data)
    {
        var roles = JsonText.Read<SpawnRolesRuntimeData>(data.Get<string>(Param.Payload));
        Log.Info($"Spawn roles: {roles}");
        LocalPlayer.SetupPlayerWorldObjects(data.Get<int>(Param.Id), roles);
        World.InitializedGameQueryData += OnWorldBuilt;
        SetupLogic(data.Get<int>(Param.Time));
        LocalPlayer.SpawnRolesMetaData = JsonText.Read<SpawnRolesMetaData>(data.Get<string>(Param.MetaData));
    }

    void SetupLogic(int stepTimestamp)
    {
        if (stepTimestamp % logicStepMilliseconds != 0)
            Log.Error("stepTimestamp is not correctly incremented");
        LogicObjectManager = new(stepTimestamp);
        logicObjectManagerClientWrapper = new(LogicObjectManager, stepTimestamp);
    }

    void PlayModeSetup(ParameterTable data)
    {
        CreatePlayersFromUserList(data.GetOr<OrderedDictionary<int, object>?>(Param.Users, null));
        if (data.TryGet<byte[]>(Param.Statistics, out var statistics))
            GameStatCounterManager.SetStats(statistics);
        ChangeGameState(data, fromSnapshot: true);
    }

    /// <summary>All those who were there before, or, when one of them can't be read, nobody.</summary>
    void CreatePlayersFromUserList(OrderedDictionary<int, object>? users)
    {
        if (users is null)
        {
            Log.Error("UserList is null");
            return;
        }
        var players = new List<QBPlayer>();
        foreach (var (actorNr, record) in users)
            if (actorNr != LocalPlayer.ActorNr)
                players.Add(CreatePlayer(actorNr, (ParameterTable)record));
        QBPlayerContainer.Add(players);
    }

    static QBPlayer CreatePlayer(int actorNr, ParameterTable user)
    {
        var player = new QBPlayer(actorNr, user.Get<int>(Param.ProfileId), user.Get<string>(Param.Language), user.Get<BuildTarget>(Param.BuildTarget),
            JsonText.Read<UserProfileData>(user.Get<string>(Param.UserProfile)), user.Get<bool>(Param.IsReady))
        {
            Level = user.Get<int>(Param.Level),
            Team = user.Get<QBTeam>(Param.Team),
            PlayerPlanetDataRemote = JsonText.Read<PlayerPlanetDataRemote>(user.Get<string>(Param.PlanetData)),
        };
        player.SetupSpawnRoleManager(new SpawnRoleChangeHandlerRemote(), JsonText.Read<SpawnRolesRuntimeData>(user.Get<string>(Param.Payload)));
        return player;
    }

    void HandleGameSnapshotData(BytePacker data, QueryType type, bool moreFollow)
    {
        var batch = new GameDataQueryManager.GameDataQuery(data, LocalPlayer.ActorNr, type);
        if (gameDataQuery is null)
            gameDataQuery = batch;
        else
            gameDataQuery.AddGameDataQuery(batch);
        if (moreFollow)
            return;
        // Whatever is told from here on concerns objects that don't exist yet.
        eventHandling.CacheEvents = true;
        StatsWrapper.Count("GameSnapshotDataReceived", 1);
        RoutineHost.Start(WaitForFrames.Frames(framesBeforeBuilding, CreateGame));
    }

    /// <summary>What is still to come of the world has no place any more.</summary>
    void StopBuilding()
    {
        PavuroDataHandler.Reset();
        gameDataQuery = null;
    }

    void CreateGame()
    {
        // Another session may have taken this one's place meanwhile.
        if (isDisposed || gameDataQuery is not { } query)
            return;
        gameDataQuery = null;
        World.InitializedGameQueryData += OnGameCreated;
        try
        {
            World.CreateGameWorldFromQueryData(query.GetBytePacker(), query.InstigatorActorNumber);
        }
        catch (Exception exception)
        {
            // Without a world there is nothing to wait for.
            Log.Exception(exception, "The world can't be built");
            QBGameControllerBase.ApplicationQuit(new QuitConnectionError());
        }
    }

    void OnWorldBuilt(object? sender, InitializedGameQueryDataEventArgs built)
    {
        World.InitializedGameQueryData -= OnWorldBuilt;
        if (built.RootWO is QBGroup root)
            WorldObjectClientManager.RootGroup = root;
        else
            Log.Error("RootGroup is not found!");
        QBGameControllerBase.PostGameInit();
    }

    void OnGameCreated(object? sender, InitializedGameQueryDataEventArgs built)
    {
        World.InitializedGameQueryData -= OnGameCreated;
        RoutineHost.Start(WaitForFrames.Frames(1, () =>
        {
            if (!isDisposed)
                eventHandling.UncacheEventsFromJoin();
        }));
    }
}
