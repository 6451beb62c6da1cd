/*
 * Checks which reported movements and modes the server accepts, by driving simulated clients
 * against a server whose clock moves on when a test calls Pass. Each test starts its own server,
 * lets clients join, and then reports poses and lets time pass in small steps. Settle follows the
 * reports, so that messages are handled before a result is read. Results come either from the
 * server's room, through Ask, or from the messages that a second client has received. Tests that
 * need a flag, a spare avatar or a vehicle build their world with WithFlag, which leaves the ids
 * in the fields that the tests read afterwards.
 */
using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server.Tests;

/// <summary>Modified clients, whose players act where the others don't see them and can't hit them.</summary>
public class UnseenTest
{
    /// <summary>
    /// Ids of world objects, assigned by WithFlag when the server creates its sample world. They
    /// are 0 before that, and ball stays 0 in a world without a vehicle, so read them only once the
    /// server has its world. xUnit creates a new instance for each case, so cases don't share them.
    /// </summary>
    int ball, role, flag;

    /// <summary>
    /// Eve travels to the flag in a way that Ann can't see, appears there with a teleport and
    /// reports a capture. The test passes if Ann gets no change of the game's statistics. The text
    /// in each row selects the branches below by its exact wording, so renaming a row can change
    /// what it tests.
    /// </summary>
    [Theory]
    [InlineData("hidden", 160)]
    [InlineData("dead", 160)]
    [InlineData("hidden, except for moments", 160)]
    [InlineData("with an unused avatar", 160)]
    [InlineData("away from the vehicle", 160)]
    [InlineData("hidden in a vehicle", 1000)]
    [InlineData("after standing still", 160)]
    public void Flag_ReachedUnseen_IsNotCaptured(string how, float distance)
    {
        var goal = new Vector3(distance, 6, 0);
        // True for two rows, "away from the vehicle" and "hidden in a vehicle". Both put Eve in
        // the driver's seat, but the first then moves her avatar and the second moves the vehicle.
        bool isSeated = how.EndsWith("vehicle", StringComparison.Ordinal);
        using var server = new TestServer(options => options.SampleWorld = () => WithFlag(goal, isSeated));
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        // The avatar that Play and the final teleport address. It differs from the one that Eve
        // joined with only after she has activated the spare role.
        int active = eve.AvatarId;
        if (isSeated)
        {
            eve.Stand(Vector3.Zero);
            Assert.Equal(0, eve.Ask(new AttachWorldObjectToSeat(Vector3.Zero, Quaternion.Identity, 0, SeatType.Driver,
                new(ball, eve.AvatarId))).ReturnCode);
        }
        else if (how == "with an unused avatar")
        {
            Assert.Equal(0, eve.Ask(new CreateSpawnRole(role)).ReturnCode);
            active = eve.Await<SpawnRoleActivated>().Avatar;
            // Works on the new avatar already, because the local function reads active at the time
            // of the call.
            Play();
        }
        int moving = how == "hidden in a vehicle" ? ball : eve.AvatarId;
        // Must come after the branches above, as they decide what moves and may have changed where
        // it is. The steps below are interpolated from this place.
        var start = server.Ask(QBGameMode.Play, room => room.World.Find(moving)!.Position);
        // Covers 25 seconds in 50 steps of 500 ms. A goal 160 m away needs about 3.2 m per step,
        // or 6.4 m/s. The vehicle covers 1000 m, which is 20 m per step, or 40 m/s.
        for (int step = 1; step <= 50; step++)
        {
            if (how.StartsWith("hidden", StringComparison.Ordinal))
                eve.SetMode(SpawnRoleModeType.Hidden);
            else if (how == "dead")
                eve.SetMode(SpawnRoleModeType.Dead);
            eve.Settle();
            server.Clock.Pass(500);
            // Applies to steps 8, 16, 24, 32, 40 and 48. Eve is playing for the pose of that step
            // and hides again at the start of the next one.
            if (how == "hidden, except for moments" && step % 8 == 0)
                eve.SetMode(SpawnRoleModeType.Playing);
            // In the case left out here, the 25 seconds pass without any pose, and the teleport
            // below has to cover the whole distance at once.
            if (how != "after standing still")
                eve.ReportPose(Vector3.Lerp(start, goal, step / 50f), of: moving);
            eve.Settle();
        }
        // The order matters: Eve is playing again before she teleports, and is at the flag before
        // she reports the capture. Otherwise, the capture could fail for a reason that this test
        // isn't about.
        Play();
        eve.ReportPose(goal, TransformPackageType.Teleport, of: active);
        eve.Settle();
        eve.Send(new ReportCaptureFlag(flag));
        eve.Settle();
        // Without this, the check below could pass merely because Ann hasn't handled her messages
        // yet.
        ann.Settle();
        Assert.Empty(ann.Received<GameStatUpdated>());

        void Play() =>
            eve.Send(new UpdateWorldObjectRunTimeData(active, new() { { "spawnRoleModeType", (int)SpawnRoleModeType.Playing } }));
    }

    /// <summary>Players continue to fly at the speed of a vehicle that they leave. Cheaters could repeat that to appear anywhere.</summary>
    /// <param name="shoots">Whether they shoot at the empty vehicle instead.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Player_ThrowsThemselvesRepeatedly_FliesOnlyOnce(bool shoots)
    {
        Vector3 start = new(0, 20, 0), goal = new(600, 20, 0);
        using var server = new TestServer(options => options.SampleWorld = () =>
        {
            var world = WithFlag(goal, hasVehicle: true);
            // Players can't shoot at vehicles of their team.
            world.Remove(world.Objects.First(spawn => spawn.WorldObjectType == WorldObjectType.SpawnPointRed));
            // WithFlag puts the vehicle at the origin, while Eve stands at the start, 20 m higher.
            // It has to be beside her for the seat request to succeed.
            world.Find(ball)!.Position = start;
            return world;
        });
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        eve.Stand(start);
        server.Arm(eve, AvatarItemType.ImpulseGun);
        // The clock isn't advanced between the rounds, so ten rounds give Eve no extra time to
        // travel. When she shoots, the first round still seats her and lets her leave, which
        // leaves nine shots.
        for (int i = 0; i < 10; i++)
            if (shoots && i > 0)
            {
                eve.Send(new CallWorldObject(ball, new ParameterTable
                {
                    { 0, new InteractionData(InteractionPackageType.ImpulseGunHit, new Vector3(2800, 0, 0)).ToByteArray() },
                }));
            }
            else
            {
                Assert.Equal(0, eve.Ask(new AttachWorldObjectToSeat(Vector3.Zero, Quaternion.Identity, 0, SeatType.Driver,
                    new(ball, eve.AvatarId))).ReturnCode);
                eve.Ask(new DetachWorldObjectFromVehicle(eve.AvatarId));
            }
        eve.ReportPose(goal);
        eve.Settle();
        // Proves that the shots were really passed on. If the server had ignored them, the range
        // check below would succeed without testing anything.
        Assert.Equal(shoots ? 9 : 0, eve.Received<WorldObjectCalled>().Count());
        // The goal is 600 m away, so the server may have moved her by 300 m at most. One flight is
        // allowed to carry her some way, which is why the lower bound isn't the expected position.
        Assert.InRange(server.Ask(QBGameMode.Play, room => room.World.Find(eve.AvatarId)!.Position.X), 0, goal.X / 2);
    }

    /// <summary>If packets are lost, the server receives the first steps before it knows that the player is alive again.</summary>
    [Fact]
    public void Player_RespawnsOnBadConnection_IsNotMovedBack()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        var start = PlaceOfAnn();
        // The first life starts without a death before it. The second and third start while the
        // server still takes Ann for dead, which is the case of interest.
        for (int life = 0; life < 3; life++)
        {
            ann.ReportPose(start, TransformPackageType.Teleport);
            for (int step = 1; step <= 25; step++)
            {
                server.Clock.Pass(200);
                // The mode arrives 800 ms after the teleport, so steps 1 to 3 are reported before
                // it. They must count nevertheless.
                if (step == 4)
                    ann.SetMode(SpawnRoleModeType.Playing);
                // A fifth of a second of walking per step, matching the 200 ms that have passed.
                // The place is computed from the start of this life, where the teleport has put
                // her.
                var place = start + new Vector3(MovementSpeeds.Walking * step / 5, 0, 0);
                ann.ReportPose(place);
                ann.Settle();
                // Checked after each step, because a player who is moved back and catches up later
                // would pass a single check at the end.
                Assert.Equal(place, PlaceOfAnn());
            }
            ann.SetMode(SpawnRoleModeType.Dead);
            ann.Settle();
            server.Clock.Pass(4000);
        }

        Vector3 PlaceOfAnn() => server.Ask(QBGameMode.Play, room => room.World.Find(ann.AvatarId)!.Position);
    }

    /// <summary>
    /// Dead bodies can fall for kilometers, farther than the server lets them. It must not continue that when the player is alive again,
    /// but their new position hasn't arrived yet.
    /// </summary>
    [Fact]
    public void Player_RespawnsAfterLongFall_NewPositionCounts()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        var start = server.Ask(QBGameMode.Play, room => room.World.Find(ann.AvatarId)!.Position);
        ann.SetMode(SpawnRoleModeType.Dead);
        // The body falls 50 m per step, or 250 m/s, and ends 2500 m below the start and 100 m to
        // the side after 10 seconds.
        for (int step = 1; step <= 50; step++)
        {
            server.Clock.Pass(200);
            ann.ReportPose(start + new Vector3(2 * step, -50 * step, 0));
            ann.Settle();
        }
        ann.SetMode(SpawnRoleModeType.Playing);
        // Four rounds of 200 ms. Settling comes first, so the server learns that Ann is alive
        // before any of this time passes without a pose from her.
        for (int late = 0; late < 800; late += 200)
        {
            ann.Settle();
            server.Clock.Pass(200);
        }
        // The age equals the 800 ms that have just passed, so the pose belongs to the moment when
        // she came alive. It must replace whatever the server has done with the fall since then.
        ann.ReportPose(start, TransformPackageType.Teleport, ago: 800);
        ann.Settle();
        Assert.Equal(start, server.Ask(QBGameMode.Play, room => room.World.Find(ann.AvatarId)!.Position));
    }

    /// <summary>Vehicles stay where they stop, unlike dead bodies. The others used to see this one on its way for good.</summary>
    [Fact]
    public void Vehicle_RollsFarWhileDriverIsDead_IsWhereItStopped()
    {
        using var server = new TestServer(options => options.SampleWorld = () => WithFlag(Vector3.Zero, hasVehicle: true));
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        ann.Stand(Vector3.Zero);
        Assert.Equal(0, ann.Ask(new AttachWorldObjectToSeat(Vector3.Zero, Quaternion.Identity, 0, SeatType.Driver,
            new(ball, ann.AvatarId))).ReturnCode);
        // Ann has to drive first and then leave, so that the vehicle rolls on without a driver
        // while she still reports its poses.
        ann.Ask(new DetachWorldObjectFromVehicle(ann.AvatarId));
        ann.SetMode(SpawnRoleModeType.Dead);
        var place = Vector3.Zero;
        // Each step is about 6.3 m in 200 ms, or 32 m/s. The vehicle ends at (300, -100, 0).
        for (int step = 0; step < 50; step++)
            Move(place += new Vector3(6, -2, 0));
        // Ten more seconds without a pose. They give the server time to arrive at the last
        // reported place, where the vehicle must then remain.
        for (int step = 0; step < 50; step++)
            Move(null);
        Assert.Equal(place, server.Ask(QBGameMode.Play, room => room.World.Find(ball)!.Position));

        // Null lets the time pass without reporting anything.
        void Move(Vector3? next)
        {
            server.Clock.Pass(200);
            if (next is { } there)
                ann.ReportPose(there, of: ball);
            ann.Settle();
        }
    }

    /// <summary>
    /// Players start on top of ground that covers their spawn point, and of ceilings that are too low. The others used to see them where
    /// they had died, for half a minute.
    /// </summary>
    /// <param name="room">Between the spawn point and what is above it.</param>
    [Theory]
    [InlineData(0, true)]
    [InlineData(1.5f, true)]
    [InlineData(2.2f, false)]
    public void Player_RespawnsAboveSpawnPoint_IsAcceptedIfThereIsNoRoom(float room, bool isAccepted)
    {
        const float Height = 20;
        using var server = new TestServer(options => options.SampleWorld = () =>
        {
            var world = SmallIsland.Create();
            // The start points are copied to an array first, because the loop adds objects to the
            // world that it selects them from. Each gets a cube with edges of 20 m, whose
            // underside is as far above the point as the parameter says. With 1.5, it reaches from
            // 1.5 m to 21.5 m above.
            foreach (var start in world.Objects.Where(static thing => thing.StartingTeam != null).ToArray())
                world.CreateModel(WorldObjectType.CubeModel, world.Root.Id, start.Position + new Vector3(0, room + Height / 2, 0),
                    world.CreatePrototype(new Dictionary<IntVector, CubeCell> { [default] = new(1) }, Height));
            return world;
        });
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        // The upper side of the cube. With 2.2 m of room, it is 22.2 m above the start, and the
        // teleport to it must be refused.
        Vector3 start = PlaceOfAnn(), top = start + new Vector3(0, room + Height, 0);
        ann.SetMode(SpawnRoleModeType.Playing);
        // Walks away for 40 seconds, so that the place of death is far from both the start and the
        // top. Otherwise, a refused teleport would be hard to tell from an accepted one.
        for (int step = 1; step <= 200; step++)
        {
            server.Clock.Pass(200);
            ann.ReportPose(start + new Vector3(MovementSpeeds.Walking * step / 5, 0, 0));
            ann.Settle();
        }
        ann.SetMode(SpawnRoleModeType.Dead);
        ann.Settle();
        server.Clock.Pass(4000);
        ann.SetMode(SpawnRoleModeType.Playing);
        ann.ReportPose(top, TransformPackageType.Teleport);
        ann.Settle();
        Assert.Equal(isAccepted, PlaceOfAnn() == top);
        // The start of the run has to follow the teleport, not just the position. In this lambda,
        // room is the game's room and hides the parameter of the test.
        Assert.Equal(isAccepted, server.Ask(QBGameMode.Play, room => room.Get<RunModule>().StartOf(room.Players[0]) == top));

        Vector3 PlaceOfAnn() => server.Ask(QBGameMode.Play, room => room.World.Find(ann.AvatarId)!.Position);
    }

    /// <summary>The others used to see players of slow classes jerk when they jumped all the time.</summary>
    /// <param name="up">How many steps lead up before three lead down.</param>
    /// <param name="rise">In meters per step.</param>
    [Theory]
    [InlineData(4, 1.25f)]
    [InlineData(180, 2.5f, 200, AvatarModifierPackageType.Enlarged)]
    public void Player_OfSlowClass_JumpsAsHighAsOthersButRunsSlowly(int up, float rise, int jumpHeight = 100,
        AvatarModifierPackageType effect = AvatarModifierPackageType.None)
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        ann.SetMode(SpawnRoleModeType.Playing);
        ann.Learn(AvatarAttributeSettingType.SuperSpeed, 20);
        ann.Learn(AvatarAttributeSettingType.JumpHeight, jumpHeight);
        server.Ask(QBGameMode.Play, room =>
        {
            // The effect must begin before the jumps, as the second row rises twice as fast as the
            // first. The first row passes None.
            room.Get<EffectModule>().Begin(ann.Actor, effect);
            return true;
        });
        var place = PlaceOfAnn();
        for (int step = 0; step < 200; step++)
        {
            // A jump returns to its initial height, as three steps down undo all steps up. With 4
            // steps of 1.25 m, it rises 5 m and then falls 1.67 m per step. With 180 steps of 2.5
            // m, it rises 450 m and falls 150 m per step.
            Move(MovementSpeeds.Walking * 0.2f, step % (up + 3) < up ? rise : -rise * up / 3);
            Assert.Equal(place, PlaceOfAnn());
        }
        // Now she claims the full walking speed for 10 seconds, although she has learned 20
        // percent. The reported place runs ahead whether or not the server follows.
        for (int step = 0; step < 50; step++)
            Move(MovementSpeeds.Walking, 0);
        // The server must be behind by at least three seconds of walking. This shows that
        // tolerance for the jumps doesn't let slow classes run at full speed.
        Assert.InRange(PlaceOfAnn().X, 0, place.X - 3 * MovementSpeeds.Walking);

        // The units differ: speed is per second and is divided by 5 for a step of 200 ms, while
        // rise is per step already.
        void Move(float speed, float rise)
        {
            server.Clock.Pass(200);
            ann.ReportPose(place += new Vector3(speed / 5, rise, 0));
            ann.Settle();
        }

        Vector3 PlaceOfAnn() => server.Ask(QBGameMode.Play, room => room.World.Find(ann.AvatarId)!.Position);
    }

    /// <summary>
    /// After a short interruption, players on ice or with slippery feet used to stand still for the others until they stopped.
    /// </summary>
    [Theory]
    [InlineData(1000)]
    [InlineData(2600)]
    public void Player_SlidesDuringInterruption_IsNotLeftBehind(int interruption)
    {
        // The speed that players reach with such feet.
        const float Sliding = 18;
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        ann.SetMode(SpawnRoleModeType.Playing);
        ann.Learn(AvatarAttributeSettingType.SlipperyFrictionMultiplier, 80);
        var place = PlaceOfAnn();
        for (int step = 0; step < 100; step++)
        {
            // Only step 80 is longer. At 18 m/s, a usual step covers 3.6 m, and the interruption
            // covers 18 m or 46.8 m in a single pose.
            int passed = step == 80 ? interruption : 200;
            server.Clock.Pass(passed);
            ann.ReportPose(place += new Vector3(Sliding * passed / 1000, 0, 0));
            ann.Settle();
            // Covers the pose right after the interruption as well as the 19 that follow it, so
            // the server may neither refuse the long step nor fall behind later.
            Assert.Equal(place, PlaceOfAnn());
        }

        Vector3 PlaceOfAnn() => server.Ask(QBGameMode.Play, room => room.World.Find(ann.AvatarId)!.Position);
    }

    /// <summary>A slide of 200 m, which ends on level ice.</summary>
    /// <param name="interval">In ms.</param>
    [Theory]
    [InlineData(10, 200)]
    [InlineData(20, 200)]
    [InlineData(20, 1000)]
    [InlineData(45, 200)]
    public void Player_SlidesDownIce_IsNotLeftBehind(int degrees, int interval)
    {
        const byte Ice = 25;
        const float Length = 200, Gravity = 30, Friction = 0.1f, Step = 0.01f;
        // Turning around the negative Z axis tilts the X axis downwards. For 10 degrees, this
        // gives about (0.98, -0.17, 0).
        var down = Vector3.Transform(Vector3.UnitX, Quaternion.CreateFromAxisAngle(-Vector3.UnitZ, degrees * MathF.PI / 180));
        var top = new Vector3(0, 300, 0);
        using var server = new TestServer(options => options.SampleWorld = () =>
        {
            var world = SmallIsland.Create();
            var plate = world.CreatePrototype(new Dictionary<IntVector, CubeCell> { [default] = new(Ice) }, 8);
            // Lays 50 plates 8 m apart along the path that the player takes, half of them on the
            // slope and half on the level part.
            for (int way = 0; way < 2 * Length; way += 8)
                world.CreateModel(WorldObjectType.CubeModel, world.Root.Id, PlaceAfter(way), plate);
            return world;
        });
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        ann.Stand(top);
        ann.Settle();
        server.Clock.Pass(1000);
        float speed = MovementSpeeds.Walking, gone = 0;
        while (gone < 2 * Length)
        {
            // Integrates the speed in steps of 10 ms, about 20 for an interval of 200 ms. Gravity
            // acts along the slope for the first 200 m, and friction grows with the speed. The
            // distance is added after the speed has changed, since it is in the iterator of the
            // loop.
            for (float time = 0; time < interval / 1000f; time += Step, gone += speed * Step)
                speed += ((gone < Length ? Gravity * -down.Y : 0) - Friction * speed) * Step;
            server.Clock.Pass(interval);
            ann.ReportPose(PlaceAfter(gone));
            ann.Settle();
            Assert.Equal(PlaceAfter(gone), server.Ask(QBGameMode.Play, room => room.World.Find(ann.AvatarId)!.Position));
        }

        // Follows the slope for up to 200 m and continues horizontally. At 10 degrees, a way of
        // 250 m ends near (247, 265, 0). The plates and the poses both use this, so they can't
        // drift apart.
        Vector3 PlaceAfter(float way) => top + MathF.Min(way, Length) * down + MathF.Max(0, way - Length) * Vector3.UnitX;
    }

    /// <summary>On level ice, everybody becomes twice as fast as on other ground.</summary>
    /// <param name="percent">Of the usual speed.</param>
    [Theory]
    [InlineData(100)]
    [InlineData(200)]
    public void Player_RunsOnLevelIce_IsNotLeftBehind(int percent)
    {
        const byte Ice = 25;
        var start = new Vector3(0, 300, 0);
        using var server = new TestServer(options => options.SampleWorld = () =>
        {
            var world = SmallIsland.Create();
            var plate = world.CreatePrototype(new Dictionary<IntVector, CubeCell> { [default] = new(Ice) }, 8);
            for (int way = 0; way < 2000; way += 8)
                world.CreateModel(WorldObjectType.CubeModel, world.Root.Id, start + new Vector3(way, 0, 0), plate);
            return world;
        });
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        ann.Learn(AvatarAttributeSettingType.SuperSpeed, percent);
        ann.Stand(start);
        ann.Settle();
        var place = start;
        for (int step = 1; step <= 300; step++)
        {
            server.Clock.Pass(200);
            // Twice the learned speed, for 60 seconds in total. With 200 percent, that is four
            // times the walking speed.
            place.X = 2 * MovementSpeeds.Walking * percent / 100 * step / 5;
            ann.ReportPose(place);
            ann.Settle();
        }
        // Checked at the end only. The server may lag for a while, but has to have caught up after
        // 300 steps.
        Assert.Equal(place, server.Ask(QBGameMode.Play, room => room.World.Find(ann.AvatarId)!.Position));
    }

    /// <summary>Players who jump whenever they land keep the speed that an item has given them.</summary>
    /// <param name="interruption">In ms. How long nothing arrives from the player while the effect ends.</param>
    [Theory]
    [InlineData(200)]
    [InlineData(2600)]
    public void Player_JumpsOnAfterEffectEnds_IsNotLeftBehind(int interruption)
    {
        var effect = BodyEffects.All[AvatarModifierPackageType.NinjaRun];
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        var place = server.Ask(QBGameMode.Play, room =>
        {
            // The effect begins once and isn't renewed, while the poses below keep its speed for
            // all 100 steps.
            room.Get<EffectModule>().Begin(ann.Actor, effect.Type);
            return room.World.Find(ann.AvatarId)!.Position;
        });
        for (int step = 0; step < 100; step++)
        {
            // The long step is in the middle, so that poses with the speed of the effect arrive
            // both before and after it.
            int passed = step == 49 ? interruption : 200;
            server.Clock.Pass(passed);
            ann.ReportPose(place += new Vector3(effect.Apply(AvatarModifierEffect.Speed, MovementSpeeds.Walking) * passed / 1000, 0, 0));
            ann.Settle();
        }
        Assert.Equal(place, server.Ask(QBGameMode.Play, room => room.World.Find(ann.AvatarId)!.Position));
    }

    /// <summary>Cheaters could reach 300 m/s by taking such items one after another.</summary>
    [Fact]
    public void Player_TakesSpeedItemsRepeatedly_SpeedsDontAddUp()
    {
        const int Steps = 50;
        var effect = BodyEffects.All[AvatarModifierPackageType.NinjaRun];
        float speed = effect.Apply(AvatarModifierEffect.Speed, MovementSpeeds.Walking);
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        var start = server.Ask(QBGameMode.Play, room => room.World.Find(ann.AvatarId)!.Position);
        for (int item = 0; item < 8; item++)
        {
            server.Ask(QBGameMode.Play, room =>
            {
                room.Get<EffectModule>().Begin(ann.Actor, effect.Type);
                return true;
            });
            // Odd steps go one step of full item speed away from the start, and even steps go
            // back. Ann is thus fast for 20 seconds per item, but is at the start again when the
            // next one begins.
            for (int step = 1; step <= 2 * Steps; step++)
                Move(start + new Vector3(step % 2 * speed / 5, 0, 0));
        }
        // Claims five times the speed of the item for 10 seconds, which comes to 50 times that
        // speed in meters.
        for (int step = 1; step <= Steps; step++)
            Move(start + new Vector3(step * 5 * speed / 5, 0, 0));
        float gone = Vector3.Distance(start, server.Ask(QBGameMode.Play, room => room.World.Find(ann.AvatarId)!.Position));
        // The limit is twice the speed of one item over the same 10 seconds, or 20 times the speed
        // in meters. If eight items added up, she would get farther.
        Assert.InRange(gone, 0, 2 * speed * Steps / 5);

        void Move(Vector3 place)
        {
            server.Clock.Pass(200);
            ann.ReportPose(place);
            ann.Settle();
        }
    }

    /// <summary>While the server moves a player towards an earlier position, the next one is already on its way.</summary>
    [Fact]
    public void Player_BehindWithSlowConnection_NextPositionCounts()
    {
        const int Delay = 1500;
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        var place = server.Ask(QBGameMode.Play, room => room.World.Find(ann.AvatarId)!.Position);
        // The first pose is 500 m away, too far to be reached before the second one arrives. The
        // second puts her back where the server had her at first.
        Report(place + new Vector3(500, 0, 0));
        Report(place);
        Assert.Equal(place, server.Ask(QBGameMode.Play, room => room.World.Find(ann.AvatarId)!.Position));

        void Report(Vector3 there)
        {
            ann.ReportPose(there, ago: Delay);
            ann.Settle();
            // Only half of the delay passes between the reports. The second pose therefore belongs
            // to a moment 750 ms after the first, but 750 ms before the first arrived.
            server.Clock.Pass(Delay / 2);
            ann.Settle();
        }
    }

    /// <summary>However long ago that was, and however far they have moved since then.</summary>
    [Fact]
    public void Player_HasReachedCheckpoint_RespawnsThere()
    {
        Vector3 checkpoint = new(0, 6, 300), away = checkpoint + new Vector3(500, 0, 0);
        using var server = new TestServer(options => options.SampleWorld = () =>
        {
            var world = SmallIsland.Create();
            world.Create(WorldObjectType.CheckPoint, world.Root.Id, checkpoint);
            return world;
        });
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        // She has to be at the checkpoint before she moves away, or there would be nothing to
        // remember.
        ann.Stand(checkpoint);
        ann.Settle();
        server.Ask(QBGameMode.Play, room =>
        {
            // Calls the module directly, 5000 times, instead of sending as many poses. The moves
            // alternate between standing still and going 5 m, all around a place 500 m from the
            // checkpoint.
            for (int step = 0; step < 5000; step++)
                room.Get<RespawnModule>().OnMoved(room.Players[0], new(away, away + new Vector3(step % 2 * 5, 0, 0)));
            return true;
        });
        ann.Stand(away);
        ann.SetMode(SpawnRoleModeType.Dead);
        ann.Settle();
        server.Clock.Pass(4000);
        ann.SetMode(SpawnRoleModeType.Playing);
        ann.ReportPose(checkpoint, TransformPackageType.Teleport);
        ann.Settle();
        // The teleport covers 500 m, so it is accepted only if the server still knows the
        // checkpoint as a place to respawn.
        Assert.Equal(checkpoint, server.Ask(QBGameMode.Play, room => room.World.Find(ann.AvatarId)!.Position));
    }

    /// <summary>The respawn key lets players restart after a second. Many do so whenever they miss a jump.</summary>
    [Theory]
    [InlineData(600)]
    [InlineData(1600)]
    [InlineData(2400)]
    public void Crystals_PlayerRestartsOften_AllCount(int run)
    {
        const int Lives = 60;
        int[] crystals = [];
        // The distance that Ann can walk in the time of one run, so the crystals are just within
        // reach when it ends.
        var way = new Vector3(MovementSpeeds.Walking * run / 1000, 0, 0);
        using var server = new TestServer(options => options.SampleWorld = () =>
        {
            var world = SmallIsland.Create();
            var start = world.Objects.First(thing => thing.StartingTeam == QBTeam.Blue).Position;
            // All crystals are in the same place, one for each life. Their ids are known only
            // after the server has created its world, so the loop below must come later. Ann
            // passes them only if she starts at the point of the blue team.
            crystals = [.. Enumerable.Range(0, Lives).Select(_ => world.Create(WorldObjectType.GamePoint, world.Root.Id, start + way).Id)];
            return world;
        });
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        var start = server.Ask(QBGameMode.Play, room => room.World.Find(ann.AvatarId)!.Position);
        foreach (int crystal in crystals)
        {
            ann.ReportPose(start, TransformPackageType.Teleport);
            ann.SetMode(SpawnRoleModeType.Playing);
            // Takes 3, 8 or 12 steps, depending on the row. In the last one, time equals run and
            // she is at the crystal.
            for (int time = 200; time <= run; time += 200)
            {
                server.Clock.Pass(200);
                ann.ReportPose(start + way * time / run);
                ann.Settle();
            }
            ann.Send(new EnterTriggerBox([crystal, ann.AvatarId]));
            ann.SetMode(SpawnRoleModeType.Dead);
            ann.Settle();
            // One second from death to the next teleport, shorter than the four seconds in the
            // other tests.
            server.Clock.Pass(1000);
        }
        // The last message holds the total. It is 60 only if no life was refused its crystal.
        Assert.Equal(Lives, ann.Received<PlayerPlanetDataChanged>().Last().Progress.HighScoreGamePoints);
    }

    /// <summary>
    /// The server must pass on poses whose times hardly differ, instead of dropping them as
    /// repetitions.
    /// </summary>
    [Fact]
    public void Movement_ReportedWithAlmostTheSameTime_IsSentToOthers()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        var place = server.Ask(QBGameMode.Play, room => room.World.Find(eve.AvatarId)!.Position);
        for (int step = 0; step < 20; step++)
        {
            server.Clock.Pass(200);
            // The clock gains 200 ms per step and the age 199 ms, so the times of the poses are
            // just 1 ms apart. They run from 200 ms to 219 ms after the start, while the place
            // moves on by 1 m each time.
            eve.ReportPose(place += Vector3.UnitX, ago: 199 * step);
            eve.Settle();
        }
        ann.Settle();
        Assert.Equal(place, ann.Received<WorldObjectUpdated>().Last().Position);
    }

    /// <summary>
    /// The two flags contradict each other. Ann must not get the combined value, but the valid mode
    /// sent after it has to arrive.
    /// </summary>
    [Fact]
    public void Mode_PlayingAndHidden_IsRejected()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        eve.SetMode(SpawnRoleModeType.Playing | SpawnRoleModeType.Hidden);
        eve.SetMode(SpawnRoleModeType.Dead);
        eve.Settle();
        ann.Settle();
        // Compares the whole sequence, so an additional change or another order fails as well.
        Assert.Equal([(int)SpawnRoleModeType.Playing, (int)SpawnRoleModeType.Dead],
            ann.Received<WorldObjectRunTimeDataUpdated>().Select(change => change.Data["spawnRoleModeType"]));
    }

    /// <summary>The others used to see a dead player standing, if an effect had ended before a busy client reported it.</summary>
    [Fact]
    public void Values_SomeAreReportedTooLate_OthersCount()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        // One message carries three values. The test has neither begun that effect for Eve nor
        // given her that item, so the first two must be dropped without taking the third with
        // them.
        eve.Send(new UpdateWorldObjectRunTimeData(eve.AvatarId, new()
        {
            { LiveValue.Modifiers, new DataDictionary { { "_Enlarged", (byte)0 } } },
            { LiveValue.CurrentItem, new DataDictionary { [HeldItem.Type] = (int)AvatarItemType.Bazooka } },
            { LiveValue.SpawnRoleModeType, (int)SpawnRoleModeType.Dead },
        }));
        eve.Settle();
        ann.Settle();
        var seen = ann.Received<WorldObjectRunTimeDataUpdated>().Last(change => change.Object == eve.AvatarId).Data;
        // Checks the keys as well as the value, since Ann must not receive the refused values
        // along with the accepted one.
        Assert.Equal([LiveValue.SpawnRoleModeType], seen.Keys);
        Assert.Equal((int)SpawnRoleModeType.Dead, seen[LiveValue.SpawnRoleModeType]);
    }

    // Players near a vehicle may have been thrown by it.
    World WithFlag(Vector3 goal, bool hasVehicle)
    {
        // Besides returning the world, this sets the fields. The flag is at the goal, while the
        // spare role, which belongs to no team, and the vehicle are at the origin. Without the
        // vehicle, ball keeps its earlier value.
        var world = SmallIsland.Create();
        if (hasVehicle)
            ball = world.Create(WorldObjectType.HamsterWheel, world.Root.Id, Vector3.Zero).Id;
        role = RoleBodies.CreateRole(world, Vector3.Zero, Quaternion.Identity, QBTeam.None, body: 2).Id;
        flag = world.Create(WorldObjectType.Flag, world.Root.Id, goal).Id;
        return world;
    }
}
