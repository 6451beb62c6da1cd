using System.Diagnostics;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Content;
using Pavuro.Engine;

namespace Pavuro.Bench;

/// <summary>What a frame of the whole game costs in the sample world, everything but the driver's drawing.</summary>
public sealed class GameBenchmark : IBenchmark
{
    const int Frames = 60;

    public IEnumerable<BenchmarkCase> Cases =>
    [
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
        new("game.frame_bytes", "bytes", () =>
        {
            var driver = Play();
            Input.FeedKey(Key.W, true);
            return () => Enumerable.Range(0, Frames).Sum(_ => Frame(driver).Bytes) / (double)Frames;
        }),
    ];

    static GraphicsDevice Play()
    {
        var driver = SilentDriver.Start();
        GraphicsDevice.Current = null;
        JoinedGame.Join();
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
