using Pavuro.Model;

namespace Pavuro.Server.Tests;

/// <summary>The worlds that come with the game.</summary>
public class IncludedWorldsTest
{
    public static TheoryData<string> Names => [.. WorldFile.Included];

    /// <summary>A link that closes a loop is taken out when the world starts, and what its builder has wired does something else.</summary>
    [Theory, MemberData(nameof(Names))]
    public void No_signal_comes_back_to_where_it_started(string name)
    {
        var world = WorldFile.LoadIncluded(name)!;
        int links = world.Links.Count;
        world.StartLogic(new(0, (failure, message) => Assert.Fail($"{message}. {failure.Message}")));
        Assert.Equal(links, world.Links.Count);
    }

    /// <summary>Also to folders that have an older one, as long as nobody has built there.</summary>
    [Fact]
    public void A_newer_edition_comes_to_everybody_and_takes_away_what_nobody_has_built()
    {
        using var server = new TestServer();
        foreach (string name in (string[])["race", "hunt"])
        {
            server.Server.CreateSessionPackage(new() { World = name });
            var world = server.Server.Worlds.Find(name)!;
            using var stored = server.Server.Worlds.Open(world.Value.Id);
            stored.Replace(SmallIsland.Create());
            world.Change(older => older.Edition = new("older", stored.GetDigest()));
        }
        using (var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit, "hunt"))
            ann.Create(BuiltInItem.Group, ann.World.RootIdWo);
        int built = Count("hunt");
        for (int start = 0; start < 2; start++)
        {
            server.Restart();
            Assert.Equal(WorldFile.LoadIncluded("race")!.ObjectCount, Count("race"));
            Assert.Equal(built, Count("hunt"));
        }

        int Count(string name)
        {
            using var stored = server.Server.Worlds.Open(server.Server.Worlds.Find(name)!.Value.Id);
            return stored.Read().ObjectCount;
        }
    }

    /// <summary>
    /// Of the four plates in the cave the first three bring the bridge, and it goes after somebody has been in the chamber.
    /// </summary>
    [Fact]
    public void The_bridge_of_crystals_is_there_while_all_shine()
    {
        var world = WorldFile.LoadIncluded("sample")!;
        var logic = new LogicObjectManager(0, (failure, _) => throw failure);
        world.StartLogic(logic);
        var plates = world.Objects.Where(plate =>
            plate.WorldObjectType == WorldObjectType.PressurePlate && plate.Position is { X: < -40, Y: < 10, Z: < 80 })
            .OrderBy(plate => plate.Position.Z).ToArray();
        var chamber = world.Objects.Single(volume => volume.WorldObjectType == WorldObjectType.TriggerCube);
        var bridge = world.Find(chamber.OutputLinkRefs.Select(link => world.Find(link.InputWOID)!).Single().OutputLinkRefs
            .Select(link => world.Find(link.InputWOID)!).Single(target => target.WorldObjectType == WorldObjectType.ModelToggle).Id)!;
        Assert.Equal(4, plates.Length);
        Assert.Equal([false, false, false, true], [IsThereAfter(1), StepOn(plates[0]), StepOn(plates[2]), StepOn(plates[1])]);
        Assert.True(IsThereAfter(60));
        Assert.True(StepOn(chamber));
        Assert.False(IsThereAfter(30));
        Assert.Equal([false, false, true], [StepOn(plates[0]), StepOn(plates[2]), StepOn(plates[1])]);

        bool StepOn(WorldObjectNode plate)
        {
            ((PlayerInputLogic)plate.InputSignalReceiver!).SetFiring(true);
            IsThereAfter(0.5f);
            ((PlayerInputLogic)plate.InputSignalReceiver!).SetFiring(false);
            return IsThereAfter(0.5f);
        }

        bool IsThereAfter(float seconds)
        {
            for (int i = 0; i < seconds * 10; i++)
                logic.Update();
            return bridge.InputState;
        }
    }
}
