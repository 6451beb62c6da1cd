using System.Diagnostics;
using System.Numerics;
using Pavuro.Client.Items;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.World;
using Pavuro.Client.World;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;
using Pavuro.Server;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Session;

/// <summary>Runs the whole client off screen, with its own game server in the same process.</summary>
sealed class RunningGame : IDisposable
{
    /// <summary>Tests can use ids from here on for their own objects.</summary>
    public const int FreeIds = 1_000_000;

    readonly List<string> errors = [];

    public RunningGame(Action<ServerOptions>? change = null)
    {
        Options = new ServerOptions
        {
            DataFolder = Directory.CreateTempSubdirectory("pavuro-").FullName,
            SampleWorld = SmallIsland.Create, SkipsCheatChecks = true, PlayersWithHints = [],
        };
        change?.Invoke(Options);
        Faults = new(Options);
        Server = GameServer.Start(Options);
        Folders.Use(Path.Combine(Options.DataFolder, "client"));
        Log.Received += Collect;
        GameScenes.Register();
        QBNetworkGame.ServiceCallInterval = 0;
        // Earlier tests may have drawn in a smaller window.
        (Screen.Width, Screen.Height) = (1280, 720);
        // After touch input, the pointer is over nothing, and the element under it would be kept.
        Input.FeedPointer(default);
    }

    public ServerOptions Options { get; }

    public GameServer Server { get; private set; }

    public ServerFaults Faults { get; }

    /// <summary>In hundredths of a second. Everything runs about five times as fast as in reality.</summary>
    public int FrameTime { get; set; } = 1;

    /// <summary>Queries the server's version of the client's current world.</summary>
    public T AskServer<T>(Func<Server.World, T> question) => AskRoom(room => question(room.World));

    /// <summary>Queries the room that the client has joined.</summary>
    internal T AskRoom<T>(Func<Server.Room, T> question)
    {
        var data = QBGameControllerBase.GameSessionData!;
        var session = new Server.Session(Server.Profiles.Guest(), data.planetID, data.gameMode, "");
        // After the world has been published again, the client is still in the former room.
        var (name, actor) = (QBGameControllerBase.LocalPlayerOrNull?.Name, QBGameControllerBase.LocalPlayerOrNull?.ActorNr);
        T[][] answers = Server.Rooms.AskOpen(session, room =>
            room.Players.Any(player => player.Actor == actor && player.Profile.Name == name) ? (T[])[question(room)] : [])
            .GetAwaiter().GetResult();
        return Array.Find(answers, answer => answer.Length > 0) is [var found]
            ? found
            : PostToRoom(question).GetAwaiter().GetResult();
    }

    /// <summary>Keeps the client's room from handling and sending messages until the result is disposed.</summary>
    public IDisposable PauseRoom()
    {
        var pause = new Pause();
        PostToRoom(_ => pause.Ended.Wait(TimeSpan.FromMinutes(1)));
        return pause;
    }

    /// <summary>Errors in the client's log since the last call. Tests that cause some on purpose have to take them.</summary>
    public string[] TakeErrors()
    {
        string[] taken = [.. errors];
        errors.Clear();
        return taken;
    }

    /// <summary>Starts the client like the command line does.</summary>
    public void Start(string? player = "One", QBGameMode mode = QBGameMode.Play, string? world = null) =>
        StartWith(Server.CreateSessionPackage(new() { Player = player, Mode = mode, World = world }));

    public void StartWith(params string[] arguments) => StartWith(Task.FromResult(arguments));

    public void StartWith(Task<string[]> arguments)
    {
        QBGameControllerBase.LaunchArguments = arguments;
        Scenes.Load(GameLoader.StartScene);
        // Ends any earlier session.
        Frame();
    }

    public void Join(string? player = "One", QBGameMode mode = QBGameMode.Play, string? world = null)
    {
        Start(player, mode, world);
        UntilPlaying();
    }

    public void UntilPlaying() => Until(() => QBGameControllerBase.JoinState == QBJoinState.Playing);

    public void Until(Func<bool> condition, double seconds = 60)
    {
        for (long start = Stopwatch.GetTimestamp(); !condition(); Frame())
            Assert.True(Stopwatch.GetElapsedTime(start).TotalSeconds < seconds,
                $"Timed out. Join state {QBGameControllerBase.JoinState}, connection {QBGameControllerBase.GameOrNull?.ConnState}. "
                + string.Join('\n', errors));
    }

    /// <summary>Waits until the server has handled all requests.</summary>
    public void Settle()
    {
        var requests = QBGameControllerBase.OperationRequests;
        requests.SendOnce(new SetFirstTimeEvent(FirstTimeEvent.NoEvent));
        Until(() => !requests.IsOperationPending(QBOperationCodes.SetFirstTimeEvent));
    }

    public void Frames(int count)
    {
        while (count-- > 0)
            Frame();
    }

    /// <summary>Creates a world object from its record, as if the server had sent it. Its default parent is the root group.</summary>
    public T Add<T>(int id, WorldObjectType type = WorldObjectType.Group, int? group = null, Vector3 position = default,
        DataDictionary? data = null)
        where T : QBWorldObjectClient
    {
        Add(Records.Of(id, group ?? QBGameControllerBase.WOCM.RootGroup.Id, type, position, data));
        return QBGameControllerBase.WOCM.GetWorldObjectClient<T>(id)!;
    }

    /// <inheritdoc cref="Add{T}"/>
    public void Add(Dictionary<byte, object?> record) =>
        QBGameControllerBase.WOCM.AddWorldObject(record, QBGameControllerBase.Game.World.WorldInventory);

    /// <summary>Gives the local player's avatar or vehicle an item that the player hasn't picked up.</summary>
    public void Equip(QBWorldObjectClient holder, AvatarItemType item)
    {
        AskServer(world => SimulatedClient.Arm(world, holder.Id, item));
        Assert.True(holder.SceneObject.Get<QBEquipable>()!.Equip(item));
    }

    /// <summary>Ends the client and restores the previous state of the process.</summary>
    public void Leave()
    {
        Loop.Quit();
        Scenes.Clear();
    }

    public void RestartServer()
    {
        Server.Dispose();
        Server = GameServer.Start(Options);
    }

    /// <summary>Restarts the server with another world and no other data.</summary>
    public void RestartWith(Func<Server.World> world)
    {
        Server.Dispose();
        Options.DataFolder = Path.Combine(Options.DataFolder, "next");
        Options.SampleWorld = world;
        Server = GameServer.Start(Options);
    }

    public void Dispose()
    {
        Scenes.Clear();
        Input.Reset();
        QBNetworkGame.ServiceCallInterval = 0.07;
        QBGameControllerBase.DisconnectMessage = null;
        Log.Received -= Collect;
        Server.Dispose();
        Directory.Delete(Options.DataFolder, true);
        Faults.AssertNone();
        Assert.True(errors.Count == 0, string.Join('\n', errors));
    }

    Task<T> PostToRoom<T>(Func<Server.Room, T> question)
    {
        var data = QBGameControllerBase.GameSessionData!;
        // Each player has their own avatar editor.
        var player = data.gameMode == QBGameMode.CharacterEditor
            ? Server.Profiles.Find(QBGameControllerBase.LocalPlayer.Name)!
            : Server.Profiles.Guest();
        return Server.Rooms.Ask(new(player, data.planetID, data.gameMode, ""), question);
    }

    void Frame()
    {
        Loop.Frame(0.01f * FrameTime);
        Thread.Sleep(2 * FrameTime);
    }

    void Collect(LogType type, string message, string stack)
    {
        if (type is not (LogType.Log or LogType.Warning))
            lock (errors)
                errors.Add($"{message}\n{stack}");
    }

    sealed class Pause : IDisposable
    {
        public ManualResetEventSlim Ended { get; } = new();

        public void Dispose() => Ended.Set();
    }
}
