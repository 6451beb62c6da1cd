/*
 * Throws the player about in many ways and checks that the server, with its cheat checks on,
 * doesn't object to the movement. CreateWorld sets up a row of things and records the speed that
 * each must give the player. For each thing, the test puts the player there with the checks off,
 * turns them on, plays until that speed is exceeded, and lets the player fly on and land. It then
 * searches the server's log for complaints. Play runs in real time and measures the speed, and a
 * proxy delays and drops packets.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Network;
using Pavuro.Server;

namespace Pavuro.Client.Tests.Session;

/// <summary>Plays with the server's cheat checks over a slow connection, near everything that makes players faster.</summary>
public sealed class ThrownPlayerTest : IDisposable
{
    const byte Grass = 11, Ice = 25, SuperBouncy = 54;

    /// <summary>In meters: the height of the ground, and the distance between the objects.</summary>
    const float Ground = 108, Apart = 90;

    readonly ConcurrentQueue<string> log = [];
    /// <summary>
    /// Filled by CreateWorld, which the server calls, so it is read only after joining. Speed is in
    /// meters per second and has to be exceeded.
    /// </summary>
    readonly Dictionary<string, (int Id, float Speed)> things = [];
    readonly RunningGame run;
    LossyUdpProxy? proxy;
    float fastest;

    public ThrownPlayerTest() => run = new(options => (options.SampleWorld, options.Log) = (CreateWorld, log.Enqueue));

    static QBAvatarLocal Avatar => QBGameControllerBase.LocalPlayer.PlayAvatar!;

    public void Dispose()
    {
        // The detour is static and would send later tests through this proxy. The proxy itself is
        // closed last, after the client and the server that talk through it, and is null if no
        // connection was tried.
        QBNetworkGame.Detour = null;
        Input.FeedKey(Key.W, false);
        Input.FeedKey(Key.Space, false);
        run.Dispose();
        proxy?.Dispose();
    }

    [Fact]
    public void Player_ThrownOnSlowConnection_IsNeverMovedBack()
    {
        // 300 ms there and back.
        QBNetworkGame.Detour = server => (proxy = new(int.Parse(server.Split(':')[^1]), loss: 0.03, shortest: 120, longest: 180)).Address;
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        foreach (var (thing, (id, speed)) in things)
        {
            PutOn(thing, id);
            // PutOn plays frames too, and a fall during them must not count as the speed given by
            // this thing.
            fastest = 0;
            Input.FeedKey(Key.W, true);
            var vehicle = QBGameControllerBase.WOCM.GetWorldObjectClient(id) as QBVehicleBase;
            if (vehicle is null)
                BeHitBy(thing);
            else
                GetIn(vehicle);
            // Without this condition the test would also pass if nothing had thrown the player and
            // the server had had nothing to check.
            for (var start = Stopwatch.StartNew(); fastest <= speed; Play(0.1f))
                Assert.True(start.Elapsed.TotalSeconds < 10, $"{thing}: {fastest} m/s");
            // The driver loses this ball by its destruction instead of getting out, which is
            // another way to be released at full speed.
            if (thing.Contains("shot"))
                vehicle!.Health.Value = 0;
            else
                Avatar.LeaveSeat();
            // Until the player has flown on, landed and jumped.
            Input.FeedKey(Key.Space, true);
            // Also leaves time for the reports of the throw to reach the server, as each way takes
            // up to 180 ms.
            Play(0.7f);
            Input.FeedKey(Key.W, false);
            Input.FeedKey(Key.Space, false);
            Assert.DoesNotContain(log, line => line.Contains("Can't have moved"));
        }
        Assert.Empty(run.TakeErrors());
    }

    void GetIn(QBVehicleBase vehicle)
    {
        // The server may not have confirmed yet that the player has left the previous vehicle.
        run.Until(() => QBGameControllerBase.Game.PlayerVehicles.AttachWorldObjectToSeat(vehicle.Id, Avatar.Id, vehicle.Seats.DriverSeat!));
        run.Until(() => Avatar.IsSeated);
        // The jetpack needs Space held to fly, while the balls are driven with W alone.
        Input.FeedKey(Key.Space, vehicle is QBJetPack);
    }

    void BeHitBy(string thing)
    {
        // The other things, such as wind, ice or the trampoline, need no help here, as they act on
        // the player by themselves.
        if (thing == "explosives")
            // As in QBExplosives, but without damage.
            Avatar.RigidBody.AddImpulse(new(1500, 1500, 0), suspendImpactDamage: true);
        else if (thing == "gun")
        {
            Avatar.InteractableLocal.RemoveModifier(AvatarModifierPackageType.SpawnProtection, -1);
            run.AskRoom(room =>
            {
                var hit = new InteractionData(InteractionPackageType.ImpulseGunHit, new Vector3(1500, 1500, 0));
                // The only player is both the shooter and the target. The hit is marked before it
                // is broadcast, so the server knows the reason for the throw before the client can
                // report any movement from it.
                room.Get<HitModule>().Mark(room.Players[0].Actor, room.Players[0], hit);
                room.Broadcast(new WorldObjectCalled(Avatar.Id, room.Players[0].Actor, new(hit)));
                return true;
            });
        }
    }

    /// <summary>Moves the player without checks.</summary>
    void PutOn(string thing, int id)
    {
        run.Options.SkipsCheatChecks = true;
        var target = QBGameControllerBase.WOCM.GetWorldObjectClient(id)!;
        Avatar.InteractableLocal.AddModifier(AvatarModifierPackageType.SpawnProtection, -1);
        // Movables are located by their cube model, the part that travels. The player starts 2 m
        // above the target, and 3 m to the side of a vehicle so as not to land on it.
        Avatar.SetTransform(((target as QBMovable)?.CubeModel ?? target).WorldPosition + new Vector3(0, 2, target is QBVehicleBase ? 3 : 0),
            Quaternion.Identity);
        // The next reports must not contain the way here.
        do
            Play(0.2f);
        while (Vector3.Distance(run.AskServer(world => world.Find(Avatar.Id)!.Position), Avatar.WorldPosition) > Apart / 3);
        // The server now has the player within 30 m (90 / 3) of the client's position. With things
        // 90 m apart, that can't be the previous place, so complaints about the way here are done
        // and can be dropped.
        log.Clear();
        run.Options.SkipsCheatChecks = false;
    }

    /// <summary>Plays as fast as the server's clock.</summary>
    void Play(float seconds)
    {
        long last = Stopwatch.GetTimestamp(), start = last;
        while (Stopwatch.GetElapsedTime(start).TotalSeconds < seconds)
        {
            Thread.Sleep(5);
            float passed = (float)Stopwatch.GetElapsedTime(last).TotalSeconds;
            last = Stopwatch.GetTimestamp();
            var before = Avatar.WorldPosition;
            // A frame covers at most 0.1 s, but the speed is divided by the real time. After a
            // pause of 0.2 s at 30 m/s, the player moves 3 m and 15 m/s is measured, so a pause
            // can't fake a high speed.
            Loop.Frame(MathF.Min(passed, 0.1f));
            fastest = MathF.Max(fastest, (Avatar.WorldPosition - before).Length() / passed);
        }
    }

    Server.World CreateWorld()
    {
        var world = SmallIsland.Create();
        // The cubes are 16 m wide and centered 8 m below Ground, so their top is exactly at
        // Ground. 60 of them make 960 m a side, enough for all the things.
        world.CreateModel(WorldObjectType.CubeModel, world.Root.Id, new(0, Ground - 8, 0), Plate(Grass, 60, 16));
        Add("strong wind", 45, Wind(20));
        Add("usual wind", 25, Wind(10));
        Add("ball", 14, world.Create(WorldObjectType.HamsterWheel, world.Root.Id, default));
        Add("ball that is shot", 14, world.Create(WorldObjectType.HamsterWheel, world.Root.Id, default));
        Add("jetpack", 15, world.CreateWithParts(ObjectKinds.Of(WorldObjectType.JetPack), world.Root.Id, default,
            _ => Plate(Grass, 1, 0.25f)));
        Add("explosives", 25, world.Create(WorldObjectType.Explosives, world.Root.Id, default));
        Add("gun", 25, world.Create(WorldObjectType.Explosives, world.Root.Id, default));
        Add("trampoline", 20, Model(SuperBouncy));
        var slide = Model(Ice);
        // Add sets the position, so the slide can be raised and tilted only afterwards. At 0.8
        // radians, about 46 degrees, its lower edge is some 18 m below its center and still clear
        // of the ground.
        Add("slide", 25, slide);
        (slide.Position, slide.Rotation) = (slide.Position + new Vector3(0, 25, 0), Quaternion.CreateFromAxisAngle(Vector3.UnitX, 0.8f));
        var platform = world.CreateWithParts(ObjectKinds.Of(BlueprintType.Movable), world.Root.Id, default, _ => Plate(Grass, 16, 1));
        var settings = Blueprints.Settings(platform.Data)!;
        (settings["Velocity"], settings["Distance"]) = ("20 0 0", 30f);
        Add("fast platform", 20, platform);
        return world;

        void Add(string name, float speed, WorldObjectNode thing)
        {
            // Rows of six, placed by the number of things so far, which is why the entry is added
            // afterwards. The seventh has a count of 6 and gets x = 90 * (0 - 3) = -270 and z =
            // 90.
            thing.Position = new(Apart * (things.Count % 6 - 3), Ground + thing.Kind.Height, Apart * (things.Count / 6));
            things.Add(name, (thing.Id, speed));
        }

        WorldObjectNode Wind(float size) => world.Create(WorldObjectType.WindTurbine, world.Root.Id, default,
            data: new() { { "windSize", size }, { "windPitch", 45f } });

        WorldObjectNode Model(byte material) =>
            world.CreateModel(WorldObjectType.CubeModel, world.Root.Id, default, Plate(material, 50, 1));

        // Numbers the cells row by row and centers them around the origin. With a size of 16, cell
        // 17 is at x = 1 - 8 = -7 and z = 1 - 8 = -7.
        Prototype Plate(byte material, int size, float scale) => world.CreatePrototype(Enumerable.Range(0, size * size).Select(cell =>
            KeyValuePair.Create(new IntVector(cell % size - size / 2, 0, cell / size - size / 2), new CubeCell(material))), scale);
    }
}
