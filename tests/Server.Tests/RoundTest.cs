/*
 * Checks how rounds begin and end, who scores, and which team and score players have after they
 * change teams or come back. Most tests build their world with Island, which adds a winning
 * condition or a timer to the small sample island. Simulated clients then play on a test server:
 * Die reports who killed whom, and Await waits for the resulting event. Before a test claims that
 * something did not happen, it usually waits for the answer to a harmless request such as
 * UpdateGold, so that earlier events have arrived. Scores are read by decoding the statistics that
 * a joining client receives, and server.Clock.Pass moves the server's time forward.
 */
using System.Numerics;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server.Tests;

public class RoundTest
{
    /// <summary>Clients need these in this order to determine the winner.</summary>
    static readonly QBEventCodes[] end = [QBEventCodes.UpdateGameStat, QBEventCodes.PostWinnerReport, QBEventCodes.GameStateChange];

    [Fact]
    public void KillLimit_Reached_EndsTheRound()
    {
        // Two kills end the round, so the test can look at the score after the first and at the
        // end after the second.
        using var server = new TestServer(options => options.SampleWorld = () => Island(KillLimit(2)));
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        Assert.Equal(QBGameStateType.Round, ann.Setup!.RoundState);
        eve.Die(ann);
        // Killing oneself doesn't count. Of the three deaths before the next check, just the first
        // one adds a point.
        eve.Die(eve);
        // Two clients with the same account can't score by killing each other.
        using (var twin = SimulatedClient.Join(server.Server, "Ann"))
            twin.Die(ann);
        // Ann's answer comes after the events caused by the deaths, so a wrongly counted one would
        // show up in the next line.
        ann.Ask(new UpdateGold());
        Assert.Single(ann.Received<GameStatUpdated>());

        // Players who join late receive the score.
        using var late = SimulatedClient.Join(server.Server, "Late");
        var statistics = new GameStatCounterManager();
        // The statistics arrive as bytes. The manager decodes them and looks up a score by type,
        // team and actor.
        statistics.SetStats(late.Setup!.Statistics!);
        Assert.Equal(1, statistics.GetActorCount(GameStatCounterType.Kill, ann.JoinAnswer!.Team, ann.Actor));

        eve.Die(ann);
        // Late joined during the round, so the first change of state that she hears of is its end.
        var over = late.Await<GameStateChanged>();
        Assert.Equal((QBGameStateType.RoundEnded, true), (over.State, over.Duration > 3000));
        // Keeps the three relevant codes from everything that Late has heard. Equality checks
        // their order and also that each one came exactly once, which works because she joined
        // after the first kill.
        Assert.Equal(end, late.Events.Select(heard => heard.Code).Where(end.Contains));

        // Nothing counts until the next round, which starts from zero.
        eve.Die(ann);
        late.Ask(new UpdateGold());
        // Late has heard of the second kill but must not hear of this one, since it happened after
        // the round.
        Assert.Single(late.Received<GameStatUpdated>());
        ann.Ask(new UpdateGold());
        // Ann's progress has changed twice by the end of the round. The kill in the pause must not
        // add a third change.
        Assert.Equal(2, ann.Received<PlayerPlanetDataChanged>().Count());
        server.StartRound();
        late.Await<GameStateChanged>(change => change.State == QBGameStateType.Round);
        eve.Die(ann);
        // The new kill makes the score 1 of 2. Had the old score of 2 survived, this kill would
        // have ended the round again, and Late would have received a second winner below.
        late.Until(() => late.Received<GameStatUpdated>().Count() == 2);
        late.Ask(new UpdateGold());
        Assert.Single(late.Received<WinnerReported>());
    }

    /// <summary>Builders who tried out their game in two windows believed that its winning condition was broken.</summary>
    [Fact]
    public void KillLimit_OnePlayerInTwoWindows_EndsTheRoundWithoutCrystals()
    {
        using var server = new TestServer(options => options.SampleWorld = () => Island(KillLimit(1)));
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var twin = SimulatedClient.Join(server.Server, "Ann");
        // Unlike in the test above, where Eve plays too, both clients belong to Ann here, and the
        // kill counts.
        twin.Die(ann);
        ann.Await<WinnerReported>();
        ann.Ask(new UpdateGold());
        // The winner is reported, but Ann's progress stays as it was. Otherwise, a player could
        // earn crystals with a second window.
        Assert.Empty(ann.Received<PlayerPlanetDataChanged>());
    }

    /// <summary>This ended the game for everybody.</summary>
    [Fact]
    public void Round_StartsWhilePlayerIsLoading_IncludesEverybody()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var loading = new SimulatedClient(server.Server.CreateSessionPackage(new() { Player = "Bob" })) { IsLoading = true };
        // The join code shows that the server has let Bob in. He hasn't asked for the state of the
        // game yet, so the round starts between these two steps.
        loading.Until(() => loading.JoinCode != null);
        server.StartRound();
        ann.Await<GameStateChanged>(change => change.State == QBGameStateType.Round);
        loading.Send(new Syncronize());
        loading.Until(() => loading.Setup != null);
        // Bob gets the state from his setup and not from an event, so it has to describe the round
        // that started meanwhile.
        Assert.Equal(QBGameStateType.Round, loading.Setup!.RoundState);
    }

    [Fact]
    public void Oculus_Defeated_CountsAndGivesCrystals()
    {
        // The id is known once the server has called the function that builds its world, and the
        // lambda stores it here for the hit below.
        int oculus = 0;
        using var server = new TestServer(options => options.SampleWorld = () => Island(world =>
        {
            // The limit of 2 lies above the single defeat in this test, so the 7 points are for
            // the defeat and not for winning the round.
            world.Create(WorldObjectType.OculusKillLimit, world.Root.Id, new(0, 30, 0),
                data: new() { { "killLimit", 2 }, { "gamePointAmount", 7 } });
            oculus = world.CreateWithParts(ObjectKinds.Of(WorldObjectType.AdvancedGhost), world.Root.Id, new(0, 20, 0),
                part => ItemModels.Of(world, part)).Id;
        }));
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        // Ann stands exactly where the ghost was created and gets the weapon before she reports
        // the hit.
        ann.Stand(new(0, 20, 0));
        server.Arm(ann, AvatarItemType.RailGun);
        ann.Send(new CallWorldObject(oculus,
            new ParameterTable { { 0, new InteractionData(InteractionPackageType.RailGunHit).ToByteArray() } }));
        Assert.Equal(GameStatCounterType.OculusKill, ann.Await<GameStatUpdated>().Type);
        ann.Settle();
        // Settle comes first so that the last change of progress is really the final one.
        Assert.Equal(7, ann.Received<PlayerPlanetDataChanged>().Last().Progress.HighScoreGamePoints);
    }

    [Fact]
    public void Team_PlayerChangesTeam_KeepsTheirPoints()
    {
        using var server = new TestServer(options => options.SampleWorld = () => Island(KillLimit(3)));
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var bob = SimulatedClient.Join(server.Server, "Bob");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        // Ann and Bob play together against Eve. Waiting for each answer makes sure that the teams
        // are set before the first kill.
        foreach (var (player, team) in new[] { (ann, QBTeam.Red), (bob, QBTeam.Red), (eve, QBTeam.Blue) })
        {
            player.Send(new SetTeam(team));
            player.Ask(new UpdateGold());
        }
        eve.Die(ann);
        eve.Die(bob);
        // Red has two of the three points it needs, one from Ann and one from Bob.
        Assert.Empty(eve.Received<WinnerReported>());
        // The team keeps the points that Bob has earned for it.
        bob.Send(new SetTeam(QBTeam.Blue));
        eve.Await<TeamSet>(change => change.Actor == bob.Actor && change.Team == QBTeam.Blue);
        using (var late = SimulatedClient.Join(server.Server))
        {
            var statistics = new GameStatCounterManager();
            statistics.SetStats(late.Setup!.Statistics!);
            // The points of the team and of its players are counted separately: red still has 2,
            // while Bob has 0 in red after leaving it.
            Assert.Equal((2, 0), (statistics.GetTeamCount(GameStatCounterType.Kill, QBTeam.Red),
                statistics.GetActorCount(GameStatCounterType.Kill, QBTeam.Red, bob.Actor)));
        }
        // This is the third point for red. If Bob had taken his with him, red would have 2 now and
        // nobody would win.
        eve.Die(ann);
        eve.Await<WinnerReported>();
    }

    /// <summary>The client kept a team that the server had rejected, so the player couldn't hit anybody anymore.</summary>
    [Fact]
    public void Team_PlayerChangesItTooOften_ClientLearnsWhichOneCounts()
    {
        using var server = new TestServer(options => options.SampleWorld = () => Island(KillLimit(3)));
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var bob = SimulatedClient.Join(server.Server, "Bob");
        // The colors alternate from red at 0 to red at 20, which makes 11 requests for red and 10
        // for blue in quick succession.
        for (int i = 0; i < 21; i++)
            ann.Send(new SetTeam(i % 2 == 0 ? QBTeam.Red : QBTeam.Blue));
        ann.Settle();
        bob.Settle();
        // Bob learns the team that the server has settled on, and Ann's last event has to agree
        // with it, even if her last request was rejected.
        Assert.Equal(bob.Received<TeamSet>().Last(), ann.Received<TeamSet>().Last());
        // Each request is answered with a team, whether it was accepted or not. If Ann was red
        // from the start, the first request changes nothing and has no answer, so 20 are enough.
        Assert.Equal(21, ann.Received<TeamSet>().Count() + (ann.JoinAnswer!.Team == QBTeam.Red ? 1 : 0));
    }

    [Fact]
    public void SpawnPoint_ForEverybody_CreatesNoTeam()
    {
        using var server = new TestServer(options => options.SampleWorld = () => Island(world =>
        {
            // Replaces the red start with one for everybody, so that blue is the only color left.
            world.Remove(world.Objects.First(start => start.WorldObjectType == WorldObjectType.SpawnPointRed));
            world.Create(WorldObjectType.SpawnPoint, world.Root.Id, default);
            KillLimit(2)(world);
        }));
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var bob = SimulatedClient.Join(server.Server, "Bob");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        // Ann and Bob get one kill each. Together they would reach the limit of 2, so a missing
        // winner shows that they don't share a team.
        eve.Die(ann);
        eve.Die(bob);
        eve.Until(() => eve.Received<GameStatUpdated>().Count() == 2);
        Assert.Empty(eve.Received<WinnerReported>());
        // This is Bob's second kill, and he wins on his own.
        eve.Die(bob);
        eve.Await<WinnerReported>();
    }

    [Fact]
    public void Team_LastSpawnPointRemoved_PlayersChangeTeam()
    {
        using var server = new TestServer(options => options.SampleWorld = SmallIsland.Create);
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        // Ann has to be red before the red start goes away, since she may have joined as blue.
        ann.Send(new SetTeam(QBTeam.Red));
        ann.Await<TeamSet>(change => change.Team == QBTeam.Red);
        ann.Ask(new UnregisterWorldObject(ann.World.WorldObjects.Values.First(
            start => start.WorldObjectType == WorldObjectType.SpawnPointRed).Id));
        // The answer to the removal has already arrived, so the server's own list of players shows
        // the result. Ann moves to the team that still has a start.
        Assert.Equal(QBTeam.Blue, server.Ask(QBGameMode.Edit, room => room.Players.Single().Team));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Player_Rejoins_KeepsTeamAndScore(bool isNoticed)
    {
        using var server = new TestServer(options => options.SampleWorld = () => Island(KillLimit(5)));
        // Bob plays through a proxy that loses and delays nothing. Closing it cuts his connection
        // without a goodbye to the server, which Dispose on the client can't imitate.
        using var proxy = new LossyUdpProxy(int.Parse(server.Server.GameAddress.Split(':')[^1]), loss: 0, shortest: 0, longest: 0);
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var bob = SimulatedClient.Join(server.Server, "Bob", serverAddress: proxy.Address);
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        Assert.Equal((QBTeam.Blue, QBTeam.Red), (Team(ann), Team(bob)));
        // Bob earns two points for red, which are expected again after his return.
        ann.Die(bob);
        ann.Die(bob);
        // A new player would now join Ann's team.
        eve.Send(new SetTeam(QBTeam.Red));
        eve.Settle();

        if (isNoticed)
        {
            bob.Dispose();
            ann.Await<PlayerLeft>(gone => gone.Actor == bob.Actor);
        }
        else
        {
            // Nobody is told that Bob is gone, so there is no event to wait for. The pause is in
            // real time, because the proxy and the connection don't follow the server's clock.
            proxy.Dispose();
            Thread.Sleep(3500);
        }
        // The first attempt fails while the client is still loading.
        using (var loading = new SimulatedClient(server.Server.CreateSessionPackage(new() { Player = "Bob" })) { IsLoading = true })
            loading.Until(() => loading.JoinCode == 0);
        using var back = SimulatedClient.Join(server.Server, "Bob");
        Assert.Equal(QBTeam.Red, Team(back));
        // Ann, Eve and the new Bob are left. Neither his lost connection nor the failed attempt
        // may remain as another player.
        Assert.Equal(3, server.Ask(QBGameMode.Play, room => room.Players.Count));
        // The others receive the same score.
        ann.Settle();
        var standings = new GameStatCounterManager();
        // Checks the score in Bob's setup and the one that Ann was sent. Her event lacks the first
        // four bytes that SetStats expects, so they are put in front of it.
        foreach (byte[] statistics in new[] { back.Setup!.Statistics!,
            [0, 0, 0, 1, .. ann.Received<GameStatTypeUpdated>().Last().Statistics] })
        {
            // Without clearing, the values from Bob's setup could hide a mistake in Ann's.
            standings.ClearStats();
            standings.SetStats(statistics);
            // The points have to belong to the actor of the new connection, since clients look
            // them up by that number.
            Assert.Equal((2, 2), (standings.GetActorCount(GameStatCounterType.Kill, QBTeam.Red, back.Actor),
                standings.GetTeamCount(GameStatCounterType.Kill, QBTeam.Red)));
        }

        static QBTeam Team(SimulatedClient player) => player.JoinAnswer!.Team;
    }

    /// <summary>Players who leave on purpose want to see the new version. Otherwise their friends and their score matter more.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Player_ReturnsAfterNewVersion_JoinsOthersIfConnectionFailed(bool hasFailed)
    {
        using var server = new TestServer(options => options.SampleWorld = () => Island(KillLimit(5)));
        int port = int.Parse(server.Server.GameAddress.Split(':')[^1]);
        using var proxy = new LossyUdpProxy(port, loss: 0, shortest: 0, longest: 0);
        // Cid has his own proxy, because he joins another version of the world than Bob and loses
        // his connection separately.
        using var cidProxy = new LossyUdpProxy(port, loss: 0, shortest: 0, longest: 0);
        using var owner = SimulatedClient.Join(server.Server, "Owner", QBGameMode.Edit);
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var bob = SimulatedClient.Join(server.Server, "Bob", serverAddress: proxy.Address);
        ann.Die(bob);
        Assert.Equal(0, owner.Ask(new PublishPlanet(false)).ReturnCode);
        ann.Await<WorldRepublished>();
        // After this minute, Cid gets the new version, where he is alone, instead of joining Ann
        // and Bob.
        server.Clock.Pass(61_000);
        using var cid = SimulatedClient.Join(server.Server, "Cid", serverAddress: cidProxy.Address);
        Assert.Empty(cid.Setup!.Players!);
        // Players who missed the first notice would never meet Cid.
        ann.Until(() => ann.Received<WorldRepublished>().Count() == 2);
        // Publishes a third version. Ann and Bob are still in the first one and Cid is in the
        // second.
        Assert.Equal(0, owner.Ask(new PublishPlanet(false)).ReturnCode);
        if (hasFailed)
        {
            proxy.Dispose();
            cidProxy.Dispose();
            Thread.Sleep(3500);
            // The first attempt fails while the client is still loading.
            using var loading = new SimulatedClient(server.Server.CreateSessionPackage(new() { Player = "Bob" })) { IsLoading = true };
            loading.Until(() => loading.JoinCode == 0);
            // Cid was alone, and would stay so in the old version.
            using var cidBack = SimulatedClient.Join(server.Server, "Cid");
            using var visitor = SimulatedClient.Join(server.Server);
            // A new visitor comes to the latest version, so meeting Cid there shows that he wasn't
            // sent back to the second one.
            Assert.True(visitor.Setup!.Players!.ContainsKey(cidBack.Actor));
        }
        else
        {
            bob.Dispose();
            ann.Await<PlayerLeft>(gone => gone.Actor == bob.Actor);
        }
        using var back = SimulatedClient.Join(server.Server, "Bob");
        // After a failed connection, Bob meets Ann again in the first version. If he left on
        // purpose, he gets the latest one, where she isn't.
        Assert.Equal(hasFailed, back.Setup!.Players!.ContainsKey(ann.Actor));
        var standings = new GameStatCounterManager();
        standings.SetStats(back.Setup.Statistics!);
        // His point from the first version counts if he returns there. A different version starts
        // without it.
        Assert.Equal(hasFailed ? 1 : 0, standings.GetActorCount(GameStatCounterType.Kill, back.JoinAnswer!.Team, back.Actor));
    }

    /// <summary>Like everybody else.</summary>
    [Fact]
    public void Player_RejoinsBetweenRounds_HasNoScore()
    {
        using var server = new TestServer(options => options.SampleWorld = () => Island(KillLimit(2)));
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        // Bob scores once and leaves at the end of this statement.
        using (var bob = SimulatedClient.Join(server.Server, "Bob"))
            eve.Die(bob);
        ann.Await<PlayerLeft>();
        // Ann has one kill of her own, so the limit of 2 is reached with the point that Bob left
        // to their team.
        eve.Die(ann);
        ann.Await<WinnerReported>();
        using var back = SimulatedClient.Join(server.Server, "Bob");
        var standings = new GameStatCounterManager();
        standings.SetStats(back.Setup!.Statistics!);
        // The round is over when Bob returns, so the point that would be kept during a round is
        // gone.
        Assert.Equal((QBGameStateType.RoundEnded, 0),
            (back.Setup.RoundState, standings.GetActorCount(GameStatCounterType.Kill, back.JoinAnswer!.Team, back.Actor)));
    }

    [Fact]
    public void Player_OpensGameAgainWhileItRuns_KeepsTeamAndScore()
    {
        using var server = new TestServer(options => options.SampleWorld = () => Island(KillLimit(5)));
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        // Both clients use the same package, as if Bob opened the same game twice. The first one
        // keeps running while the second one joins.
        string package = server.Server.CreateSessionPackage(new() { Player = "Bob" });
        using var bob = new SimulatedClient(package);
        bob.Until(() => bob.IsPlaying);
        // A new player would join the other team.
        bob.Send(new SetTeam(QBTeam.Red));
        bob.Settle();
        server.Ask(QBGameMode.Play, room =>
        {
            // Adds the kill directly in the room, so nobody has to die for it. Ask needs a result,
            // hence the meaningless true.
            room.Get<RoundModule>().Count(room.Players.First(player => player.Actor == bob.Actor), GameStatCounterType.Kill);
            return true;
        });
        using var again = new SimulatedClient(package);
        again.Until(() => again.IsPlaying);
        var standings = new GameStatCounterManager();
        standings.SetStats(again.Setup!.Statistics!);
        // The second client takes over the team and the point, although the first one never left.
        Assert.Equal((QBTeam.Red, 1),
            (again.JoinAnswer!.Team, standings.GetActorCount(GameStatCounterType.Kill, QBTeam.Red, again.Actor)));
    }

    /// <summary>For example, because the host's router restarts.</summary>
    [Fact]
    public void Players_AllAwayForMoreThanAMinute_KeepTeamAndScore()
    {
        using var server = new TestServer(options => options.SampleWorld = () => Island(KillLimit(5)));
        using (var ann = SimulatedClient.Join(server.Server, "Ann"))
        using (var bob = SimulatedClient.Join(server.Server, "Bob"))
            ann.Die(bob);
        // The players leave at the end of the block above, but the server may need a while to
        // notice. SpinUntil returns false after 60 seconds, which fails the test.
        Assert.True(SpinWait.SpinUntil(() => server.Ask(QBGameMode.Play, room => room.Players.Count) == 0, 60_000));
        // Time starts to pass once the room is empty, so nobody has been there for 110 seconds.
        server.Clock.Pass(110_000);
        // The world would end in its next tick.
        Thread.Sleep(500);
        using var back = SimulatedClient.Join(server.Server, "Bob");
        // Bob was red as the second player. The first one in a new world would be blue, so red
        // shows that the old world still exists.
        Assert.Equal(QBTeam.Red, back.JoinAnswer!.Team);
        var standings = new GameStatCounterManager();
        standings.SetStats(back.Setup!.Statistics!);
        Assert.Equal(1, standings.GetActorCount(GameStatCounterType.Kill, QBTeam.Red, back.Actor));
    }

    /// <summary>Builders are only interrupted while they playtest.</summary>
    [Fact]
    public void Round_TimeIsUp_EndsAndAnotherStarts()
    {
        int flag = 0;
        using var server = new TestServer(options => options.SampleWorld = () => Island(world =>
        {
            // The interval is in seconds: 1 here becomes a duration of 1000 ms in the events
            // below.
            world.Create(WorldObjectType.RoundCube, world.Root.Id, default, data: new() { { "interval", 1 } });
            // The flag stands on the first start that belongs to a team, and its id is stored for
            // the report.
            flag = world.Create(WorldObjectType.TimeAttackFlag, world.Root.Id,
                world.Objects.First(thing => thing.StartingTeam != null).Position).Id;
        }));
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var builder = SimulatedClient.Join(server.Server, "Builder", QBGameMode.Edit);
        // Ann reaches the flag in time, but the report takes 300 ms.
        server.Clock.Pass(1200);
        // At 1200 ms, the round of 1000 ms is over, but the server still accepts the time of 900
        // ms. It ends the round after the next 300 ms.
        ann.Send(new ReportReachedTimeAttackFlag(900, flag));
        Assert.Equal(900, ann.Await<GameStatUpdated>().Value);
        server.Clock.Pass(300);
        int pause = ann.Await<GameStateChanged>(change => change.State == QBGameStateType.RoundEnded).Duration;
        // The last statistic before the end belongs to no player: actor 0 of the server's team
        // with the value 0.
        Assert.Equal((0, QBTeam.Server, 0), ann.Received<GameStatUpdated>()
            .Select(change => (change.Actor, change.Team, change.Value)).Last());
        // The event tells how long the pause lasts, so passing exactly this time has to start the
        // next round.
        server.Clock.Pass(pause);
        ann.Await<GameStateChanged>(change => change is { State: QBGameStateType.Round, Duration: 1000 });
        builder.Ask(new UpdateGold());
        // The builder has been there since the beginning, but isn't playtesting yet.
        Assert.Empty(builder.Received<GameStateChanged>());

        // Taking the play mode role begins the playtest and with it a round.
        builder.Send(new SetActiveSpawnRole(
            builder.Setup!.RoleDefaults.spawnRolesDefaultTypeWoIDMap[DefaultSpawnRoleType.DefaultPlayModeSpawnRole]));
        builder.Await<GameStateChanged>(change => change.State == QBGameStateType.Round);
        // Another builder changes the time meanwhile.
        using var other = SimulatedClient.Join(server.Server, "Other", QBGameMode.Edit);
        int clock = other.World.WorldObjects.Values.Single(thing => thing.WorldObjectType == WorldObjectType.RoundCube).Id;
        other.Send(new UpdateWorldObjectDataPartial(clock, new() { { "interval", 30 } }));
        // Waits until the new time has reached the builder, so that the clock doesn't move on
        // before the change.
        builder.Await<WorldObjectDataChanged>();
        // After 29 of 30 seconds, the round has to be running still. With the old interval, it
        // would have ended after one.
        server.Clock.Pass(29_000);
        builder.Ask(new UpdateGold());
        Assert.DoesNotContain(builder.Received<GameStateChanged>(), change => change.State == QBGameStateType.RoundEnded);
        // Together with the 29 seconds, 30.5 have passed now, which is more than the new limit.
        server.Clock.Pass(1500);
        builder.Await<GameStateChanged>(change => change.State == QBGameStateType.RoundEnded);
    }

    /// <summary>The clock stopped at 00:00.</summary>
    [Fact]
    public void Playtest_OtherBuilderAddsTimer_EndsWhenTimeIsUp()
    {
        using var server = new TestServer();
        using var builder = SimulatedClient.Join(server.Server, "Builder", QBGameMode.Edit);
        builder.Send(new SetActiveSpawnRole(
            builder.Setup!.RoleDefaults.spawnRolesDefaultTypeWoIDMap[DefaultSpawnRoleType.DefaultPlayModeSpawnRole]));
        builder.Await<GameStateChanged>(change => change.State == QBGameStateType.Round);
        using var other = SimulatedClient.Join(server.Server, "Other", QBGameMode.Edit);
        // The timer arrives when the round is already running without one. Waiting for the answer
        // makes sure that it exists before time passes.
        other.Ask(new AddItemToWorld(StandardItems.All.First(item => item.Name == "Round Time").Id, other.World.RootIdWo,
            Owner: 0, StaysOnLeave: true, default, Quaternion.Identity, IsPreview: false));
        server.Clock.Pass(301_000);
        builder.Await<GameStateChanged>(change => change.State == QBGameStateType.RoundEnded);
    }

    /// <summary>Players who left the game running overnight lost their checkpoint, coins and stars while they played the next day.</summary>
    [Fact]
    public void Round_WithoutTimeLimit_LastsForDays()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        // Goes day by day and lets the server react each time, instead of skipping two weeks in a
        // single jump.
        for (int day = 0; day < 14; day++)
        {
            server.Clock.Pass(24 * 60 * 60 * 1000);
            // The second response comes after a complete tick.
            ann.Ask(new UpdateGold());
            ann.Ask(new UpdateGold());
        }
        Assert.Empty(ann.Received<GameStateChanged>());
    }

    /// <summary>
    /// Builds a new world on each call and lets the caller add to it before the server sees it.
    /// Callers also use this moment to store the ids of what they create.
    /// </summary>
    static World Island(Action<World> add)
    {
        var world = SmallIsland.Create();
        add(world);
        return world;
    }

    /// <summary>
    /// Returns a function instead of changing a world, because there is none yet when a test
    /// chooses its limit. Tests pass it to Island or call it themselves, as in KillLimit(2)(world).
    /// </summary>
    static Action<World> KillLimit(int kills) =>
        world => world.Create(WorldObjectType.KillLimit, world.Root.Id, default,
            data: new() { { "killLimit", kills }, { "gamePointAmount", 1 } });
}
