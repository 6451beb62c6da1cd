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

    GameDataQuery? gameDataQuery;
    LogicObjectManagerClientWrapper? logicObjectManagerClientWrapper;

    /// <summary>The world's logic. Null before the server has told of the world.</summary>
    public LogicObjectManagerClient LogicObjectManager { get; private set; } = null!;

    /// <summary>How far the logic may be computed, in ms of logic time.</summary>
    public int StepTimeStamp => logicObjectManagerClientWrapper?.StepTimeStamp ?? 0;

    internal LogicObjectManagerClientWrapper LogicClock =>
        logicObjectManagerClientWrapper ?? throw new InvalidOperationException("The logic's clock has not been set yet.");

    void RegisterSetupEvents()
    {
        messages.On<PlayModeSetup>(PlayModeSetup);
        messages.On<BuildModeSetup>(PlayModeSetup);
        messages.On<AvatarEditSetup>(AllModesSetup);
        messages.On<GameSnapshotData>(HandleGameSnapshotData);
    }

    void AllModesSetup(ModeSetup setup)
    {
        Log.Info($"Spawn roles: {setup.Roles}");
        LocalPlayer.SetupPlayerWorldObjects(setup.Body, setup.Roles);
        World.InitializedGameQueryData += OnWorldBuilt;
        SetupLogic(setup.LogicTime);
        LocalPlayer.SpawnRolesMetaData = setup.RoleDefaults;
    }

    void SetupLogic(int stepTimestamp)
    {
        if (stepTimestamp % logicStepMilliseconds != 0)
            Log.Error("stepTimestamp is not correctly incremented");
        LogicObjectManager = new(stepTimestamp);
        logicObjectManagerClientWrapper = new(LogicObjectManager, stepTimestamp);
    }

    void PlayModeSetup(ModeSetup setup)
    {
        AllModesSetup(setup);
        CreatePlayersFromUserList(setup.Players);
        if (setup.Statistics is { } statistics)
            GameStatCounterManager.SetStats(statistics);
        if (setup is not { RoundState: { } state, RoundStart: { } start, RoundDuration: { } duration })
            throw new ParameterException("A world without a round");
        NetworkGameStateListener.ChangeState(state, start, duration, fromSnapshot: true);
    }

    /// <summary>All those who were there before, or, when one of them can't be read, nobody.</summary>
    void CreatePlayersFromUserList(OrderedDictionary<int, PlayerRecord>? users)
    {
        if (users is null)
            Log.Error("UserList is null");
        else
            QBPlayerContainer.Add([.. users.Where(user => user.Key != LocalPlayer.ActorNr).Select(user => CreatePlayer(user.Key, user.Value))]);
    }

    static QBPlayer CreatePlayer(int actorNr, PlayerRecord user)
    {
        var player = new QBPlayer(actorNr, user.ProfileId, user.Region, user.BuildTarget, user.UserProfile, user.IsReady)
        {
            Level = user.Level,
            Team = user.Team,
            PlayerPlanetDataRemote = user.PlanetData,
        };
        player.SetupSpawnRoleManager(new SpawnRoleChangeHandlerRemote(), user.Roles);
        return player;
    }

    void HandleGameSnapshotData(GameSnapshotData piece)
    {
        var batch = new GameDataQuery(new(piece.Data), LocalPlayer.ActorNr, piece.Type);
        if (gameDataQuery is null)
            gameDataQuery = batch;
        else
            gameDataQuery.AddGameDataQuery(batch);
        if (piece.MoreFollow)
            return;
        // Whatever is told from here on concerns objects that don't exist yet.
        messages.CacheEvents = true;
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
                messages.UncacheEventsFromJoin();
        }));
    }
}
