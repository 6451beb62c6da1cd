using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server.Tests;

public class GoalTest
{
    static readonly Vector3 here = new(0, 10, 0);

    [Fact]
    public void Everybody_finds_every_star_once_and_teams_find_them_together()
    {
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
        Assert.Equal([ann.Actor, eve.Actor, bob.Actor], Stars(eve));
        // Bob is told that the star is his team's already.
        Assert.Equal([ann.Actor, bob.Actor, eve.Actor], bob.Heard<CollectiblePickedUp>().Where(taken => taken.Object == stars[0]).Select(taken => taken.Actor));
        // Nobody reaches as far as that.
        eve.ReportPose(new(500, 10, 0), TransformPackageType.Stop);
        Touch(eve, stars[1]);
        Assert.Equal(3, Stars(ann).Length);

        using (var late = SimulatedClient.Join(server.Server))
            Assert.Equal(["Red", "Blue"], ((DataDictionary)late.World.WorldObjects[stars[0]].RunTimeData["takenByList"]!).Keys);
        Touch(ann, stars[2]);
        eve.Await<WinnerReported>();

        static int[] Stars(SimulatedClient client)
        {
            client.Ask(new UpdateGold());
            return [.. client.Heard<GameStatUpdated>().Where(change => change.Type == GameStatCounterType.Collectible).Select(change => change.Actor)];
        }
    }

    [Fact]
    public void The_first_at_the_flag_wins_and_his_best_is_kept()
    {
        int flag = 0;
        using var server = new TestServer(options => options.SampleWorld = () => Island(world =>
            flag = world.Create(WorldObjectType.Flag, world.Root.Id, here, data: new() { { "team", (int)QBTeam.Red } }).Id));
        using (var ann = Join(server, "Ann", QBTeam.Red))
        using (var eve = Join(server, "Eve", QBTeam.Blue))
        {
            eve.Send(new ReportCaptureFlag(flag));
            eve.Ask(new UpdateGold());
            Assert.Empty(ann.Heard<GameStatUpdated>());
            ann.Send(new ReportCaptureFlag(flag));
            eve.Await<WinnerReported>();
            Assert.Equal((ann.Actor, false), eve.Heard<GameStatUpdated>().Select(change => (change.Actor, change.IsIncrement)).Single());
        }
        server.Restart();
        using var first = SimulatedClient.Join(server.Server, "Eve");
        using var again = SimulatedClient.Join(server.Server, "Ann");
        var statistics = new GameStatCounterManager();
        statistics.SetStat(first.Await<GameStatTypeUpdated>().Statistics);
        Assert.True(statistics.GetActorCount(GameStatCounterType.Flag, again.JoinAnswer!.Team, again.Actor) > 0);
    }

    [Fact]
    public void Runs_against_time_go_on_and_only_better_ones_count()
    {
        int flag = 0;
        using var server = new TestServer(options => options.SampleWorld = () => Island(world =>
            flag = world.Create(WorldObjectType.TimeAttackFlag, world.Root.Id, here).Id));
        int begun = server.Server.Time;
        using var ann = Join(server, "Ann", QBTeam.Red);
        using var bob = Join(server, "Bob", QBTeam.Red);
        Wait(1100);
        Report((ann, 900), (ann, 950), (ann, 0), (ann, 60_000), (ann, 3), (bob, 1000));
        Wait(2000);
        Report((ann, 800));
        // The team's time is that of its best.
        ann.Ask(new UpdateGold());
        Assert.Equal([(900, true), (1000, false), (800, true)], ann.Heard<GameStatUpdated>().Select(change => (change.Value, change.CountsForTeam)));
        Assert.Empty(ann.Heard<WinnerReported>());

        // Nobody makes two at once: the next begins after the one before.
        Report([.. Enumerable.Range(1, 50).Select(faster => (ann, 800 - faster))]);
        Assert.InRange(ann.Heard<GameStatUpdated>().Where(change => change.Actor == ann.Actor).Sum(change => change.Value), 1700, server.Server.Time - begun);

        void Wait(int milliseconds)
        {
            int now = server.Server.Time;
            ann.Until(() => server.Server.Time > now + milliseconds);
        }

        void Report(params (SimulatedClient, int)[] runs)
        {
            foreach (var (player, time) in runs)
            {
                player.Send(new ReportReachedTimeAttackFlag(time, flag));
                player.Ask(new UpdateGold());
            }
        }
    }

    [Fact]
    public void Crystals_are_taken_once_a_round_and_kept()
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
            Assert.Equal([1, 31], ann.Heard<PlayerPlanetDataChanged>().Select(change => change.Progress.HighScoreGamePoints));
            // Neither another side nor another session opens the chest once more.
            foreach (var team in new[] { QBTeam.Red, QBTeam.Blue, QBTeam.Red })
            {
                ann.Send(new SetTeam(team));
                Touch(ann, chest);
            }
            using (var again = Join(server, "Ann", QBTeam.Red))
                Touch(again, chest);
            Assert.Equal(31, server.Ask(QBGameMode.Play, room => room.Get<TierArea>().ProgressOf(room.Players[0]).HighScoreGamePoints));
            server.StartRound();
            Touch(ann, crystal);
            Assert.Equal(32, ann.Heard<PlayerPlanetDataChanged>().Last().Progress.HighScoreGamePoints);
        }
        server.Restart();
        using var later = SimulatedClient.Join(server.Server, "Ann");
        Assert.Equal(32, later.Await<GamePassProgressionTold>().Progression!.PlayerPlanetData.HighScoreGamePoints);
    }

    [Fact]
    public void Who_takes_something_else_leaves_what_he_carried_and_copies_are_no_originals()
    {
        var (crown, sword) = (0, 0);
        using var server = new TestServer(options => options.SampleWorld = () => Island(world => (crown, sword) = (Quest(world), Quest(world))));
        using var ann = Join(server, "Ann", QBTeam.Red);
        using var bob = Join(server, "Bob", QBTeam.Red);
        using var eve = Join(server, "Eve", QBTeam.Blue);
        Touch(ann, crown);
        Touch(ann, sword);
        Drop(ann);
        int copy = eve.Await<TempWorldObjectCloned>().Objects[1];
        Touch(bob, copy);
        // It lies at home again, whoever has the copy.
        Touch(eve, crown);
        Drop(bob);
        eve.Ask(new UpdateGold());
        Assert.Equal([(crown, PickupItemState.Pickup), (crown, PickupItemState.Listening), (sword, PickupItemState.Pickup), (crown, PickupItemState.Pickup)],
            eve.Heard<PickupItemStateChanged>().Select(change => (change.Object, change.State)));
        Assert.Equal(2, eve.Heard<TempWorldObjectCloned>().Count());

        void Drop(SimulatedClient carrier)
        {
            carrier.Send(new CloneTempWorldObjectWithOriginalReference(crown, 0, true, false, false, here, Quaternion.Identity));
            carrier.Ask(new UpdateGold());
        }

        static int Quest(World world)
        {
            var quest = world.CreateWhole(ObjectKinds.Of(WorldObjectType.CollectTheItem), world.Root.Id, here, part => ItemModels.Of(world, part));
            return world.PartOf(world.PartOf(quest, "CollectTheItemCollectable"), "CollectableInstance").Id;
        }
    }

    static World Island(Action<World> add)
    {
        var world = SmallIsland.Create();
        add(world);
        return world;
    }

    static SimulatedClient Join(TestServer server, string name, QBTeam team)
    {
        var client = SimulatedClient.Join(server.Server, name);
        client.Send(new SetTeam(team));
        client.ReportPose(here, TransformPackageType.Stop);
        client.Ask(new UpdateGold());
        return client;
    }

    static void Touch(SimulatedClient client, int thing)
    {
        client.Send(new EnterTriggerBox([thing, client.Figure]));
        client.Ask(new UpdateGold());
    }
}
