using System.Text;
using Pavuro.Client.Session;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Bench;

/// <summary>The whole client, with its own server, off screen.</summary>
static class JoinedGame
{
    static GameServer? server;

    /// <summary>The world to join. The island if null.</summary>
    public static Func<World>? World { get; set; }

    /// <summary>Starts the client. It joins during the following frames.</summary>
    public static void Start(QBGameMode mode = QBGameMode.Play)
    {
        if (server is null)
        {
            var folder = Directory.CreateTempSubdirectory("pavuro-bench-");
            var options = new ServerOptions { DataFolder = folder.FullName, SkipsCheatChecks = true };
            options.SampleWorld = World ?? options.SampleWorld;
            server = GameServer.Start(options);
            AppDomain.CurrentDomain.ProcessExit += (_, _) =>
            {
                server.Dispose();
                folder.Delete(true);
            };
            Folders.Use(Path.Combine(folder.FullName, "client"));
            Log.Filter = LogType.Error;
            GameScenes.Register();
        }
        QBGameControllerBase.LaunchArguments =
            Task.FromResult<string[]>([server.CreateSessionPackage(new() { Player = "Bench", Mode = mode })]);
        Scenes.Load(GameLoader.StartScene);
    }

    /// <summary>Returns when the client has joined the sample world.</summary>
    public static void Join(QBGameMode mode = QBGameMode.Play)
    {
        Start(mode);
        do
            Frame();
        while (QBGameControllerBase.JoinState != QBJoinState.Playing);
    }

    /// <summary>Returns the URL of a session in the same world, for a <see cref="Walker"/>.</summary>
    public static string OpenSession(SessionRequest request) =>
        Encoding.UTF8.GetString(Convert.FromBase64String(server!.CreateSessionPackage(request)["pavuroPackage:".Length..]));

    public static void Leave()
    {
        Loop.Quit();
        Scenes.Clear();
    }

    /// <summary>Advances by one frame, at 60 frames per second.</summary>
    public static void Frame()
    {
        const int Milliseconds = 16;
        Loop.Frame(Milliseconds / 1000f);
        Thread.Sleep(Milliseconds);
    }
}
