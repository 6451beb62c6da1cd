using System.Collections.Concurrent;
using System.Diagnostics;
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.GameModes;
using Pavuro.Client.Items;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Network;
using Pavuro.Server;

namespace Pavuro.Client.Tests.Session;

/// <summary>A player with a slow connection moves fast. The server checks for cheats.</summary>
public sealed class FastPlayerTest : IDisposable
{
    /// <summary>In meters: where the fall begins.</summary>
    const float Top = 100;

    /// <summary>In seconds, on a slow computer.</summary>
    const float FrameTime = 0.25f;

    /// <summary>For a hovercraft, in meters per second.</summary>
    const float SpeedDownhill = 120;

    const int Stars = 4, StarsOnRoad = 8;

    /// <summary>Where the road begins, and the way from each of its stars to the next.</summary>
    static readonly Vector3 road = new(50, Top, 0), nextStar = new(0, 0, 60);

    readonly ConcurrentQueue<string> log = [];
    readonly RunningGame run;
    LossyUdpProxy? connection;

    public FastPlayerTest()
    {
        run = new(options => (options.SampleWorld, options.Log) = (CreateShaft, log.Enqueue));
        QBNetworkGame.Detour = server =>
            (connection = new(int.Parse(server.Split(':')[^1]), loss: 0.03, shortest: 120, longest: 180)).Address;
    }

    static QBAvatarLocal Avatar => QBGameControllerBase.LocalPlayer.PlayAvatar!;

    public void Dispose()
    {
        Input.Reset();
        run.Dispose();
        QBNetworkGame.Detour = null;
        connection?.Dispose();
    }

    /// <summary>On slow computers, the player used to pass objects between two frames.</summary>
    [Theory]
    [InlineData(10)]
    [InlineData(200)]
    public void Player_FallsPastObjects_TouchesAllAndRespawnsAtCheckpoint(int frameTime)
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        Play(1, 10);
        Avatar.SetTransform(new(0, Top, 0), Quaternion.Identity);
        // Earlier positions may still be on their way to the server.
        for (int i = 0; i < 40 && run.AskServer(world => world.Find(Avatar.Id)!.Position.Y) < Top / 2; i++)
            Play(0.05f, 10);
        run.Options.SkipsCheatChecks = false;
        Avatar.InteractableLocal.RemoveModifier(AvatarModifierPackageType.SpawnProtection, -1);
        for (int i = 0; i < 60 && Avatar.IsInMode(SpawnRoleModeType.Playing); i++)
            Play(0.1f, frameTime);
        Assert.Equal(WorldObjectType.CheckPoint, QBGameControllerBase.LocalPlayer.GetCheckpoint()?.WorldObjectType);
        run.Settle();
        Assert.False(((QBPickupItemBase)QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.PickupItemSpawner).Single())
            .CanPickUp);
        Assert.Equal(Stars, run.AskRoom(room => room.Get<GoalModule>().StarsOf(room.Players[0]).Length));
        for (int i = 0; i < 60 && !Avatar.IsInMode(SpawnRoleModeType.Playing); i++)
        {
            Input.FeedKey(Key.K, i % 2 == 0);
            Play(0.2f, 10);
        }
        Play(1, 10);
        Assert.DoesNotContain(log, line => line.Contains("Can't have moved") || line.Contains("Too far") || line.Contains("out of reach"));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// The server learns of the touch when the vehicle is already up to 25 m past the star. Lost messages delay that further.
    /// </summary>
    [Fact]
    public void Driver_PassesStarsInLongFrames_TakesAll()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        Play(1, 10);
        var craft = (QBVehicleBase)QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.HoverCraft).Single();
        Avatar.SetTransform(craft.WorldPosition, Quaternion.Identity);
        QBGameControllerBase.Game.PlayerVehicles.AttachWorldObjectToSeat(craft.Id, Avatar.Id, craft.Seats.DriverSeat!);
        // Not faster, because the craft falls as soon as it has a driver.
        for (int i = 0; i < 100 && !Avatar.IsSeated; i++)
            Play(0.05f, 10);
        run.Options.SkipsCheatChecks = false;
        var motor = craft.SceneObject.Get<VehicleMotorBase>()!;
        for (int i = 0; i < 60 && craft.WorldPosition.Z < (StarsOnRoad + 0.5f) * nextStar.Z; i++)
        {
            // There is no ground.
            float rise = Math.Clamp((Top - craft.WorldPosition.Y) / FrameTime, -5, 5) + 6 * FrameTime;
            motor.AddImpulse((new Vector3(0, rise, SpeedDownhill) - motor.Velocity) / MovementSpeeds.OfPush,
                suspendImpactDamage: true);
            Play(FrameTime, (int)(1000 * FrameTime));
        }
        Play(1, 10);
        run.Settle();
        Assert.Equal(StarsOnRoad, run.AskRoom(room => room.Get<GoalModule>().StarsOf(room.Players[0]).Length));
        Assert.Empty(run.TakeErrors());
    }

    static Server.World CreateShaft()
    {
        var world = SmallIsland.Create();
        for (int i = 0; i < Stars; i++)
            world.Create(WorldObjectType.CollectibleItem, world.Root.Id, new(0, Top - 20 - 10 * i, 0));
        // Otherwise, the player would win.
        world.Create(WorldObjectType.CollectibleItem, world.Root.Id, new(-50, Top, 0));
        for (int i = 1; i <= StarsOnRoad; i++)
            world.Create(WorldObjectType.CollectibleItem, world.Root.Id, road + i * nextStar);
        world.CreateWithParts(ObjectKinds.Of(WorldObjectType.HoverCraft), world.Root.Id, road, part => ItemModels.Of(world, part));
        world.Create(WorldObjectType.PickupItemSpawner, world.Root.Id, new(0, Top - 55, 0),
            data: new() { { "itemType", (int)AvatarItemType.CenterGun }, { "variantId", 0 } });
        world.Create(WorldObjectType.CheckPoint, world.Root.Id, new(0, Top - 60, 0));
        return world;
    }

    /// <summary>Plays as fast as the server's clock.</summary>
    /// <param name="frameTime">In milliseconds.</param>
    static void Play(float seconds, int frameTime)
    {
        long last = Stopwatch.GetTimestamp(), start = last;
        while (Stopwatch.GetElapsedTime(start).TotalSeconds < seconds)
        {
            Thread.Sleep(frameTime);
            float passed = (float)Stopwatch.GetElapsedTime(last).TotalSeconds;
            last = Stopwatch.GetTimestamp();
            Loop.Frame(passed);
        }
    }
}
