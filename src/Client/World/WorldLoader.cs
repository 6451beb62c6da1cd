/*
 * Collects the pieces of the server's snapshot and builds the world from them. Start must run
 * first, so that OnWorldBuilt hears of the finished world. The last piece makes the dispatcher
 * hold back events, and CreateGame runs a few frames later. The built world then sets the root
 * group and finishes the game's set-up, and one frame later the held events are released.
 */
using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>Loads the world, from the first piece that the server sends until the player can enter it.</summary>
sealed class WorldLoader(QBNetworkGame game, MessageDispatcher messages)
{
    const int FramesBeforeBuilding = 3;

    /// <summary>
    /// Null before the first piece and again once CreateGame has taken the query.
    /// </summary>
    GameDataQuery? pieces;

    /// <summary>Another session may have replaced this one.</summary>
    bool IsOver => QBGameControllerBase.GameOrNull != game;

    public void Start() => game.World.InitializedGameQueryData += OnWorldBuilt;

    public void Add(GameSnapshotData piece)
    {
        var next = new GameDataQuery(new(piece.Data), game.LocalPlayer.ActorNr, piece.Type);
        if (pieces is null)
            pieces = next;
        else
            pieces.AddGameDataQuery(next);
        // Until the last piece has come, Add only collects; nothing is scheduled.
        if (piece.MoreFollow)
            return;
        // Events from now on refer to objects that don't exist yet.
        messages.CacheEvents = true;
        StatsWrapper.Count("GameSnapshotDataReceived", 1);
        RoutineHost.Start(WaitForFrames.Frames(FramesBeforeBuilding, CreateGame));
    }

    void CreateGame()
    {
        // The session may have ended during the wait, and then its world must not be built.
        if (IsOver || pieces is not { } query)
            return;
        pieces = null;
        // Subscribed after OnWorldBuilt, so it is told second: the root group is set before the
        // release of the events is scheduled.
        game.World.InitializedGameQueryData += OnGameCreated;
        // Listeners run inside this call, so an exception from OnWorldBuilt also lands in the
        // catch and quits the game.
        try
        {
            game.World.CreateGameWorldFromQueryData(query.GetBytePacker(), query.InstigatorActorNumber);
        }
        catch (Exception exception)
        {
            // The game can't continue without a world.
            Log.Exception(exception, "The world can't be built");
            QBGameControllerBase.ApplicationQuit(new QuitConnectionError());
        }
    }

    void OnWorldBuilt(object? sender, InitializedGameQueryDataEventArgs built)
    {
        // Each of the two handlers removes itself and so runs for one world only.
        game.World.InitializedGameQueryData -= OnWorldBuilt;
        if (built.RootWO is QBGroup root)
            game.WorldObjectClientManager.RootGroup = root;
        else
            Log.Error("RootGroup is not found!");
        QBGameControllerBase.PostGameInit();
    }

    void OnGameCreated(object? sender, InitializedGameQueryDataEventArgs built)
    {
        game.World.InitializedGameQueryData -= OnGameCreated;
        // The session is checked again after the frame, since it can end in between.
        RoutineHost.Start(WaitForFrames.Frames(1, () =>
        {
            if (!IsOver)
                messages.UncacheEventsFromJoin();
        }));
    }
}
