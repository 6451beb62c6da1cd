/*
 * Checks the worlds delivered with the game in two ways: their logic runs directly on a loaded
 * world, while their storage is tested through a TestServer with simulated players. The storage
 * tests share one course: change the contents or the file of a world, restart the server, then
 * compare object counts. FileOf and Count ask the running server for the world, so paths and
 * counts are taken before the server is disposed. Two tests also let writes fail after a set
 * number and raise that number until a start succeeds.
 */
using Microsoft.Data.Sqlite;
using Pavuro.Model;

namespace Pavuro.Server.Tests;

/// <summary>Tests the worlds that come with the game.</summary>
public class IncludedWorldsTest
{
    /// <summary>
    /// Each included name becomes a test case of its own, so a world added to WorldFile.Included is
    /// covered without a change here.
    /// </summary>
    public static TheoryData<string> Names => [.. WorldFile.Included];

    /// <summary>When a world starts, links that close a loop are removed. Then its logic doesn't work as intended.</summary>
    [Theory, MemberData(nameof(Names))]
    public void IncludedWorld_LogicStarts_HasNoLoops(string name)
    {
        var world = WorldFile.LoadIncluded(name)!;
        // Has to be counted before StartLogic, which removes links from this same world.
        int links = world.Links.Count;
        // Failures in the logic arrive through this callback, which turns them into a failed test
        // with the message and its cause.
        world.StartLogic(new(0, (failure, message) => Assert.Fail($"{message}. {failure.Message}")));
        Assert.Equal(links, world.Links.Count);
    }

    /// <summary>Also in data folders with an older version, unless somebody has built there.</summary>
    [Fact]
    public void IncludedWorld_NewVersion_ReplacesOnlyUnchangedWorlds()
    {
        using var server = new TestServer();
        foreach (string name in (string[])["race", "hunt"])
        {
            server.Server.CreateSessionPackage(new() { World = name });
            var world = server.Server.Worlds.Find(name)!;
            using var stored = server.Server.Worlds.Open(world.Value.Id);
            // Stands in for an older version. The comparison below is by object count, so it tells
            // the versions apart only while SmallIsland has another count than the included world.
            stored.Replace(SmallIsland.Create());
            // The digest is taken after Replace, so it describes the contents just stored. Ann's
            // group then makes "hunt" differ from its digest, while "race" still matches.
            world.Change(older => older.Edition = new("older", stored.GetDigest()));
        }
        using (var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit, "hunt"))
            ann.Create(BuiltInItem.Group, ann.World.RootIdWo);
        // Just looks around.
        SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit, "race").Dispose();
        int built = Count(server, "hunt");
        // The second start finds "race" already renewed and "hunt" still changed, and must leave
        // both as they are.
        for (int start = 0; start < 2; start++)
        {
            server.Restart();
            Assert.Equal(WorldFile.LoadIncluded("race")!.ObjectCount, Count(server, "race"));
            Assert.Equal(built, Count(server, "hunt"));
        }
    }

    /// <summary>For example to start over. The host may have kept a copy beside it.</summary>
    [Fact]
    public void IncludedWorld_FileDeleted_IsCreatedAgain()
    {
        using var server = new TestServer();
        using (var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit, "race"))
        {
            ann.Create(BuiltInItem.Group, ann.World.RootIdWo);
            Assert.Equal(0, ann.Ask(new PublishPlanet(false)).ReturnCode);
        }
        string file = FileOf(server, "race");
        server.Server.Dispose();
        File.Move(file, file + ".old");
        server.Restart();
        // The count of the untouched world shows that Ann's group is gone.
        Assert.Equal(WorldFile.LoadIncluded("race")!.ObjectCount, Count(server, "race"));
        using var bob = SimulatedClient.Join(server.Server, "Bob", world: "race");
        // Only the contents start over: Bob's answer must still agree with the
        // PublishPlanet(false) that Ann sent before the file was lost.
        Assert.False(bob.JoinAnswer!.IsPublished);
        Assert.True(File.Exists(file + ".old"));
    }

    /// <summary>For example because another user has restored the folder. Here, something else is in the place of the file.</summary>
    [Fact]
    public void IncludedWorld_FileInaccessibleAtOneStart_KeepsWhatPlayersHaveBuilt()
    {
        using var server = new TestServer();
        using (var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit, "race"))
            ann.Create(BuiltInItem.Group, ann.World.RootIdWo);
        int built = Count(server, "race");
        string file = FileOf(server, "race");
        server.Server.Dispose();
        File.Move(file, file + ".old");
        // A folder with the name of the file keeps the server from opening or creating the
        // database there.
        Directory.CreateDirectory(file);
        // The start may fail or get by without this world. Both are accepted, so the exception is
        // caught and not examined.
        Record.Exception(server.Restart);
        server.Server.Dispose();
        // Deletes only an empty folder, so the test also fails if the server has put something
        // inside.
        Directory.Delete(file);
        File.Move(file + ".old", file);
        server.Restart();
        Assert.Equal(built, Count(server, "race"));
    }

    /// <summary>For example because a drive was missing. Each time, the start without it fails at a later write.</summary>
    [Fact]
    public void IncludedWorld_RestoredAfterFailedStart_KeepsWhatPlayersHaveBuilt()
    {
        int writes = int.MaxValue;
        // Lets as many calls pass as writes says and throws at the next. With 2, the counter goes
        // to 1, 0 and -1, so the third call fails. int.MaxValue practically switches this off.
        using var server = new TestServer(options => options.Writing = () => _ = --writes < 0 ? throw new SqliteException("Full", 13) : 0);
        using (var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit, "race"))
            ann.Create(BuiltInItem.Group, ann.World.RootIdWo);
        int built = Count(server, "race");
        string file = FileOf(server, "race");
        bool hasFailed = true;
        // Tries every point of failure in turn. If a start needs three writes, it fails with 0, 1
        // and 2 possible writes, and the pass with 3 is the last.
        for (int possible = 0; hasFailed; possible++)
        {
            server.Server.Dispose();
            File.Move(file, file + ".old");
            writes = possible;
            hasFailed = Record.Exception(server.Restart) != null;
            // Lifted before the next start, which has to succeed with the restored file.
            writes = int.MaxValue;
            server.Server.Dispose();
            // The start without the file may have created a new one in its place, hence the
            // overwriting.
            File.Move(file + ".old", file, overwrite: true);
            server.Restart();
            Assert.Equal(built, Count(server, "race"));
        }
    }

    /// <summary>
    /// The renewal either replaces an older file or, if isDeleted, creates a missing one. Wherever
    /// a write fails, the next start must complete the work.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void IncludedWorld_RenewalInterrupted_IsRepeated(bool isDeleted)
    {
        int writes = int.MaxValue;
        using var server = new TestServer(options => options.Writing = () => _ = --writes < 0 ? throw new SqliteException("Full", 13) : 0);
        server.Server.CreateSessionPackage(new() { World = "race" });
        string file = FileOf(server, "race");
        bool hasFailed = true;
        for (int possible = 0; hasFailed; possible++)
        {
            var world = server.Server.Worlds.Find("race")!;
            using (var stored = server.Server.Worlds.Open(world.Value.Id))
            {
                // Repeated in each pass, because the last start of the previous pass has already
                // renewed the world.
                stored.Replace(SmallIsland.Create());
                world.Change(older => older.Edition = new("older", stored.GetDigest()));
            }
            server.Server.Dispose();
            if (isDeleted)
                File.Delete(file);
            writes = possible;
            hasFailed = Record.Exception(server.Restart) != null;
            writes = int.MaxValue;
            server.Restart();
            Assert.Equal(WorldFile.LoadIncluded("race")!.ObjectCount, Count(server, "race"));
            // The next version replaces it, too.
            Assert.NotNull(server.Server.Worlds.Find("race")!.Value.Edition!.Contents);
        }
    }

    /// <summary>
    /// Files are named by the id of the world, not by its name. The world must exist, as the result
    /// of Find is used unchecked.
    /// </summary>
    static string FileOf(TestServer server, string name) =>
        Path.Combine(server.Options.DataFolder, "worlds", $"{server.Server.Worlds.Find(name)!.Value.Id}.db");

    /// <summary>
    /// Reads what is stored, not what a client has been sent.
    /// </summary>
    static int Count(TestServer server, string name)
    {
        using var stored = server.Server.Worlds.Open(server.Server.Worlds.Find(name)!.Value.Id);
        return stored.Read().ObjectCount;
    }

    /// <summary>
    /// The first three of the four plates in the cave create the bridge. It stays until the round ends, even if players step on them again.
    /// </summary>
    [Fact]
    public void SampleWorld_ThreePlatesPressed_BridgeStays()
    {
        var world = WorldFile.LoadIncluded("sample")!;
        var logic = new LogicObjectManager(0, (failure, _) => throw failure);
        world.StartLogic(logic);
        // The last one is behind the lava, for the way back.
        var plates = world.Objects.Where(plate => plate.WorldObjectType == WorldObjectType.PressurePlate && plate.Position.Y < 10)
            .OrderBy(plate => plate.Position.X).ThenBy(plate => plate.Position.Z).ToArray();
        // Sorted by X, then Z, the four plates in the cave have the indexes 0 to 3, and the one
        // behind the lava has 4.
        Assert.Equal(5, plates.Length);
        // The bridge is two links behind the last plate. Single in Next also demands that the
        // plate and the object between them have exactly one output link each.
        var bridge = Next(Next(plates[4]));
        for (int round = 0; round < 2; round++)
        {
            // The elements are evaluated from left to right, so this is a sequence of steps.
            // Pressing 0, 2, 1 shows that the order of the plates doesn't matter.
            Assert.Equal([false, false, false, true], [IsThereAfter(1), StepOn(plates[0]), StepOn(plates[2]), StepOn(plates[1])]);
            Assert.Equal([true, true, true], [StepOn(plates[3]), StepOn(plates[0]), IsThereAfter(60)]);
            // The second round begins with IsThereAfter(1) expecting false, so Reset has to take
            // the bridge away.
            logic.Reset();
        }

        WorldObjectNode Next(WorldObjectNode from) => world.Find(from.OutputLinkRefs.Single().InputWOID)!;

        bool StepOn(WorldObjectNode plate)
        {
            ((PlayerInputLogic)plate.InputSignalReceiver!).SetFiring(true);
            // The logic notices the plate only in an update, so it is held for five of them before
            // it is released.
            IsThereAfter(0.5f);
            ((PlayerInputLogic)plate.InputSignalReceiver!).SetFiring(false);
            return IsThereAfter(0.5f);
        }

        // Ten updates count as one second: 0.5 gives 5 updates and 60 gives 600.
        bool IsThereAfter(float seconds)
        {
            for (int i = 0; i < seconds * 10; i++)
                logic.Update();
            return bridge.InputState;
        }
    }
}
