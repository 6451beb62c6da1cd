using System.Diagnostics;
using Pavuro.Client.Session;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Server;

namespace Pavuro.Bench;

/// <summary>How long a player waits: from the first package to the server until he stands in the sample world, at 60 frames a second.</summary>
public sealed class JoinBenchmark : IBenchmark
{
    const int FrameMilliseconds = 16;

    public IEnumerable<BenchmarkCase> Cases =>
    [
        new("net.join_ms", "ms", () =>
        {
            var folder = Directory.CreateTempSubdirectory("pavuro-bench-");
            var server = GameServer.Start(new ServerOptions { DataFolder = folder.FullName });
            AppDomain.CurrentDomain.ProcessExit += (_, _) =>
            {
                server.Dispose();
                folder.Delete(true);
            };
            Folders.Use(Path.Combine(folder.FullName, "client"));
            Log.Filter = LogType.Error;
            GameScenes.Register();
            return () => Join(server);
        }),
    ];

    static double Join(GameServer server)
    {
        QBGameControllerBase.LaunchArguments = [server.CreateSessionPackage(new() { Player = "Bench" })];
        Scenes.Load(GameLoader.StartScene);
        while (QBGameControllerBase.Game is null)
            Frame();
        long start = Stopwatch.GetTimestamp();
        while (QBGameControllerBase.JoinState != QBJoinState.Playing)
            Frame();
        double milliseconds = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        Loop.Quit();
        Scenes.Clear();
        return milliseconds;
    }

    static void Frame()
    {
        Loop.Frame(FrameMilliseconds / 1000f);
        Thread.Sleep(FrameMilliseconds);
    }
}
