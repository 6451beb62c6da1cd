/*
 * Plays in a small, plain world through a local proxy, and compares what client and server believe
 * afterwards. Two tests cut the connection by setting the proxy's Loss to 1, keep playing, and
 * call Restore to let both sides catch up. The third has the server send two changes at once
 * instead. The constructor's detour makes a new proxy whenever a client connects, so the
 * connection field is null before Join and refers to another proxy after a second Join.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Items;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.World;
using Pavuro.Client.UI;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Network;
using Pavuro.Server;

namespace Pavuro.Client.Tests.Session;

/// <summary>
/// Players continue to play while nothing arrives from or at their clients for a few seconds. The server checks for cheats.
/// </summary>
public sealed class InterruptionTest : IDisposable
{
    const byte Destructible = 56;

    readonly ConcurrentQueue<string> log = [];
    readonly RunningGame run;
    LossyUdpProxy? connection;

    public InterruptionTest()
    {
        run = new(options => (options.SampleWorld, options.SkipsCheatChecks, options.Log) = (CreatePlain, false, log.Enqueue));
        QBNetworkGame.Detour = server =>
        {
            connection?.Dispose();
            connection = new(int.Parse(server.Split(':')[^1]), loss: 0, shortest: 10, longest: 20);
            return connection.Address;
        };
    }

    static QBAvatarLocal Avatar => QBGameControllerBase.LocalPlayer.PlayAvatar!;

    public void Dispose()
    {
        Input.Reset();
        run.Dispose();
        // The detour is static and would otherwise lead the clients of later tests through proxies
        // as well.
        QBNetworkGame.Detour = null;
        connection?.Dispose();
    }

    [Fact]
    public void Ground_ChangedWhileConnectionFails_IsEqualForEverybody()
    {
        Join();
        run.Equip(Avatar, AvatarItemType.CubeGun);
        Play(0.5f);
        connection!.Loss = 1;
        Input.FeedKey(Key.W, true);
        for (int i = 0; i < 10; i++)
        {
            Play(0.6f);
            var ground = QBGameControllerBase.Game.World.RuntimeEventManager!;
            // Each round changes the ground on both sides of the walking player: an explosion 10
            // to one side, a new cube 5 to the other. The server hears of none of it yet.
            ground.SendRuntimeEvent(new ExplosionEvent(RuntimeEventType.VehicleImpact75, Avatar.WorldPosition + new Vector3(10, -1, 0)));
            ground.SendRuntimeEvent(new SingleCubeFineGrainedEvent(
                CubeMathFunctions.WorldPosToFineGrainedLocalPos(Avatar.WorldPosition + new Vector3(-5, 1, 0)), Destructible));
        }
        Input.FeedKey(Key.W, false);
        Restore();
        // What this client sees after its own changes is kept, and then compared with the world
        // that a fresh join receives from the server. Only cubes count, because other things may
        // differ after rejoining.
        var seen = WorldState.OfClient();
        run.Leave();
        Join();
        Assert.DoesNotContain(WorldState.OfClient().Compare(seen), difference => difference.Text.Contains(": cubes "));
    }

    /// <summary>Otherwise the others see the player where the interruption began, and nothing that the player takes counts.</summary>
    [Fact]
    public void Player_LeavesVehicleWhileConnectionFails_IsWhereVehicleWas()
    {
        Join();
        var ball = (QBVehicleBase)QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.HamsterWheel).Single();
        QBGameControllerBase.Game.PlayerVehicles.AttachWorldObjectToSeat(ball.Id, Avatar.Id, ball.Seats.DriverSeat!);
        // The seat must be taken before the connection fails, or there would be no ride to
        // interrupt.
        run.Until(() => Avatar.IsSeated);
        Play(0.5f);
        connection!.Loss = 1;
        Input.FeedKey(Key.W, true);
        Play(6);
        // The player gets out while the server still believes the vehicle to be where the
        // interruption began. After that, the server must accept the player's new position.
        Avatar.LeaveSeat();
        Input.FeedKey(Key.W, false);
        Play(1);
        Restore();
        Assert.DoesNotContain(log, line => line.Contains("Can't have moved"));
    }

    /// <summary>The client receives the end of the round and the beginning of the next one together.</summary>
    [Fact]
    public void Player_RoundEndsWhileConnectionFails_BeginsNextRoundAtStart()
    {
        Join();
        var start = Avatar.WorldPosition;
        Input.FeedKey(Key.W, true);
        Play(2);
        Input.FeedKey(Key.W, false);
        // Two seconds of walking must lead more than 5 m away. Otherwise the last check would pass
        // without any respawn.
        Assert.False(IsAtStart());
        // Both changes happen within one call in the room, so the client gets no time to react to
        // the end of the round alone.
        run.AskRoom(room =>
        {
            room.Broadcast(new GameStateChanged(QBGameStateType.RoundEnded, room.Time, 10_000));
            room.StartRound();
            return true;
        });
        Play(1);
        Assert.True(IsAtStart() && Avatar.IsInMode(SpawnRoleModeType.Playing), $"{Avatar.CurrentState} at {Avatar.WorldPosition}");

        bool IsAtStart() => Vector3.Distance(start, Avatar.WorldPosition) < 5;
    }

    void Restore()
    {
        connection!.Loss = 0;
        Play(1);
        run.Settle();
    }

    void Join()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        Play(1);
    }

    static Server.World CreatePlain()
    {
        var world = new Server.World();
        int root = world.Root.Id;
        // The numbers 0 to 799 become a strip 10 cells wide and 80 long: 0 is (-5, 0, -20), and
        // 799 is (4, 0, 59). The start is near one end, which leaves room for seconds of movement.
        var ground = Enumerable.Range(0, 800).ToDictionary(cell => new IntVector(cell % 10 - 5, 0, cell / 10 - 20),
            _ => new CubeCell(Destructible));
        world.CreateModel(WorldObjectType.CubeModelPrototypeTerrain, root, Vector3.Zero, world.CreatePrototype(ground, 4));
        world.CreateModel(WorldObjectType.CubeModelTerrainFineGrained, root, new(-1.5f), world.CreatePrototype([], 1));
        world.Create(WorldObjectType.SpawnPointBlue, root, new(0, 2.1f, -70));
        world.Create(WorldObjectType.HamsterWheel, root, new(5, 4, -70));
        return world;
    }

    /// <summary>Plays as fast as the server's clock.</summary>
    static void Play(float seconds)
    {
        long last = Stopwatch.GetTimestamp(), start = last;
        while (Stopwatch.GetElapsedTime(start).TotalSeconds < seconds)
        {
            Thread.Sleep(5);
            float passed = (float)Stopwatch.GetElapsedTime(last).TotalSeconds;
            last = Stopwatch.GetTimestamp();
            // The loop ends by real time, but one frame advances the game by 0.1 s at most. After
            // a pause of 0.4 s, the client therefore doesn't make one huge step.
            Loop.Frame(MathF.Min(passed, 0.1f));
        }
    }
}
