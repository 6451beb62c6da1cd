/*
 * Checks platforms and other movers, whose positions follow from the server time, and whether they
 * carry players and vehicles. The constructor joins a world with a lift, a car and a wheel, and
 * then replaces the server clock by the field now. Pass advances that clock and runs one frame, so
 * tests decide how far time and frames drift apart. Expected places are computed independently
 * with ToAndFro and compared by Near.
 */
using System.Diagnostics;
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.GameModes;
using Pavuro.Client.Logic;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Logic;

/// <summary>Movers in a joined world. The test controls the server time.</summary>
public sealed class MovingPlatformTest : IDisposable
{
    /// <summary>
    /// Height of the walkable surface above the position of a mover's cube model.
    /// </summary>
    const float Surface = 0.5f;
    const string MissingParent = "Couldn't find parent";

    readonly RunningGame run = new(options => options.SampleWorld = MovingWorld.Create);
    readonly QBMovingPlatform lift;
    readonly QBMovable car, wheel;
    /// <summary>
    /// The simulated server time in seconds. The clock reports it in milliseconds, so 4000 becomes
    /// 4,000,000.
    /// </summary>
    double now = 4000;

    public MovingPlatformTest()
    {
        run.Join();
        var movers = QBGameControllerBase.WOCM.GetWorldObjectClientsWhere(wo => wo is QBMovable).Cast<QBMovable>().ToArray();
        lift = movers.OfType<QBMovingPlatform>().Single();
        (wheel, car) = (movers.Single(mover => mover.AngularVelocity != default), movers.Single(mover => mover.Velocity == Vector3.UnitX));
        // Reads the field on each call, so changing now is enough to move the clock.
        ServerTime.Clock = () => (int)(now * 1000);
        Pass(0.02f);
        // One mover's parent doesn't exist.
        Assert.Contains(MissingParent, Assert.Single(run.TakeErrors()));
    }

    MoveableController Movers => QBGameControllerBase.WOCM.MoveableController;

    public void Dispose() => run.Dispose();

    [Fact]
    public void Lift_ServerTimeChanges_IsAtComputedPosition()
    {
        // The times are jumps of several seconds. The lift must be right after a single frame, so
        // its position can't be a sum of steps.
        foreach (float seconds in new[] { 5, 11.5f, 18, 22, 35 })
        {
            now = 4000 + seconds;
            Pass(0.02f);
            // Uses the movers' own time, which may differ slightly from the server time. The next
            // check limits that difference.
            Near(MovingWorld.Lift + new Vector3(0, ToAndFro(Movers.Time * MovingWorld.LiftSpeed, MovingWorld.LiftWay), 0), lift);
            Assert.Equal(now, Movers.Time, 0.03);
        }
    }

    [Fact]
    public void MoverSettings_Changed_ApplyImmediatelyUnlessInvalid()
    {
        // For the lift, only the speed of 2 counts: it keeps moving vertically between its ends,
        // despite the direction and distance given here.
        var settings = new DataDictionary { { "Velocity", "0 0 2" }, { "Distance", "3" } };
        lift.PartialUpdateWOData(new() { { "BlueprintData", settings } });
        car.PartialUpdateWOData(
            new() { { "BlueprintData", new DataDictionary { { "Velocity", "NaN 0 0" }, { "Distance", float.PositiveInfinity } } } });
        Pass(0.02f);
        Near(MovingWorld.Lift + new Vector3(0, ToAndFro(Movers.Time * 2, MovingWorld.LiftWay), 0), lift);
        // Values that are not finite must leave the car's former velocity and distance in place.
        Assert.Equal((Vector3.UnitX, MovingWorld.CarWay), (car.Velocity, car.Distance));
        Assert.Contains(MissingParent, Assert.Single(run.TakeErrors()));
    }

    /// <summary>A builder drags one end of the lift through the other.</summary>
    [Fact]
    public void Lift_BothEndsAtSamePlaceForMoment_KeepsSpeed()
    {
        var end = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBMovingPlatformNode>().MaxBy(node => node.Position.Y)!;
        var place = end.Position;
        // With both ends at one place, the path has no length and no direction. The lift must
        // recover from that when the end returns.
        end.Position = Vector3.Zero;
        end.Position = place;
        Assert.Equal(MovingWorld.LiftSpeed, lift.WorldVelocity.Length(), 0.001f);
    }

    [Fact]
    public void Mover_WithParent_FollowsItAndRejectsCycles()
    {
        Assert.Equal((car, null), (wheel.ParentMover, car.ParentMover));
        for (int i = 0; i < 5; i++)
        {
            Pass(0.7f);
            // The car moves at 1 unit per second, so the time is also the distance it has
            // traveled.
            var place = MovingWorld.Car + new Vector3(ToAndFro(Movers.Time, MovingWorld.CarWay), 0, 0);
            Near(place, car);
            Near(place + new Vector3(0, 0, 3), wheel);
            // The wheel turns by 0.5 radians per second. At 4000 s that is 2000 radians or
            // 114591.6 degrees, which leaves 111.6 after the remainder. It is taken before the
            // conversion to float, which would lose precision.
            Assert.Equal(0, Rotations.Angle(wheel.CubeModel!.WorldRotation,
                Rotations.AngleAxis((float)(Movers.Time * 0.5 * 180 / Math.PI % 360), Vector3.UnitY)), 0.2f);
        }
        QBGameControllerBase.WOCM.DestroyWO(car.Id);
        Pass(0.1f);
        // Without its parent, the wheel returns to the place where it was relative to the car's
        // start.
        Near(MovingWorld.Car + new Vector3(0, 0, 3), wheel);
    }

    [Fact]
    public void ParentMovers_LongChain_AreSearchedOnlyOnce()
    {
        // Starts a second game with 3000 more movers. The fields lift, car and wheel belong to the
        // former world, so they aren't used here.
        run.Leave();
        run.RestartWith(() =>
        {
            var world = MovingWorld.Create();
            var cube = world.CreatePrototype(new Dictionary<IntVector, CubeCell> { { default, new(21) } }, 0.5f);
            for (int i = 0; i < 3000; i++)
                world.CreateWithParts(ObjectKinds.Of(BlueprintType.Movable), world.Root.Id, new(0, 100, 0), _ => cube);
            return world;
        });
        run.Join();
        double alone = UsualFrame();
        // The first mover gets a parent that doesn't exist, and the others follow the one before
        // them, which makes a single chain.
        int last = -1;
        foreach (var mover in QBGameControllerBase.WOCM.GetWorldObjectClientsWhere(wo => wo is QBMovable).ToArray())
        {
            mover.PartialUpdateWOData(new() { { "BlueprintData", new DataDictionary { { "ParentID", last } } } });
            last = mover.Id;
        }
        // If every mover searched for its parent, frames would take hundreds of times as long.
        Assert.InRange(UsualFrame() / alone, 0, 10);
        Assert.Contains(MissingParent, Assert.Single(run.TakeErrors()));

        // The 11th of 20 sorted times is close to the median, so a few slow frames don't matter.
        double UsualFrame() => Enumerable.Range(0, 20).Select(_ =>
        {
            long start = Stopwatch.GetTimestamp();
            Pass(0.02f);
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }).Order().ElementAt(10);
    }

    /// <summary>Frames of different lengths, a network clock with jitter, and occasional stalls.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Lift_IrregularFrames_CarriesPlayerSmoothly(int seed)
    {
        var random = new Random(seed);
        var walker = QBGameControllerBase.LocalPlayer.PlayAvatar!;
        walker.SetMode(AvatarRuntimeState.Playing);
        walker.SetTransform(lift.CubeModel!.WorldPosition + new Vector3(0.7f, Surface + 0.05f, -0.4f), Quaternion.Identity);
        // About half a second for the player to land, as they start slightly above the surface.
        for (int i = 0; i < 30; i++)
            Pass(0.016f);
        float highest = 0;
        for (int i = 0; i < 2000; i++)
        {
            // One frame in 300 stalls for 0.6 s, the others take 4 to 44 ms.
            float seconds = i % 300 == 299 ? 0.6f : 0.004f + random.NextSingle() * 0.04f;
            now += seconds;
            // The jitter of up to 8 ms is drawn at each reading, so even two readings in one frame
            // can differ.
            ServerTime.Clock = () => (int)((now + random.NextDouble() * 0.008) * 1000);
            // The frame is told about 0.25 s at most, so in a stall the clock runs ahead of the
            // simulation.
            Loop.Frame(MathF.Min(seconds, 0.25f));
            // Compares with the copy that is displayed, because that is what the player seems to
            // stand on.
            var shown = lift.SceneObject.Children.Single(child => child.Name.EndsWith(" clone")).Transform.Position;
            float off = Vector3.Distance(shown + new Vector3(0.7f, Surface, -0.4f), walker.Transform.Position);
            highest = MathF.Max(highest, walker.Transform.Position.Y);
            Assert.True(off < 0.03f, $"Frame {i}: {off} m off");
        }
        // Makes sure that the lift carried the player nearly to the top, and not just along a
        // short part of the way.
        Assert.True(highest > MovingWorld.Lift.Y + MovingWorld.LiftWay - 1);
    }

    /// <summary>Players used to fall off when the mover jumped to its current position.</summary>
    [Theory]
    [InlineData(2)]
    [InlineData(3.5f)]
    [InlineData(9)]
    public void Mover_ClientStalls_CarriesPlayer(float seconds)
    {
        var walker = QBGameControllerBase.LocalPlayer.PlayAvatar!;
        walker.SetMode(AvatarRuntimeState.Playing);
        foreach (var mover in new[] { lift, car })
        {
            walker.SetTransform(mover.CubeModel!.WorldPosition + new Vector3(0, Surface + 0.05f, -1), Quaternion.Identity);
            Wait(30);
            var place = Place();
            // The clock jumps by the whole stall, but a single frame of 0.25 s follows. The next
            // 100 frames give the mover and the player 1.6 s to catch up.
            now += seconds;
            Loop.Frame(0.25f);
            Wait(100);
            Assert.True(Vector3.Distance(place, Place()) < 0.2f, $"{mover} carried the player from {place} to {Place()}");

            // The place relative to the mover, which must stay the same however far the mover
            // travels.
            Vector3 Place() => walker.Transform.Position - mover.CubeModel.WorldPosition;
        }

        void Wait(int frames)
        {
            while (frames-- > 0)
                Pass(0.016f);
        }
    }

    [Fact]
    public void ReviveState_PlayerOnLift_IsNotSafeToSpawn()
    {
        var walker = QBGameControllerBase.LocalPlayer.PlayAvatar!;
        walker.SetMode(AvatarRuntimeState.Playing);
        var places = QBGameControllerBase.SpawnRoleDataMediatorLocal.ReviveState.Value;
        Stand(lift.CubeModel!.WorldPosition + new Vector3(0, Surface + 0.05f, 0));
        Assert.False(places.CanSafelySpawn);
        Stand(QBGameControllerBase.WOCM.GetValidSpawnPoint()!.WorldPosition);
        Assert.True(places.CanSafelySpawn);

        void Stand(Vector3 place)
        {
            walker.SetTransform(place, Quaternion.Identity);
            for (int i = 0; i < 60; i++)
                Pass(0.02f);
            // The player must have landed, so that the answer depends on the ground and not on a
            // fall.
            Assert.True(walker.IsOnFoot);
        }
    }

    [Fact]
    public void FindRide_OldPositionOnLift_ReturnsCurrentOne()
    {
        for (int i = 0; i < 40; i++)
        {
            // The position is 0.6 s old, as if it came from a delayed message. The lift has moved
            // on since, so the feet are no longer on it now.
            double sent = now - 0.6;
            var feet = MovingWorld.Lift
                + new Vector3(1, ToAndFro((sent - Time.FixedDelta) * MovingWorld.LiftSpeed, MovingWorld.LiftWay) + Surface, 1);
            var ride = QBGameControllerBase.Game.Movers.FindRide(feet, (int)(sent * 1000), null);
            Assert.Equal(lift, (ride as MovingAnchor)?.Mover);
            // The ride must be found where the lift was, but report where that point is today.
            Assert.True(MathF.Abs(ride!.Position!.Value.Y - lift.CubeModel!.WorldPosition.Y - Surface) < 0.25f);
            // Next to the lift there is no ride, even if the former one is passed along.
            Assert.Null(QBGameControllerBase.Game.Movers.FindRide(feet + new Vector3(4, 0, 0), (int)(sent * 1000), ride));
            Pass(0.3f);
        }
    }

    /// <summary>Other players' vehicles used to hang below a rising lift, because they are shown with a delay.</summary>
    [Fact]
    public void OtherPlayersVehicle_OnLift_StaysOnIt()
    {
        var ball = run.Add<QBHamsterWheel>(RunningGame.FreeIds, WorldObjectType.HamsterWheel, position: MovingWorld.Lift);
        // With another owner, the vehicle follows the packages below instead of local physics.
        ball.OwnerActorNr = 7;
        for (int i = 0; i < 100; i++)
        {
            // Packages are 0.2 s apart and contain the lift's position when they were sent. The
            // vehicle is compared with the current position, so the delay must be made up for.
            QBGameControllerBase.Game.TransformNetworkManager.AddTransformPackage(ball.Id, new(lift.CubeModel!.WorldPosition
                + new Vector3(1, Surface + 1, 1), Quaternion.Identity, (int)(now * 1000), TransformPackageType.Interpolate));
            for (int frame = 0; frame < 10; frame++)
                Pass(0.02f);
            // As when the local player takes the vehicle over.
            if (i == 99)
                QBNetworkListener.Of(ball)!.SetOwnerTransformToMostResentPackage();
            // The first packages are skipped, until the vehicle has settled.
            if (i > 5)
                Assert.Equal(Surface + 1, ball.WorldPosition.Y - lift.CubeModel.WorldPosition.Y, 0.3f);
        }
    }

    /// <summary>A builder can remove a lift on which another one is playtesting.</summary>
    [Fact]
    public void Ride_LiftRemoved_HasNoPosition()
    {
        var ride = lift.GetRide(lift.CubeModel!.WorldPosition + Surface * Vector3.UnitY, (int)(now * 1000), null);
        Assert.NotNull(ride!.Position);
        int id = lift.Id;
        run.AskRoom(room =>
        {
            // Removes the group that contains the lift, and not just the lift itself.
            room.Remove(room.World.Find(room.World.Find(id)!.GroupId)!);
            return true;
        });
        run.Until(() => !QBGameControllerBase.WOCM.Contains(id));
        run.Frames(1);
        Assert.Null(ride.Position);
    }

    void Pass(float seconds)
    {
        // The clock moves first, so that the frame already sees the new time.
        now += seconds;
        Loop.Frame(seconds);
    }

    /// <summary>The position on a path that is traveled back and forth, after the given distance.</summary>
    static float ToAndFro(double gone, float way)
    {
        // For a way of 10, the distance 13 gives min(13, 7) = 7 on the way back, and 27 gives 7 on
        // the next way out. The remainder is taken as double, because distances are large after
        // 4000 s.
        float place = (float)(gone % (2 * way));
        return MathF.Min(place, 2 * way - place);
    }

    static void Near(Vector3 place, QBMovable mover) =>
        Assert.True(Vector3.Distance(place, mover.CubeModel!.WorldPosition) < 0.01f,
            $"{mover.CubeModel.WorldPosition} in place of {place}");
}
