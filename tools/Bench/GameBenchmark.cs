using System.Diagnostics;
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Flow;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Bench;

/// <summary>
/// The cost of the whole game in the sample world. The cost of the graphics driver is only included for the started program.
/// </summary>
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
                throw new InvalidDataException("The player didn't move.");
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
        // A battle of twenty players: the median frame time, and the memory that a frame allocates.
        new("game.battle_cpu_ms", "ms", () =>
        {
            var battle = new Battle();
            return () => battle.Play().Select(frame => frame.Milliseconds).Order().ElementAt(Frames / 2);
        }),
        new("game.battle_bytes", "bytes", () =>
        {
            var battle = new Battle();
            return () => AverageBytes(battle.Play());
        }),
        // Frames between a mouse movement and the image that shows the complete rotation.
        new("input.look_frames", "frames", () =>
        {
            var driver = Play();
            // Waits until the camera has moved from the lobby's view to the player's.
            for (int i = 0; i < 3 * Frames; i++)
                Frame(driver);
            return () => Look(driver);
        }),
        // Runs back and forth over the same ground, because the one-time cost of new objects isn't part of this measurement.
        new("game.frame_bytes", "bytes", () =>
        {
            var driver = Play();
            bool walksBack = false;
            return () =>
            {
                var from = QBGameControllerBase.LocalPlayer.PlayAvatar!.WorldPosition;
                Input.FeedKey(Key.W, !walksBack);
                Input.FeedKey(Key.S, walksBack);
                walksBack = !walksBack;
                double bytes = AverageBytes(Enumerable.Range(0, Frames).Select(_ => Frame(driver)));
                return Vector3.Distance(from, QBGameControllerBase.LocalPlayer.PlayAvatar!.WorldPosition) < 1
                    ? throw new InvalidDataException("The player didn't move.") : bytes;
            };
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
        throw new InvalidDataException("The view didn't follow the mouse.");
    }

    static double AverageBytes(IEnumerable<(double Milliseconds, long Bytes)> frames) => frames.Average(frame => frame.Bytes);

    static GraphicsDevice Play()
    {
        var driver = SilentDriver.Start();
        GraphicsDevice.Current = null;
        JoinedGame.Join();
        while (!QBGameControllerBase.IsInitialized || Scenes.FindFirst<JoiningScreen>() is not null)
            JoinedGame.Frame();
        // Does the same as a click into the world.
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

    /// <summary>The local player runs and shoots among others who do the same.</summary>
    sealed class Battle
    {
        const int Others = 19;

        static readonly Vector3 place = new(-12, 6, -14);

        readonly GraphicsDevice driver;
        readonly List<Fighter> fighters = [];
        bool wasLeft;

        public Battle()
        {
            JoinedGame.World = () =>
            {
                var arena = Fighter.CreateArena();
                // On the path that the player keeps running along.
                arena.Objects.First(thing => thing.Data?.GetValueOrDefault("itemType") is (int)AvatarItemType.CenterGun).Position = place;
                return arena;
            };
            driver = GameBenchmark.Play();
            for (int i = 0; i < Others; i++)
            {
                var walker = new Walker(JoinedGame.OpenSession(new()));
                for (; !walker.IsPlaying; JoinedGame.Frame())
                    walker.Turn(isReporting: false);
                walker.Send(new SetTeam(i % 2 == 0 ? QBTeam.Blue : QBTeam.Red));
                fighters.Add(new(walker, i));
            }
            var player = QBGameControllerBase.LocalPlayer.PlayAvatar!;
            player.SetTransform(place, Rotations.FromAngles(0, 90, 0));
            player.ResetView();
            Input.FeedKey(Key.MouseLeft, true);
            // Waits until all players have been in each state once.
            while (!fighters.TrueForAll(fighter => fighter.HasComeBack))
                Play();
            var others = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBAvatarRemote>().ToArray();
            int seen = others.Count(avatar => avatar.SceneObject.GetAllBelow<MeshRenderer>().Any(part => part.IsVisible));
            if (seen < Others / 2 || others.Count(IsArmed) < Others / 2 || !IsArmed(player))
                throw new InvalidDataException($"Only {seen} armed players are in view.");

            static bool IsArmed(QBAvatar avatar) =>
                HeldItem.ReadType((DataDictionary)avatar.CurrentItem.Value!) is { } item && Weapon.Of(item) is not null;
        }

        public (double Milliseconds, long Bytes)[] Play()
        {
            // Back and forth.
            wasLeft = !wasLeft;
            Input.FeedKey(Key.A, wasLeft);
            Input.FeedKey(Key.D, !wasLeft);
            var frames = new (double, long)[Frames];
            for (int i = 0; i < Frames; i++)
            {
                double now = Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;
                fighters.ForEach(fighter => fighter.Turn(now, fighters));
                frames[i] = Frame(driver);
            }
            return frames;
        }
    }

    sealed class Viewpoint : QBCameraBase
    {
        public override CameraType CameraType => CameraType.None;
    }
}
