using System.Diagnostics;
using System.Numerics;
using Pavuro.Client.Avatar;
using Pavuro.Client.Cameras;
using Pavuro.Client.Flow;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Content;
using Pavuro.Engine;

namespace Pavuro.Bench;

/// <summary>What the whole game costs in the sample world. The driver's drawing counts only for the program as it is started.</summary>
public sealed class GameBenchmark : IBenchmark
{
    const int Frames = 60;

    public IEnumerable<BenchmarkCase> Cases =>
    [
        BenchmarkCase.Milliseconds("game.start_to_walking_ms", () => () =>
        {
            using var game = new StartedGame();
            game.ReadPosition();
        }) with { IsCold = true },
        new("game.memory_mb", "MB", () => () =>
        {
            using var game = new StartedGame();
            if (game.ReadPosition() == game.ReadPosition())
                throw new InvalidDataException("Nobody walked.");
            return game.Megabytes;
        }) { IsCold = true },
        new("game.kept_by_join_mb", "MB", () =>
        {
            Play();
            return () =>
            {
                const int Joins = 6;
                JoinedGame.Join();
                long before = GC.GetTotalMemory(true);
                for (int i = 0; i < Joins; i++)
                    Play();
                return Math.Max(0, GC.GetTotalMemory(true) - before) / 1024.0 / 1024.0 / Joins;
            };
        }) { IsCold = true },
        new("game.frame_cpu_ms", "ms", () =>
        {
            var driver = Play();
            var view = SceneObject.Create("View").Add(new Viewpoint());
            var (position, pitch, yaw) = SampleWorld.BestView;
            view.Transform.SetPose(position, Rotations.FromAngles(pitch, yaw, 0));
            var cameras = new QBCameraController();
            cameras.Initialize([view]);
            cameras.SetCamera(view);
            MainCameraManager.Instance.SetCameraController(cameras);
            return () =>
            {
                double[] times = [.. Enumerable.Range(0, Frames).Select(_ => Frame(driver).Milliseconds).Order()];
                return times[Frames / 2];
            };
        }),
        // Between a movement of the mouse and the picture that has turned by all of it.
        new("input.look_frames", "frames", () =>
        {
            var driver = Play();
            // The view comes from the lobby's.
            for (int i = 0; i < 3 * Frames; i++)
                Frame(driver);
            return () => Look(driver);
        }),
        new("game.frame_bytes", "bytes", () =>
        {
            var driver = Play();
            var from = QBGameControllerBase.LocalPlayer.PlayAvatar!.Motor.Controller.Transform.Position;
            Input.FeedKey(Key.W, true);
            for (int i = 0; i < Frames; i++)
                Frame(driver);
            if (Vector3.Distance(from, QBGameControllerBase.LocalPlayer.PlayAvatar!.Motor.Controller.Transform.Position) < 1)
                throw new InvalidDataException("Nobody walks.");
            return () => Enumerable.Range(0, Frames).Sum(_ => Frame(driver).Bytes) / (double)Frames;
        }),
    ];

    static double Look(GraphicsDevice driver)
    {
        const float Degrees = 30;
        var view = Camera.Main!.Object.Transform;
        var before = view.Forward;
        Input.FeedMotion(new(Degrees / MainCameraManager.Instance.CurrentCamera!.DegreesPerPixel, 0));
        for (int frames = 0; frames < Frames; frames++)
        {
            Frame(driver);
            if (Vectors.Angle(before, view.Forward) > Degrees * 0.98f)
                return frames;
        }
        throw new InvalidDataException("The mouse turns nothing.");
    }

    static GraphicsDevice Play()
    {
        var driver = SilentDriver.Start();
        GraphicsDevice.Current = null;
        JoinedGame.Join();
        while (!QBGameControllerBase.IsInitialized || Scenes.FindFirst<JoiningScreen>() is not null)
            JoinedGame.Frame();
        // As if the player had clicked into the world.
        ((DesktopPlayModeController)QBGameControllerBase.PlayModeUI!).InLobbyState = false;
        return driver;
    }

    static (double Milliseconds, long Bytes) Frame(GraphicsDevice driver)
    {
        GraphicsDevice.Current = driver;
        long bytes = GC.GetAllocatedBytesForCurrentThread(), start = Stopwatch.GetTimestamp();
        Loop.Frame(1 / 60f);
        var result = (Stopwatch.GetElapsedTime(start).TotalMilliseconds, GC.GetAllocatedBytesForCurrentThread() - bytes);
        GraphicsDevice.Current = null;
        Thread.Sleep(16);
        return result;
    }

    sealed class Viewpoint : QBCameraBase
    {
        public override CameraType CameraType => CameraType.None;
    }
}
