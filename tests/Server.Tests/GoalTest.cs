/*
 * Plays rounds with simulated clients against a test server and checks when stars, flags, crystals
 * and carried objects count, for whom, and what is saved. A test gives the server a SampleWorld
 * callback, which builds an island and stores the ids of its goals in local variables; these are
 * filled only once the server has made the world. Clients then stand near a goal and report that
 * they reached it, and the server answers with events that the clients collect. Because this takes
 * time, tests let a client settle or wait for an answer before they assert that something did not
 * arrive. Where events don't show enough, they ask the room on the server directly.
 */
using System.Numerics;
using Microsoft.Data.Sqlite;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server.Tests;

/// <summary>
/// Time in these tests moves through server.Clock.Pass, so limits on speed and duration can be
/// checked exactly. Only the test with the lossy connection replaces this clock with the system's.
/// </summary>
public class GoalTest
{
    /// <summary>
    /// In milliseconds: 86,400,000, which fits an int. 26 days are 2,246,400,000 and exceed
    /// int.MaxValue (2,147,483,647), so the tests multiply by 26L to get a long.
    /// </summary>
    const int OneDay = 24 * 60 * 60 * 1000;

    /// <summary>
    /// Many goals are created here and Join puts players here, so that touches are within reach
    /// unless a test moves somebody away.
    /// </summary>
    static readonly Vector3 here = new(0, 10, 0);

    [Fact]
    public void Star_FoundRepeatedly_CountsOncePerTeam()
    {
        // Empty until the server calls SampleWorld, so the ids can be used only after the world
        // exists. The same holds for the ids in the other tests.
        int[] stars = [];
        using var server = new TestServer(options => options.SampleWorld = () => Island(world =>
            stars = [.. Enumerable.Range(0, 3).Select(_ => world.Create(WorldObjectType.CollectibleItem, world.Root.Id, here).Id)]));
        using var ann = Join(server, "Ann", QBTeam.Red);
        using var bob = Join(server, "Bob", QBTeam.Red);
        using var eve = Join(server, "Eve", QBTeam.Blue);
        Touch(ann, stars[0]);
        Touch(ann, stars[0]);
        Touch(bob, stars[0]);
        Touch(eve, stars[0]);
        Touch(bob, stars[1]);
        // Five touches give three counted stars: Ann takes the first for Red, Eve takes it for
        // Blue, and Bob takes the second for Red. Ann's second touch and Bob's touch of the first
        // star add nothing to Red.
        Assert.Equal([ann.Actor, eve.Actor, bob.Actor], Stars(eve));
        // Bob is notified that his team already has the star.
        Assert.Equal([ann.Actor, bob.Actor, eve.Actor],
            bob.Received<CollectiblePickedUp>().Where(taken => taken.Object == stars[0]).Select(taken => taken.Actor));
        // Players can't take anything while they are hidden or too far away.
        eve.SetMode(SpawnRoleModeType.Hidden);
        Touch(eve, stars[1]);
        eve.SetMode(SpawnRoleModeType.Playing);
        eve.Stand(new(500, 10, 0));
        Touch(eve, stars[1]);
        // Still the three from above, so neither of Eve's last two touches of the second star
        // counted for Blue.
        Assert.Equal(3, Stars(ann).Length);

        // Somebody who joins later gets no old events, so the world they receive must tell which
        // teams have taken the star, in the order of taking.
        using (var late = SimulatedClient.Join(server.Server))
            Assert.Equal(["Red", "Blue"], ((DataDictionary)late.World.WorldObjects[stars[0]].RunTimeData["takenByList"]!).Keys);
        // Red now has all three stars, two from Ann and one from Bob, which ends the round.
        Touch(ann, stars[2]);
        eve.Await<WinnerReported>();
        // Ann first looks around, and then has time to read the result.
        Assert.True(eve.Await<GameStateChanged>(change => change.State == QBGameStateType.RoundEnded).Duration > 12_000);

        // Gives the actors of the counted stars in the order in which the client heard of them. It
        // settles first, so that events still on their way are included.
        static int[] Stars(SimulatedClient client)
        {
            client.Settle();
            return [.. client.Received<GameStatUpdated>().Where(change => change.Type == GameStatCounterType.Collectible)
                .Select(change => change.Actor)];
        }
    }

    [Fact]
    public void Player_Rejoins_KeepsStars()
    {
        int[] stars = [];
        using var server = new TestServer(options => options.SampleWorld = () => Island(world =>
        {
            // Nobody sends SetTeam in this test, so the teams come from the server, and Red's
            // starting points are taken away before anybody joins. ToArray finishes the search
            // first, because removing objects while enumerating them could fail.
            foreach (var start in world.Objects.Where(thing => thing.StartingTeam == QBTeam.Red).ToArray())
                world.Remove(start);
            stars = [.. Enumerable.Range(0, 2).Select(_ => world.Create(WorldObjectType.CollectibleItem, world.Root.Id, here).Id)];
        }));
        // Eve stays during the whole test and witnesses both Ann's departure and the win.
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        using (var ann = SimulatedClient.Join(server.Server, "Ann"))
        {
            ann.Stand(here);
            Touch(ann, stars[0]);
        }
        // Ann must be gone before she joins again, or the server would see two sessions of her at
        // once.
        eve.Await<PlayerLeft>();
        using var back = SimulatedClient.Join(server.Server, "Ann");
        // The returning player has a new actor number. The star has to be reported under this
        // number, not under that of the session that took it.
        back.Await<CollectiblePickedUp>(taken => taken.Actor == back.Actor && taken.Object == stars[0]);
        back.Stand(here);
        Touch(back, stars[0]);
        back.Settle();
        // The kept star can't be counted a second time.
        Assert.Empty(back.Received<GameStatUpdated>());
        Touch(back, stars[1]);
        // There are only two stars and Ann took just one since her return, so a win proves that
        // the earlier one still counts.
        eve.Await<WinnerReported>();
    }

    [Fact]
    public void Flag_Reached_EndsRoundAndSavesTime()
    {
        int flag = 0;
        // The flag belongs to Red, so that Eve's report for Blue can be tested against it.
        using var server = new TestServer(options => options.SampleWorld = () => Island(world =>
            flag = world.Create(WorldObjectType.Flag, world.Root.Id, here, data: new() { { "team", (int)QBTeam.Red } }).Id));
        using (var ann = Join(server, "Ann", QBTeam.Red))
        using (var eve = Join(server, "Eve", QBTeam.Blue))
        {
            eve.Send(new ReportCaptureFlag(flag));
            // Waits until the server has handled Eve's report. Without this, the next line could
            // pass merely because nothing had happened yet.
            eve.Ask(new UpdateGold());
            Assert.Empty(ann.Received<GameStatUpdated>());
            ann.Send(new ReportCaptureFlag(flag));
            eve.Await<WinnerReported>();
            // Single makes sure that Eve's own attempt has left no event. A flag's value is a time
            // that replaces the old one, so IsIncrement is false.
            Assert.Equal((ann.Actor, false), eve.Received<GameStatUpdated>().Select(change => (change.Actor, change.IsIncrement)).Single());
        }
        server.Restart();
        // Eve is in the room before Ann, so she is told about Ann's saved time when Ann joins.
        using var first = SimulatedClient.Join(server.Server, "Eve");
        using var again = SimulatedClient.Join(server.Server, "Ann");
        var statistics = new GameStatCounterManager();
        statistics.SetStat(first.Await<GameStatTypeUpdated>().Statistics);
        // Ann has a new actor number and perhaps another team after the restart, so both are taken
        // from her new session. Only the presence of a time is checked, not its length.
        Assert.True(statistics.GetActorCount(GameStatCounterType.Flag, again.JoinAnswer!.Team, again.Actor) > 0);
    }

    [Theory]
    [InlineData(WorldObjectType.Flag)]
    [InlineData(WorldObjectType.CollectibleItem)]
    public void Round_DiskFull_CanBeWon(WorldObjectType type)
    {
        int goal = 0;
        // The Writing callback captures this variable and reads it at each call, so the test can
        // switch the failure on and off while the server runs.
        bool isFull = false;
        using var server = new TestServer(options =>
        {
            // A throw expression is allowed only as part of a larger one, hence the conditional
            // and the discard. Code 13 is SQLite's result for a full disk.
            options.Writing = () => _ = isFull ? throw new SqliteException("Full", 13) : 0;
            options.SampleWorld = () => Island(world =>
                goal = world.Create(type, world.Root.Id, here, data: new() { { "gamePointAmount", 5 } }).Id);
        });
        using var ann = Join(server, "Ann", QBTeam.Red);
        // Set only after joining, so that the failure hits the goal and not the creation of Ann's
        // profile.
        isFull = true;
        if (type == WorldObjectType.Flag)
            ann.Send(new ReportCaptureFlag(goal));
        // Runs for both types. For the flag it follows the report above, and for the star it is
        // what takes it. It also settles, so the goal is handled while writing still fails.
        Touch(ann, goal);
        isFull = false;
        // The winner must be reported although nothing could be saved at that moment.
        ann.Await<WinnerReported>();
    }

    [Theory]
    [InlineData(5000L)]
    // By then, the clock has wrapped around since the round started.
    [InlineData(OneDay * 26L)]
    public void Flag_PlayerJoinedLate_TimeStartsWithJoining(long earlier)
    {
        int flag = 0;
        using var server = new TestServer(options => options.SampleWorld = () => Island(world =>
            flag = world.Create(WorldObjectType.Flag, world.Root.Id, here).Id));
        using var ann = Join(server, "Ann", QBTeam.Red);
        // Only Ann is in the room during this time. It must not become part of Eve's result.
        server.Clock.Pass(earlier);
        using var eve = Join(server, "Eve", QBTeam.Red);
        server.Clock.Pass(300);
        eve.Send(new ReportCaptureFlag(flag));
        // Counts from Eve's arrival: 300 ms, not 5300 in the first case. In the second case, a
        // difference of wrapped clock values must still come out as 300.
        Assert.Equal(300, ann.Await<GameStatUpdated>().Value);
    }

    /// <summary>Clients report touches at the end of a frame. After a long one, fast drivers were too far past the flag.</summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(20, false)]
    public void Flag_PassedInLongFrame_CountsIfItWasOnTheWay(int aside, bool counts)
    {
        int flag = 0, craft = 0;
        using var server = new TestServer(options => options.SampleWorld = () => Island(world =>
        {
            craft = world.Create(WorldObjectType.HoverCraft, world.Root.Id, here).Id;
            // The flag is 40 m ahead of the craft's place and, in the second case, 20 m to the
            // side of its path.
            flag = world.Create(WorldObjectType.Flag, world.Root.Id, here + new Vector3(aside, 0, 40)).Id;
        }));
        using var ann = Join(server, "Ann", QBTeam.Red);
        // Ann takes the driver's seat first, because she reports the craft's positions below and
        // not those of her avatar.
        Assert.Equal(0, ann.Ask(new AttachWorldObjectToSeat(default, Quaternion.Identity, 0, SeatType.Driver, new(craft, ann.AvatarId)))
            .ReturnCode);
        server.Clock.Pass(200);
        // The last position before the long frame is 2 m short of the flag.
        ann.ReportPose(here + new Vector3(0, 0, 38), of: craft);
        ann.Settle();
        server.Clock.Pass(250);
        // The usual report of this frame comes first.
        ann.ReportPose(here + new Vector3(0, 0, 57), of: craft);
        // The craft is now 19 m past the flag, too far for its position alone to count. Together
        // with the report at 38 m, the way leads straight through the flag if aside is 0, but
        // stays 20 m away from it if aside is 20.
        ann.ReportPose(here + new Vector3(0, 0, 59), of: craft);
        ann.Send(new ReportCaptureFlag(flag));
        ann.Settle();
        // Any is false when no time was counted, so one assertion covers both cases.
        Assert.Equal(counts, ann.Received<GameStatUpdated>().Any());
    }

    [Fact]
    public void Flag_ReachedInPlaytest_TimeStartsWithPlaytestAndIsNotSaved()
    {
        int flag = 0;
        using var server = new TestServer(options => options.SampleWorld = () => Island(world =>
            flag = world.Create(WorldObjectType.Flag, world.Root.Id, here).Id));
        using (var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit))
        {
            // In the editor, the avatar for playing is a separate object. Its id comes from the
            // setup, and the messages below must refer to it.
            int play = ann.Setup!.RoleDefaults.spawnRolesDefaultTypeWoIDMap[DefaultSpawnRoleType.DefaultPlayModeSpawnRole];
            // Spent editing, before the playtest. If it counted, the result would be 1300 instead
            // of 300.
            server.Clock.Pass(1000);
            ann.Send(new SetActiveSpawnRole(play));
            // The role must be active and set to Playing, and then stand at the flag, before a
            // report can count.
            ann.Send(new UpdateWorldObjectRunTimeData(play, new() { { "spawnRoleModeType", (int)SpawnRoleModeType.Playing } }));
            ann.Stand(here, play);
            ann.Settle();
            server.Clock.Pass(300);
            ann.Send(new ReportCaptureFlag(flag));
            Assert.Equal(300, ann.Await<GameStatUpdated>().Value);
        }
        using var player = SimulatedClient.Join(server.Server, "Ann");
        player.Settle();
        // A saved time would have been sent to Ann when she joined. Settle gives it the chance to
        // arrive, so its absence means that nothing was saved.
        Assert.Empty(player.Received<GameStatTypeUpdated>());
    }

    /// <summary>Reaching the flag clears the scores, but the best times of earlier rounds count again in the next one.</summary>
    [Fact]
    public void Flag_PlayerRejoinsDuringPause_EverybodyKeepsTimesOfEarlierRounds()
    {
        int flag = 0;
        using var server = new TestServer(options => options.SampleWorld = () => Island(world =>
            flag = world.Create(WorldObjectType.Flag, world.Root.Id, here).Id));
        using var ann = Join(server, "Ann", QBTeam.Red);
        using (var eve = Join(server, "Eve", QBTeam.Blue))
        {
            server.Clock.Pass(300);
            ann.Send(new ReportCaptureFlag(flag));
            eve.Await<WinnerReported>();
            // Starts the next round at once. Eve then has to stand at the flag again before she
            // reports it.
            server.StartRound();
            eve.Stand(here);
            eve.Send(new ReportCaptureFlag(flag));
            // The report of the first round is already there, so waiting for any WinnerReported
            // would not be enough. The second one marks the pause in which Eve leaves and returns.
            eve.Until(() => eve.Received<WinnerReported>().Count() == 2);
        }
        using var back = SimulatedClient.Join(server.Server, "Eve");
        // Ann stayed and gets the times by an event, while Eve gets them with the setup of her new
        // session. Both ways must lead to the same numbers.
        var (seen, sent) = (new GameStatCounterManager(), new GameStatCounterManager());
        seen.SetStat(ann.Await<GameStatTypeUpdated>().Statistics);
        sent.SetStats(back.Setup!.Statistics!);
        // Ann reached the flag 300 ms after joining in the first round. Eve's win in the second
        // must not erase that.
        Assert.Equal((300, 300), (seen.GetActorCount(GameStatCounterType.Flag, QBTeam.Red, ann.Actor),
            sent.GetActorCount(GameStatCounterType.Flag, QBTeam.Red, ann.Actor)));
    }

    [Fact]
    public void TimeAttack_SeveralRuns_OnlyBetterTimesCount()
    {
        int flag = 0;
        using var server = new TestServer(options => options.SampleWorld = () => Island(world =>
            flag = world.Create(WorldObjectType.TimeAttackFlag, world.Root.Id, here, data: new() { { "gamePointAmount", 100 } }).Id));
        using var ann = Join(server, "Ann", QBTeam.Red);
        using var bob = Join(server, "Bob", QBTeam.Red);
        // Gives both players 1100 ms, enough for the honest reports of 900 and 1000 ms.
        server.Clock.Pass(1100);
        // Of these, 0 is no possible time and 60,000 ms is far more than has passed. Ann's 900
        // counts, and so does Bob's 1000, though not for the team.
        Report((ann, 0), (ann, 60_000), (ann, 900), (bob, 1000));
        // 950 is worse than Ann's 900 and gives no event. 800 is better and gives one.
        foreach (int time in (int[])[950, 800])
        {
            StartAgain(ann);
            server.Clock.Pass(time);
            Report((ann, time));
        }
        // The team has the time of its best player.
        ann.Ask(new UpdateGold());
        // The second value tells whether the team's time improved: Bob's 1000 is his own best, but
        // Red already has Ann's 900.
        Assert.Equal([(900, true), (1000, false), (800, true)],
            ann.Received<GameStatUpdated>().Select(change => (change.Value, change.CountsForTeam)));
        // Unlike a normal flag, this one doesn't end the round, so players can try again.
        Assert.Empty(ann.Received<WinnerReported>());
        // The flag's points are given only for the first run.
        Assert.Equal(100, ann.Received<PlayerPlanetDataChanged>().Last().Progress.HighScoreGamePoints);

        // Each run needs a start, and can't be shorter than it really was.
        Report((ann, 700));
        // The 700 above followed a finished run without a new start. This time there is a start,
        // but 7000 ms pass, so 700 ms can't be true either.
        StartAgain(ann);
        server.Clock.Pass(7000);
        Report((ann, 700));
        // Although 700 would beat 800, neither report adds an event to the three from before.
        Assert.Equal(3, ann.Received<GameStatUpdated>().Count());

        // It begins when the player starts to play, however long they were in the lobby.
        ann.SetMode(SpawnRoleModeType.Hidden);
        Appear(ann);
        // Spent hidden. The 600 ms reported below would be refused if these 6000 ms belonged to
        // the run.
        server.Clock.Pass(6000);
        ann.SetMode(SpawnRoleModeType.Playing);
        ann.Settle();
        ann.Stand(here);
        Report((ann, 600));
        Assert.Equal(600, ann.Received<GameStatUpdated>().Last().Value);

        // A run starts when the player is put back to the starting point. Moving to the flag right
        // after that lets the report be made from close by.
        void StartAgain(SimulatedClient player)
        {
            Appear(player);
            player.Stand(here);
            // The server counts from when it receives the position.
            player.Settle();
        }

        // Looks up the starting point on the server, since it depends on the player's team, and
        // reports it as a teleport.
        void Appear(SimulatedClient player) => player.ReportPose(server.Ask(QBGameMode.Play,
            room => room.Get<TeamModule>().StartOf(room.Players.First(other => other.Actor == player.Actor)).Position),
            TransformPackageType.Teleport);

        // Waits for an answer after each report. Ann and Bob have separate connections, so without
        // this their reports could be handled in another order and change which of them counts for
        // the team.
        void Report(params (SimulatedClient, int)[] runs)
        {
            foreach (var (player, time) in runs)
            {
                player.Send(new ReportReachedTimeAttackFlag(time, flag));
                player.Ask(new UpdateGold());
            }
        }
    }

    /// <summary>The flag is 40 m away. After a countdown of three seconds, it takes five seconds to get there.</summary>
    [Theory]
    [InlineData("normally", 3000, 0, 5000, 5000)]
    [InlineData("with a stall at the start", 3000, 2000, 5000, 5000)]
    [InlineData("and reaches the flag with a delay", 3000, 0, 5000, 5000, 2000)]
    [InlineData("before the countdown ends", 100, 0, 2100, 4000)]
    [InlineData("secretly before the countdown ends", 100, 2900, 2100, 3800)]
    [InlineData("and reports a shorter time", 3000, 0, 3000, 4000)]
    [InlineData("and reports a shorter time with a delay", 3000, 0, 3000, 4000, 2000)]
    [InlineData("and loses the connection for some seconds", 3000, 0, 5000, 5000, 5000)]
    [InlineData("and reports a shorter time after an interruption", 3000, 0, 3000, 4000, 5000)]
    [InlineData("and loses the connection for a long time", 3000, 0, 5000, 5000, 9500)]
    [InlineData("and jumps while waiting", 3000, 0, 5000, 5000, 0, 5.1f)]
    [InlineData("and jumps twice as high and in the air while waiting", 3000, 0, 5000, 5000, 0, 24)]
    public void TimeAttack_ReportedTimeTooShort_IsCorrected(string how, int begins, int silence, int says, int least, int late = 0,
        float jump = 0)
    {
        // The player waits for begins ms, walks for 5000 ms and arrives late ms after that. says
        // is the time reported, and least is the shortest that may be counted. Starting after 100
        // ms means arriving at 5100, which a clock that begins after the countdown shows as 2100.
        int flag = 0;
        using var server = new TestServer(options => options.SampleWorld = () => Island(world => flag = world.Create(
            WorldObjectType.TimeAttackFlag, world.Root.Id, StartOf(world) + new Vector3(40, 0, 0)).Id));
        using var player = SimulatedClient.Join(server.Server, "Ann");
        var start = server.Ask(QBGameMode.Play, room => room.Get<TeamModule>().StartOf(room.Players[0]).Position);
        player.ReportPose(start, TransformPackageType.Teleport);
        // While waiting, a jumping player rises evenly to the full height at half of begins and
        // comes down again, for example 5.1 m high after 1500 of 3000 ms.
        for (int time = 0; time <= begins + 5000 + late; time += 100)
        {
            // Meters walked so far: nothing before begins, and no more than the whole way. With 8
            // m/s, a player who began at 3000 is at 8 m after 4000 ms and at 40 m from 8000 ms on.
            float gone = Math.Clamp(time - begins, 0, 5000) * MovementSpeeds.Walking / 1000;
            // Delayed positions arrive together at the end.
            if (time % 200 == 0 && gone > 0 && time > begins + silence && (late == 0 || time < begins + 5000))
                player.ReportPose(start + new Vector3(gone, 0, 0));
            else if (jump > 0 && time <= begins)
                player.ReportPose(start + new Vector3(0, jump * (1 - MathF.Abs(2f * time / begins - 1)), 0));
            // Lets the server handle the position before the clock moves on. Otherwise it could be
            // dated too late.
            player.Settle();
            // Leaves out the last step, so the clock stands exactly at the arrival and not 100 ms
            // after it.
            if (time < begins + 5000 + late)
                server.Clock.Pass(100);
        }
        // Must arrive first.
        player.ReportPose(start + new Vector3(40, 0, 0), TransformPackageType.Stop);
        player.Send(new ReportReachedTimeAttackFlag(says, flag));
        player.Settle();
        // Single also demands that the time is corrected and not thrown away, and that it is
        // counted only once.
        int counted = player.Received<GameStatUpdated>().Single().Value;
        // A time below least must be raised to at least that value: 3000 has to become 4000 or
        // more. Any other must be kept exactly, so that honest players lose nothing through delays
        // or jumps.
        Assert.True(says < least ? counted >= least : counted == says, $"A player who runs {how} has {counted}");
        // The flag is placed while the world is being made, when there is no room to ask for the
        // player's start. The 40 m rely on the room choosing this same starting point.
        static Vector3 StartOf(World world) => Pose.Of(world.Objects.First(thing => thing.StartingTeam != null), world).Position;
    }

    /// <summary>While players wait for a run to begin, they can't walk, but wind, lifts and trampolines still move them.</summary>
    /// <param name="drift">In meters per second.</param>
    /// <param name="duration">In ms. After that, the player stands still and reports nothing.</param>
    [Theory]
    [InlineData(WorldObjectType.WindTurbine, 5, 2.5f, 4000)]
    [InlineData(WorldObjectType.WindTurbine, 10, 20, 2000)]
    [InlineData(WorldObjectType.Blueprint, 4, 3, 4000)]
    public void TimeAttack_PlayerCarriedAwayWhileWaiting_TimeCounts(WorldObjectType type, float strength, float drift, int duration)
    {
        const int Wait = 4000, Run = 5000, Interval = 200;
        int flag = 0;
        // How far the player is carried in total: 10, 40 and 12 m in the three cases. The flag
        // stands 40 m beyond that, which leaves a walk of five seconds.
        float away = drift * duration / 1000;
        using var server = new TestServer(options => options.SampleWorld = () =>
        {
            var world = SmallIsland.Create();
            var place = Pose.Of(world.Objects.First(thing => thing.StartingTeam != null), world).Position;
            flag = world.Create(WorldObjectType.TimeAttackFlag, world.Root.Id, place + new Vector3(away + 40, 0, 0)).Id;
            // A platform is built from one cube and moves along the same axis as the player. The
            // turbine needs only its strength.
            if (type == WorldObjectType.Blueprint)
                MovingPlatform.Create(world, world.CreatePrototype(new Dictionary<IntVector, CubeCell> { [default] = new(1) }, 1), place,
                    Vector3.UnitX, strength);
            else
                world.Create(type, world.Root.Id, place, data: new() { { "windSize", strength } });
            return world;
        });
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        var start = server.Ask(QBGameMode.Play, room => room.Get<TeamModule>().StartOf(room.Players[0]).Position);
        // The second run shows that being carried doesn't spoil the next start. It reports 4998
        // after 4999, because only a better time gives another event.
        for (int run = 1; run <= 2; run++)
        {
            ann.ReportPose(start, TransformPackageType.Teleport);
            ann.Settle();
            // Begins with the first interval, not with 0, because the clock moves before the
            // position is reported.
            for (int time = Interval; time <= Wait + Run; time += Interval)
            {
                server.Clock.Pass(Interval);
                // The clock goes on, but a player at rest sends nothing. This happens only in the
                // second case, from 2200 to 4000 ms.
                if (time > duration && time <= Wait)
                    continue;
                // The distance carried, which stops growing at away, plus the distance walked
                // after the wait. In the second case, that is 40 + 8 = 48 m after 5000 ms.
                float gone = MathF.Min(away, drift * time / 1000) + MathF.Max(0, time - Wait) * MovementSpeeds.Walking / 1000;
                ann.ReportPose(start + new Vector3(gone, 0, 0), time == duration ? TransformPackageType.Stop : default);
                ann.Settle();
            }
            ann.Send(new ReportReachedTimeAttackFlag(Run - run, flag));
            ann.Settle();
            // The reported time must be kept as it is. If the server took the drift for an early
            // start, it would raise the time.
            Assert.Equal(Run - run, ann.Received<GameStatUpdated>().Last().Value);
        }
    }

    /// <summary>Players see that they have taken the crystals, and can't take them again.</summary>
    [Fact]
    public void Crystals_TakenWhileConnectionFails_AllCount()
    {
        const int Seconds = 6;
        int[] crystals = [];
        // The proxy and Thread.Sleep work in real time, so the server needs the real clock here.
        // The crystals lie where the player will be after each second.
        using var server = new TestServer(options => (options.Clock, options.SampleWorld) = (TimeProvider.System, () => Island(world =>
            crystals = [.. Enumerable.Range(1, Seconds)
                .Select(i => world.Create(WorldObjectType.GamePoint, world.Root.Id, PlaceAfter(i)).Id)])));
        // Takes the port from the end of the game address. The client is then given the proxy's
        // address, so its packets pass through the proxy.
        using var proxy = new LossyUdpProxy(int.Parse(server.Server.GameAddress.Split(':')[^1]), loss: 0, shortest: 0, longest: 1);
        using var ann = SimulatedClient.Join(server.Server, "Ann", serverAddress: proxy.Address);
        ann.Stand(here);
        ann.Settle();
        // Raised only now, so that joining and the first position get through undisturbed.
        proxy.Loss = 1;
        for (int second = 1; second <= Seconds; second++)
        {
            Thread.Sleep(1000);
            // Each crystal is reported from its own place, one second after the one before. The
            // messages pile up while no packet gets through.
            ann.ReportPose(PlaceAfter(second), TransformPackageType.Stop);
            ann.Send(new EnterTriggerBox([crystals[second - 1], ann.AvatarId]));
        }
        proxy.Loss = 0;
        ann.Settle();
        // Each crystal is worth one point, so six points mean that none was lost or refused
        // because of its late arrival.
        Assert.Equal(Seconds, ann.Received<PlayerPlanetDataChanged>().Last().Progress.HighScoreGamePoints);

        // A tenth faster than walking, 8.8 m per second, so the server has to allow a little more
        // than the exact speed.
        static Vector3 PlaceAfter(int seconds) => here + new Vector3(1.1f * MovementSpeeds.Walking * seconds, 0, 0);
    }

    [Fact]
    public void Player_ReportsImpossiblePosition_StaysBehind()
    {
        int[] stars = [];
        using var server = new TestServer(options => options.SampleWorld = () => Island(world =>
            stars = [.. Enumerable.Range(1, 12)
                .Select(i => world.Create(WorldObjectType.CollectibleItem, world.Root.Id, here + new Vector3(50 * i, 0, 0)).Id)]));
        using var eve = Join(server, "Eve", QBTeam.Red);
        using var ann = Join(server, "Ann", QBTeam.Red);
        for (int i = 0; i < stars.Length; i++)
        {
            // Jumps 50 m at a time while the clock stands still. The remainder cycles through
            // three packet types, so that none of them lets a jump pass.
            eve.ReportPose(here + new Vector3(50 * (i + 1), 0, 0), (TransformPackageType)(i % 3));
            Touch(eve, stars[i]);
        }
        // One star is tolerated, because the first jump may still lie within what the server
        // allows for delayed messages.
        Assert.InRange(eve.Received<CollectiblePickedUp>().Count(), 0, 1);
        ann.Ask(new UpdateGold());
        // The first star is at 50 m and the second at 100, so other players may see Eve at the
        // first jump's end but no further.
        Assert.DoesNotContain(ann.Received<WorldObjectUpdated>(), report => report.Object == eve.AvatarId && report.Position.X > 60);

        // Players who walk there get the stars, and a pill makes them three times as fast. Eve's reported position is accepted in the end.
        Walk(ann, 8, 5);
        // Ann has walked 40 m. The star at 50 m is still within reach.
        Touch(ann, stars[0]);
        // Ask expects a result from the function that it runs in the room, hence the return value,
        // which nobody uses.
        server.Ask(QBGameMode.Play, room =>
            { room.Get<EffectModule>().Begin(ann.Actor, AvatarModifierPackageType.NinjaRun); return true; });
        // Adds 96 m in four seconds, up to 136 m, close enough for the star at 150. Without the
        // effect, 8 m/s would bring her only to 72 m.
        Walk(ann, 24, 4);
        Touch(ann, stars[2]);
        Assert.Equal([stars[0], stars[2]], ann.Received<CollectiblePickedUp>().Where(taken => taken.Actor == ann.Actor)
            .Select(taken => taken.Object));
        // Eve stops at 100 m and the clock moves by 3000 ms. Now the distance is plausible, so she
        // isn't stuck for good after her impossible reports.
        eve.ReportPose(here + new Vector3(100, 0, 0), TransformPackageType.Stop);
        eve.Settle();
        server.Clock.Pass(3000);
        ann.Await<WorldObjectUpdated>(report => report.Object == eve.AvatarId && report.Position.X == 100);

        // Starts from where the server sees the player, not from the last reported place, and
        // reports five positions per second.
        void Walk(SimulatedClient player, float speed, int seconds)
        {
            var from = server.Ask(QBGameMode.Play, room => room.World.Find(player.AvatarId)!.Position);
            for (int step = 1; step <= 5 * seconds; step++)
            {
                server.Clock.Pass(200);
                player.ReportPose(from + new Vector3(speed * step / 5, 0, 0));
                player.Settle();
            }
        }
    }

    [Fact]
    public void Player_AsFastAsWind_IsAcceptedOnlyNearWind()
    {
        int[] stars = [];
        using var server = new TestServer(options => options.SampleWorld = () => Island(world =>
        {
            // The only wind of this world is at the place where Ann starts.
            world.Create(WorldObjectType.WindTurbine, world.Root.Id, here, data: new() { { "windSize", 20f } });
            stars = [.. Enumerable.Range(0, 12)
                .Select(i => world.Create(WorldObjectType.CollectibleItem, world.Root.Id, here + new Vector3(60 * i, 0, 0)).Id)];
        }));
        using var ann = Join(server, "Ann", QBTeam.Red);
        using var eve = Join(server, "Eve", QBTeam.Red);
        // Ann is blown 120 m away, and walks on. Packets arrive in pairs.
        Go(ann, 60, 2, together: 2);
        // 60 m/s for two seconds lead to 120 m, where the third star is.
        Touch(ann, stars[2]);
        Go(ann, 8, 5);
        Assert.Single(ann.Received<CollectiblePickedUp>());
        // Also at 160 m, after 40 m on foot, the server has the exact reported place, so it
        // doesn't hold Ann back after the flight.
        Assert.Equal(160, PlaceOf(ann));

        // Eve claims to run as fast as the wind where there is none.
        eve.Stand(here + new Vector3(600, 0, 0));
        eve.Settle();
        // Gives Eve enough time to be accepted 600 m away before her run begins.
        server.Clock.Pass(20_000);
        // Eve also hears of Ann's star, so only the difference counts.
        int before = eve.Received<CollectiblePickedUp>().Count();
        Go(eve, -74, 7, touches: true);
        // The run from 600 m to 82 m passes ten stars. At most three may count.
        Assert.InRange(eve.Received<CollectiblePickedUp>().Count() - before, 0, 3);

        void Go(SimulatedClient player, float speed, int seconds, int together = 1, bool touches = false)
        {
            float from = PlaceOf(player);
            for (int step = 1; step <= 5 * seconds; step++)
            {
                server.Clock.Pass(200);
                // With together at 2, odd steps send nothing, and the next even step makes up for
                // them.
                if (step % together != 0)
                    continue;
                // Sends the older position first and marks its age. At step 2, these are step 1
                // with 200 ms and step 2 with 0.
                for (int i = together - 1; i >= 0; i--)
                    player.ReportPose(here + new Vector3(from + speed * (step - i) / 5, 0, 0), ago: 200 * i);
                player.Settle();
                // Picks the star nearest to the claimed place, 60 m apart each: 585.2 / 60 is
                // rounded to 10. Clamping keeps the index within the twelve stars.
                if (touches)
                    Touch(player, stars[Math.Clamp((int)MathF.Round((from + speed * step / 5) / 60), 0, 11)]);
            }
        }

        float PlaceOf(SimulatedClient player) => server.Ask(QBGameMode.Play, room => room.World.Find(player.AvatarId)!.Position.X);
    }

    /// <summary>A jump of 90 m, of which players can run a third in the time that messages may be delayed.</summary>
    [Theory]
    [InlineData(WorldObjectType.WindTurbine, 20f, true)]
    [InlineData(WorldObjectType.WindTurbine, 5f, false)]
    [InlineData(WorldObjectType.Explosives, 0f, true)]
    [InlineData(WorldObjectType.Blueprint, 4f, false)]
    [InlineData(WorldObjectType.Blueprint, 40f, true)]
    [InlineData(WorldObjectType.HamsterWheel, 0f, false)]
    public void Player_NearLauncher_FliesAsFarAsItThrows(WorldObjectType type, float strength, bool isFarEnough)
    {
        using var server = new TestServer(options => options.SampleWorld = () => Island(world =>
        {
            // A strength of 0 means that the object has no such setting, so no data is given. The
            // platform moves upwards at the given speed.
            if (type != WorldObjectType.Blueprint)
                world.Create(type, world.Root.Id, here, data: strength > 0 ? new() { { "windSize", strength } } : null);
            else
                MovingPlatform.Create(world, world.CreatePrototype(new Dictionary<IntVector, CubeCell> { [default] = new(1) }, 1), here,
                    Vector3.UnitY, strength);
        }));
        using var eve = Join(server, "Eve", QBTeam.Red);
        server.Clock.Pass(1000);
        eve.ReportPose(here + new Vector3(90, 0, 0));
        eve.Settle();
        // If the jump is refused, the server has Eve at some other place. Only the exact 90 shows
        // that it was accepted.
        Assert.Equal(isFarEnough, server.Ask(QBGameMode.Play, room => room.World.Find(eve.AvatarId)!.Position.X) == 90);
    }

    /// <summary>The island has wind, vehicles, movers and ice. Players need more than a minute for all crystals.</summary>
    [Fact]
    public void Crystals_PlayerFliesFromOneToTheNext_StayOutOfReach()
    {
        using var server = new TestServer(options => options.SampleWorld = () => WorldFile.LoadIncluded("sample")!);
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        eve.Settle();
        // The places are read once from the server, in world coordinates, so that Eve can fly
        // straight to them.
        var (place, crystals) = server.Ask(QBGameMode.Play, room => (room.World.Find(eve.AvatarId)!.Position,
            room.World.Objects.Where(thing => thing.WorldObjectType is WorldObjectType.GamePoint or WorldObjectType.GamePointChest)
                .ToDictionary(crystal => crystal.Id, crystal => Pose.Of(crystal, room.World).Position)));
        // With too few crystals, the limit at the end would be met by a player who took nearly all
        // of them.
        Assert.InRange(crystals.Count, 10, 100);
        while (crystals.Count > 0)
        {
            // The nearest one from the last place, which is the best chance to take something
            // before the server holds Eve back.
            var (crystal, goal) = crystals.MinBy(crystal => Vector3.Distance(crystal.Value, place));
            crystals.Remove(crystal);
            // About 80 m/s.
            for (var from = place; place != goal;)
            {
                // Moves 8 m per 100 ms. The last step lands exactly on the goal, which the loop's
                // comparison needs in order to end. from stays fixed, so the direction doesn't
                // change on the way.
                place = Vector3.Distance(place, goal) < 8 ? goal : place + 8 * Vector3.Normalize(goal - from);
                server.Clock.Pass(100);
                eve.ReportPose(place);
                eve.Settle();
            }
            Touch(eve, crystal);
        }
        // Each crystal that counts changes the score once. A few near the start are within honest
        // reach, but the rest must be refused.
        Assert.InRange(eve.Received<PlayerPlanetDataChanged>().Count(), 1, 3);
    }

    /// <param name="since">
    /// In meters. Players aren't revived on ice, springs or movers. Those who had crossed a lot of it couldn't take anything for a while.
    /// </param>
    [Theory]
    [InlineData(0)]
    [InlineData(500)]
    public void Player_FallsOffWorld_ContinuesWhereTheyStood(int since)
    {
        using var server = new TestServer();
        using var ann = Join(server, "Ann", QBTeam.Red);
        Vector3 safe = here + new Vector3(20, 0, 0), edge = safe;
        Step(safe);
        // With 500, this makes 250 steps of 2 m, at 10 m/s. With 0, the player falls from the safe
        // place itself.
        for (int gone = 0; gone < since; gone += 2)
            Step(edge += new Vector3(2, 0, 0));
        for (int fallen = 1; fallen < 400; fallen++)
        {
            // The player dies after 90 m but keeps reporting the fall, down to almost 4 km. None
            // of this may count against the revival.
            if (fallen == 10)
                ann.SetMode(SpawnRoleModeType.Dead);
            Step(edge - new Vector3(0, 10 * fallen, 0));
        }
        ann.SetMode(SpawnRoleModeType.Playing);
        Step(safe);
        // The return takes a single step of 200 ms, from far below. It must be accepted at once,
        // not after the time that such a distance would need.
        Assert.Equal(safe, server.Ask(QBGameMode.Play, room => room.World.Find(ann.AvatarId)!.Position));

        // The clock moves before each report, so positions are 200 ms apart for the server.
        void Step(Vector3 place)
        {
            server.Clock.Pass(200);
            ann.ReportPose(place);
            ann.Settle();
        }
    }

    [Fact]
    public void Crystals_TakenRepeatedly_CountOncePerRoundAndAreSaved()
    {
        int crystal = 0, chest = 0;
        using var server = new TestServer(options => options.SampleWorld = () => Island(world =>
        {
            crystal = world.Create(WorldObjectType.GamePoint, world.Root.Id, here).Id;
            chest = world.Create(WorldObjectType.GamePointChest, world.Root.Id, here).Id;
        }));
        using (var ann = Join(server, "Ann", QBTeam.Red))
        {
            Touch(ann, crystal);
            Touch(ann, crystal);
            Touch(ann, chest);
            // The crystal gives 1 point and the chest 30. The second touch of the crystal gives no
            // event.
            Assert.Equal([1, 31], ann.Received<PlayerPlanetDataChanged>().Select(change => change.Progress.HighScoreGamePoints));
            // Neither changing teams nor another session gives the chest again.
            foreach (var team in new[] { QBTeam.Red, QBTeam.Blue, QBTeam.Red })
            {
                ann.Send(new SetTeam(team));
                Touch(ann, chest);
            }
            using (var again = Join(server, "Ann", QBTeam.Red))
                Touch(again, chest);
            // Read from the server, because the second session might have changed the score
            // without telling this client.
            Assert.Equal(31, server.Ask(QBGameMode.Play, room => room.Get<TierModule>().ProgressOf(room.Players[0]).HighScoreGamePoints));
            // The new round makes both available again, so 1 and 30 points can be added.
            server.StartRound();
            using (var window = SimulatedClient.Join(server.Server, "Ann"))
            {
                Touch(ann, crystal);
                // Another window of the same player learns which crystal is gone, so that it
                // doesn't offer it again.
                Assert.Equal([crystal], window.Await<CrystalsTaken>().Objects);
            }
            // Clients of older versions show an error when they receive an unknown event.
            using (var older = new SimulatedClient(server.Server.CreateSessionPackage(new() { Player = "Ann" })) { IsLoading = true })
            {
                // This client is created directly and goes through the steps of joining by itself:
                // it waits for the join code, asks to synchronize and waits until it plays.
                older.Until(() => older.JoinCode != null);
                older.Send(new Syncronize());
                older.Until(() => older.IsPlaying);
                Touch(ann, chest);
                older.Settle();
                Assert.Empty(older.Received<CrystalsTaken>());
            }
            // 31 from the first round, 1 for the crystal and 30 for the chest.
            Assert.Equal(62, ann.Received<PlayerPlanetDataChanged>().Last().Progress.HighScoreGamePoints);
        }
        server.Restart();
        using var later = SimulatedClient.Join(server.Server, "Ann");
        // After the restart, the score can come only from what was saved.
        Assert.Equal(62, later.Await<GamePassProgressionSent>().Progression!.PlayerPlanetData.HighScoreGamePoints);
    }

    [Fact]
    public void Crystals_RespawnTimePassed_CountAgain()
    {
        int crystal = 0;
        using var server = new TestServer(options => options.SampleWorld = () => Island(world =>
            crystal = world.Create(WorldObjectType.GamePoint, world.Root.Id, here, data: new() { { "respawnTime", 10 } }).Id));
        using var ann = Join(server, "Ann", QBTeam.Red);
        // The second take counts although the message about the first one was late. But the time that it saves doesn't add up.
        foreach (long pause in (long[])[0, 5000, 3000, 8000, 2000, 26L * OneDay])
        {
            // The takes happen at 0, 5, 8, 16 and 18 seconds, and then 26 days later. Those at 5
            // and 16 don't count.
            server.Clock.Pass(pause);
            Touch(ann, crystal);
        }
        // The take at 8 s is accepted two seconds early. The one at 16 s is again eight seconds
        // after the last, but would be four seconds early against a respawn every ten. At 18 s it
        // is two seconds again.
        Assert.Equal([1, 2, 3, 4], ann.Received<PlayerPlanetDataChanged>().Select(change => change.Progress.HighScoreGamePoints));
    }

    [Fact]
    public void Crystals_TakenMoreOftenThanTheyReappear_DoNotCount()
    {
        int crystal = 0;
        using var server = new TestServer(options => options.SampleWorld = () => Island(world =>
            crystal = world.Create(WorldObjectType.GamePoint, world.Root.Id, here, data: new() { { "respawnTime", 1 } }).Id));
        using var ann = Join(server, "Ann", QBTeam.Red);
        for (int time = 0; time < 10_000; time += 250)
        {
            Touch(ann, crystal);
            server.Clock.Pass(250);
        }
        // Forty touches in ten seconds, but the crystal returns only once per second. One more
        // point is allowed for the tolerance.
        Assert.InRange(ann.Received<PlayerPlanetDataChanged>().Last().Progress.HighScoreGamePoints, 10, 11);
    }

    [Fact]
    public void Carrier_TakesAnotherObject_DropsCopyOfTheFirst()
    {
        var (crown, sword) = (0, 0);
        using var server = new TestServer(options => options.SampleWorld = () => Island(world =>
            (crown, sword) = (Quest(world, here), Quest(world, here))));
        using var ann = Join(server, "Ann", QBTeam.Red);
        using var bob = Join(server, "Bob", QBTeam.Red);
        using var eve = Join(server, "Eve", QBTeam.Blue);
        Touch(ann, crown);
        Touch(ann, sword);
        Drop(ann);
        // The event lists several objects. The second is the copy that lies on the ground.
        int copy = eve.Await<TempWorldObjectCloned>().Objects[1];
        // Copies can't be moved.
        ann.ReportPose(here * 5, of: copy);
        ann.Settle();
        // The copy must remain where it was dropped, although Ann has reported it 40 m higher.
        Assert.Equal(here, server.Ask(QBGameMode.Play, room => room.World.Find(copy)!.Position));
        Touch(bob, copy);
        // The original is available again, even while a player has the copy.
        Touch(eve, crown);
        Drop(bob);
        eve.Ask(new UpdateGold());
        // Ann touched the sword while she still had the crown. Her Pickup of the sword comes only
        // after the crown is back to Listening, which means that the drop completes the exchange.
        // Bob's copy causes no state change of the crown.
        Assert.Equal([(crown, PickupItemState.Pickup), (crown, PickupItemState.Listening), (sword, PickupItemState.Pickup),
            (crown, PickupItemState.Pickup)],
            eve.Received<PickupItemStateChanged>().Select(change => (change.Object, change.State)));
        // One copy from Ann and one from Bob, who dropped the copy that he had taken.
        Assert.Equal(2, eve.Received<TempWorldObjectCloned>().Count());

        // The rate and the distance of drops are limited.
        for (int i = 0; i < 20; i++)
        {
            // The clock stands still during these twenty attempts. The first drop is also 40 m
            // away from the player.
            Touch(ann, sword);
            ann.Send(new CloneTempWorldObjectWithOriginalReference(sword, 0, true, false, false, i == 0 ? here * 5 : here,
                Quaternion.Identity));
        }
        ann.Ask(new UpdateGold());
        // This includes the copies from before the loop, so only a few of the twenty drops
        // succeed, but at least one does.
        Assert.InRange(ann.Received<TempWorldObjectCloned>().Count(), 3, 6);

        // Names the crown as the original for both players, also for Bob, who carries only a copy
        // of it.
        void Drop(SimulatedClient carrier)
        {
            carrier.Send(new CloneTempWorldObjectWithOriginalReference(crown, 0, true, false, false, here, Quaternion.Identity));
            carrier.Ask(new UpdateGold());
        }
    }

    /// <summary>The player used to keep an object that couldn't be delivered.</summary>
    [Fact]
    public void Carrier_ServerRejectsItem_HasEmptyHands()
    {
        int crown = 0;
        using var server = new TestServer(options => options.SampleWorld = () => Island(world => crown = Quest(world, here)));
        using var ann = Join(server, "Ann", QBTeam.Red);
        using var bob = Join(server, "Bob", QBTeam.Red);
        // The client was busy. Players keep the object, unless somebody else has taken it meanwhile.
        Touch(ann, crown);
        // Ann never reports the object in her hand, so the server frees it and Bob can take it.
        WaitUntilFree();
        Touch(bob, crown);
        Hold(AvatarItemType.CollectTheItemCollectable);
        // Bob has the crown by now, so Ann's late claim is answered with an empty hand.
        Assert.Equal([AvatarItemType.Hand], Corrections());
        WaitUntilFree();
        Touch(ann, crown);
        WaitUntilFree();
        Hold(AvatarItemType.CollectTheItemCollectable);
        // Corrections lists them from the beginning, so a single entry means that this second
        // claim was accepted: nobody took the crown in between.
        Assert.Single(Corrections());
        bob.Settle();
        // The others must see Ann as the carrier again, although the server had already freed the
        // object.
        Assert.Equal(new(PickupItemState.Pickup, crown, ann.Actor), bob.Received<PickupItemStateChanged>().Last());

        // The client drops the object for a gun that another player has taken.
        ann.Send(new CloneTempWorldObjectWithOriginalReference(crown, 0, true, false, false, here, Quaternion.Identity));
        Hold(AvatarItemType.SixShooter);
        Assert.Equal([AvatarItemType.Hand, AvatarItemType.Hand], Corrections());

        // Passes four seconds and then polls the room until no player carries anything.
        void WaitUntilFree()
        {
            server.Clock.Pass(4000);
            ann.Until(() => server.Ask(QBGameMode.Play, room => !room.Players.Any(room.Get<DeliveryModule>().Carries)));
        }

        // Reports the item in the avatar's hand, as a client does after it has picked something
        // up.
        void Hold(AvatarItemType item)
        {
            ann.Send(new UpdateWorldObjectRunTimeData(ann.AvatarId,
                new() { { LiveValue.CurrentItem, new DataDictionary { [HeldItem.Type] = (int)item } } }));
            ann.Settle();
        }

        // Item changes of Ann's avatar that the server sent back to her, oldest first. The list
        // grows during the test, so assertions compare it as a whole.
        AvatarItemType[] Corrections() => [.. ann.Received<WorldObjectRunTimeDataUpdated>()
            .Where(change => change.Object == ann.AvatarId)
            .Select(change => HeldItem.ReadType((DataDictionary)change.Data[LiveValue.CurrentItem]!)!.Value)];
    }

    /// <summary>
    /// Returns the id of the innermost part, which players touch and carry, and not that of the
    /// quest around it.
    /// </summary>
    internal static int Quest(World world, Vector3 place)
    {
        var quest = world.CreateWithParts(ObjectKinds.Of(WorldObjectType.CollectTheItem), world.Root.Id, place,
            part => ItemModels.Of(world, part));
        return world.PartOf(world.PartOf(quest, "CollectTheItemCollectable"), "CollectableInstance").Id;
    }

    /// <summary>
    /// Makes a new world at each call and lets add place its objects before the server gets it.
    /// </summary>
    static World Island(Action<World> add)
    {
        var world = SmallIsland.Create();
        add(world);
        return world;
    }

    /// <summary>
    /// The team is set before the player stands at here, so that a change of team can't move them
    /// away afterwards. Settling makes sure that the server knows both before the test goes on.
    /// </summary>
    static SimulatedClient Join(TestServer server, string name, QBTeam team)
    {
        var client = SimulatedClient.Join(server.Server, name);
        client.Send(new SetTeam(team));
        client.Stand(here);
        client.Settle();
        return client;
    }

    /// <summary>
    /// Only claims that the avatar has touched the thing; the server decides whether it counts.
    /// After settling, its answer can be checked.
    /// </summary>
    static void Touch(SimulatedClient client, int thing)
    {
        client.Send(new EnterTriggerBox([thing, client.AvatarId]));
        client.Settle();
    }
}
