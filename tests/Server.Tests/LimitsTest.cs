/*
 * Brings worlds, inventories, terrain and connections to their limits and checks that the server
 * refuses, trims or resets instead of growing, and that builders learn why. The excess is mostly
 * created on the server's side, in SampleWorld, in a transaction or inside a room, because it
 * would take clients thousands of requests. A simulated client then takes the last step. Ids
 * assigned inside a SampleWorld function are valid only once the server has built the world.
 * Before a test checks that something did not arrive, it calls Settle or waits for an answer.
 */
using System.Net;
using System.Net.Sockets;
using System.Numerics;
using System.Text;
using Pavuro.Model;

namespace Pavuro.Server.Tests;

/// <summary>
/// Builders can quickly create copies of copies, and place objects where players never go. All computations about them need a limit.
/// </summary>
public class LimitsTest
{
    /// <summary>
    /// The ReturnCode of a request that was accepted. Refusals are usually checked as any other
    /// value, so their exact codes don't matter here.
    /// </summary>
    const short Done = 0;

    /// <summary>
    /// The beginning of each text selects the branch below. A text that starts with neither
    /// "bouncy" nor "guns" gets the platform, so a new case needs its own branch.
    /// </summary>
    [Theory]
    [InlineData("bouncy rows, copied again and again")]
    [InlineData("a platform with stops at the ends of the world")]
    [InlineData("guns that reach far")]
    public void Throwers_TooManyToStore_CountAsEverywhere(string what)
    {
        const int Bouncy = 27;
        var world = SmallIsland.Create();
        // A wall of 63 by 200 cubes, one cube thick. Cell 64, for example, is at (1, 1, 0).
        var model = world.CreatePrototype(Enumerable.Range(0, 12_600)
            .Select(cell => KeyValuePair.Create(new IntVector(cell % 63, cell / 63, 0), new CubeCell(Bouncy))), 16);
        world.CreateModel(WorldObjectType.CubeModel, world.Root.Id, new(5000, 0, 0), model);
        var few = new LaunchZones(world);
        // This is the comparison for the end of the test: with a single model, the zones are
        // exact, and nothing is thrown as far as x = -5000.
        Assert.Equal((true, false), (few.SpeedNear(new(5500, 0, 0), 0) > 0, few.SpeedNear(new(-5000, 0, 0), 0) > 0));

        if (what.StartsWith("bouncy", StringComparison.Ordinal))
            for (int copy = 0; copy < 300; copy++)
                world.CreateModel(WorldObjectType.CubeModel, world.Root.Id, new(2000 * copy, 0, 5000), model);
        else if (what.StartsWith("guns", StringComparison.Ordinal))
            for (int gun = 0; gun < 10_000; gun++)
                world.Create(WorldObjectType.SentryGun, world.Root.Id, new(0, 0, gun));
        else
        {
            // The stops are on a circle with a radius of 99,000. The angle is in radians, so
            // neighbouring stops are 1 radian or about 95,000 units apart, and the 300 stops don't
            // coincide. The platform carries the bouncy model across almost the whole circle again
            // and again.
            var lift = world.CreateWithParts(ObjectKinds.Of(BlueprintType.MovingPlatformGroup), world.Root.Id, default, _ => model);
            for (int stop = 0; stop < 300; stop++)
                world.Create(WorldObjectType.MovingPlatformNode, lift.Id, Vector3.Transform(new(99_000, 0, 0),
                    Quaternion.CreateFromAxisAngle(Vector3.UnitY, stop)));
        }
        // This counter includes memory that has been released again, so it also finds large
        // temporary lists. It counts the current thread alone, so tests that run at the same time
        // don't disturb it.
        long before = GC.GetAllocatedBytesForCurrentThread();
        var many = new LaunchZones(world);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 50_000_000);
        // None of the added objects is near this place. A speed above 0 here means that the zones
        // gave up on exact places and count as everywhere, which errs on the side of allowing a
        // throw.
        Assert.True(many.SpeedNear(new(-5000, 0, 0), 0) > 0);
    }

    [Fact]
    public async Task ImageRequests_ResponsesNotRead_UseLittleMemory()
    {
        // 190 responses of 3.9 MB are 741 MB. One copy for each connection would therefore exceed
        // the 400 MB allowed below.
        const int Connections = 190;
        using var server = new TestServer();
        var ann = server.Server.Profiles.FindOrCreate("Ann").Value;
        var avatars = server.Server.Get<AvatarStore>();
        // Images can be this large.
        avatars.SavePicture(avatars.OwnedBy(ann)[0].Value.Id, new byte[3_900_000]);
        var address = new Uri($"{server.Server.WebAddress}profile/{ann.Id}/picture.png");
        using var web = new HttpClient();
        // Besides checking the picture, this first download loads whatever the server keeps for
        // later ones, so that it is included in the measurement before the test.
        Assert.Equal(3_900_000, (await web.GetByteArrayAsync(address)).Length);

        // Tests that run at the same time may release memory before the second measurement, so the
        // difference can be negative. The check below has no lower limit for that reason.
        long before = GC.GetTotalMemory(forceFullCollection: true);
        var sockets = new List<Socket>();
        for (int i = 0; i < Connections; i++)
        {
            // The socket has a small buffer and nothing ever reads from it, so the response soon
            // gets stuck and the server has to deal with the rest.
            var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { ReceiveBufferSize = 4096 };
            sockets.Add(socket);
            await socket.ConnectAsync(IPAddress.Loopback, address.Port);
            await socket.SendAsync(Encoding.ASCII.GetBytes($"GET {address.AbsolutePath} HTTP/1.1\r\nHost: {address.Authority}\r\n\r\n"));
        }
        // When these requests are answered, the previous ones have been received.
        for (int i = 0; i < 3; i++, await Task.Delay(500))
            await web.GetStringAsync($"{server.Server.WebAddress}profile/{ann.Id}/");
        // Other tests have servers too, but they use far less.
        Assert.InRange(GC.GetTotalMemory(forceFullCollection: true) - before, long.MinValue, 400_000_000);
        // The server must recover from clients that vanish in the middle of a response, and still
        // send the whole picture to others.
        sockets.ForEach(socket => socket.Dispose());
        Assert.Equal(3_900_000, (await web.GetByteArrayAsync(address)).Length);
    }

    [Fact]
    public void FullWorld_BuilderAddsCubes_ReceivesTheReason()
    {
        const int MaxCubes = 2_000_000;
        using var server = new TestServer(options => options.SampleWorld = () =>
        {
            var world = SmallIsland.Create();
            var rows = new BytePacker();
            // Fills up what the island leaves free. The division rounds down, so the room that
            // remains is less than one full row: too little for a tree, but enough for a coin.
            int count = (MaxCubes - world.CubeCount) / CubeDataPacker.RowMaxLength;
            rows.Write(count);
            // The number of rows comes first, then the rows. They are stacked 1000 high before the
            // next layer begins: row 1234 is at (0, 234, 1).
            for (int row = 0; row < count; row++)
                CubeDataPacker.WriteRow(rows, new(new(0, row % 1000, row / 1000), CubeDataPacker.RowMaxLength, new(4)));
            world.CreateModel(WorldObjectType.CubeModel, world.Root.Id, default, world.AddPrototype(new(1, 1, 0, rows.ToArray())));
            return world;
        });
        using var eve = SimulatedClient.Join(server.Server, "Eve", QBGameMode.Edit);
        // Builders often try again immediately.
        Assert.Equal((false, false, true), (Add("Tree"), Add("Tree"), Add("Coin")));
        // One reason for each refused tree, also for the second attempt, and none for the coin.
        Assert.Equal([WorldLimit.Cubes, WorldLimit.Cubes], eve.Received<WorldFull>().Select(full => full.Limit));

        // The client shows the cubes already, so it receives their removal. Painting doesn't change their number.
        server.Clock.Pass(10_000);
        // Cube changes are addressed to the prototype, whose id is in the object's data, not to
        // the world object that shows it.
        int model = (int)eve.World.WorldObjects.Values.First(part => part.WorldObjectType == WorldObjectType.CubeModel
            && part.GroupId == eve.World.RootIdWo).Data![QBPrototype.IdKey]!;
        // Both changes use the action Added. It counts as painting where there is a cube already,
        // as at the origin, and needs room only where there is none, as at x = -1.
        var (painted, added) = (new CubeDelta(CubeAction.Added, default, new CubeCell(5)), new IntVector(-1, 0, 0));
        eve.Send(new UpdatePrototype(model, painted.ToBytes()));
        eve.Settle();
        Assert.Empty(eve.Received<PrototypeUpdated>());
        eve.Send(new UpdatePrototype(model,
            [.. Enumerable.Range(0, 100).SelectMany(y =>
                new CubeDelta(CubeAction.Added, added + new IntVector(0, y, 0), new CubeCell(5)).ToBytes())]));
        // Reads just the first change of the answer, which takes back the first of the 100 cubes.
        Assert.Equal(new CubeDelta(CubeAction.Deleted, added), CubeDelta.Read(new BytePacker(eve.Await<PrototypeUpdated>().Deltas!)));
        eve.Settle();

        // By then, the builder may have made room and added one of them again.
        var again = new CubeDelta(CubeAction.Added, added, new CubeCell(5));
        // Removes cubes in four columns of 1000 to make room; number 2500, for example, is at (2,
        // 500, 0).
        eve.Send(new UpdatePrototype(model,
            [.. Enumerable.Range(0, 4000).SelectMany(i => new CubeDelta(CubeAction.Deleted, new(i / 1000, i % 1000, 0)).ToBytes())]));
        eve.Send(new UpdatePrototype(model, again.ToBytes()));
        eve.Settle();
        // An accepted change usually isn't sent back to its builder, as the painting above shows.
        // This cube is, because the earlier removal might reach the client after the builder has
        // added it again, and delete it there.
        Assert.Equal(again, CubeDelta.Read(new BytePacker(eve.Received<PrototypeUpdated>().Last().Deltas!)));
        // Two trees and one batch of cubes. The 100 refused cubes cause one message together, not
        // one each.
        Assert.Equal(3, eve.Received<WorldFull>().Count());

        bool Add(string name) => eve.Ask(new AddItemToWorld(StandardItems.All.First(item => item.Name == name).Id, eve.World.RootIdWo,
            Owner: 0, StaysOnLeave: true, default, Quaternion.Identity, IsPreview: false)).ReturnCode == Done;
    }

    /// <summary>The builder's client already shows the new settings, but nobody else would.</summary>
    [Fact]
    public void FullWorld_BuilderChangesSettings_ReceivesTheCurrentOnes()
    {
        int text = 0;
        using var server = new TestServer(options => options.SampleWorld = () =>
        {
            var world = SmallIsland.Create();
            text = world.Create(WorldObjectType.TextMsg, world.Root.Id, default, data: new() { ["text"] = "Hello" }).Id;
            // Leaves less room than the 500 characters need that are going to replace "Hello".
            world.Create(WorldObjectType.TextMsg, world.Root.Id, default, data: new() { ["text"] = new string('a', 499_900) });
            return world;
        });
        using var eve = SimulatedClient.Join(server.Server, "Eve", QBGameMode.Edit);
        // One name exists already and one is new. If the update is refused, the client needs two
        // messages to undo it: the former text, and the removal of the name that the world doesn't
        // have.
        eve.Send(new UpdateWorldObjectDataPartial(text, new() { ["text"] = new string('b', 500), ["gameCoinAmount"] = 5 }));
        Assert.Equal("Hello", eve.Await<WorldObjectDataChanged>().Data["text"]);
        Assert.Equal(["gameCoinAmount"], eve.Await<WorldObjectDataRemoved>().Names.Keys);
        Assert.Equal(WorldLimit.Data, eve.Await<WorldFull>().Limit);
    }

    [Fact]
    public void FullInventory_BuilderSavesModel_ReceivesTheReason()
    {
        const int MaxOwnItems = 1000;
        using var server = new TestServer();
        var ann = server.Server.Profiles.FindOrCreate("Ann").Value;
        var items = server.Server.Get<ItemStore>();
        server.Server.RunInTransaction(() =>
        {
            // Starts at 1, so it adds 999 items and leaves one place free.
            for (int i = 1; i < MaxOwnItems; i++)
                items.Add(number => (new(number, ann.Id, 10 + i, 0, 0, "", "", IsListed: false, IsDeleted: false), [1]));
        });
        using var client = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        int model = client.Create(BuiltInItem.CubeModel, client.World.RootIdWo)!.Value;
        // The model can be saved once more. The same request then fails, with a code of its own
        // that tells a full inventory from other errors.
        var last = client.Ask(new AddWorldObjectToInventory(model));
        Assert.Equal((Done, AddWorldObjectToInventory.IsFull),
            (last.ReturnCode, client.Ask(new AddWorldObjectToInventory(model)).ReturnCode));
        // Older clients would tell the builder to delete something from the world.
        Assert.Empty(client.Received<WorldFull>());
        // Deleting an item makes room at once. The server handles this before the next request of
        // the same client.
        client.Send(new RemoveItemFromInventory(last.Read<InventoryAnswer>().Item));
        Assert.Equal(Done, client.Ask(new AddWorldObjectToInventory(model)).ReturnCode);
    }

    [Fact]
    public void OldWorldVersion_LastPlayerLeaves_IsClosed()
    {
        using var server = new TestServer();
        using var owner = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        // Declared without using, because the player has to leave in the middle of the test.
        var player = SimulatedClient.Join(server.Server, "Bob");
        // The reference is created inside the room's function and is weak, so the test itself
        // doesn't keep the room alive.
        var former = server.Ask(QBGameMode.Play, room => new WeakReference(room));
        owner.Ask(new PublishPlanet(false));
        player.Await<WorldRepublished>();
        // As long as a player is in the old version, its room must remain.
        Assert.True(former.IsAlive);
        player.Dispose();
        // The clock stands still, so the room doesn't wait for the player to return.
        owner.Until(() =>
        {
            // Closing the room takes a while, and a weak reference notices only after a
            // collection, so each attempt collects again.
            GC.Collect();
            return !former.IsAlive;
        });
    }

    [Fact]
    public void Terrain_DamagedEverywhere_IsRepaired()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        // The explosions are recorded in the module directly, at 200 x 20 x 10 = 40,000 different
        // places, 20 units apart. Number 4321 is at (121, 1, 1) * 20. Repeated places might be
        // stored once and stay below the limit.
        server.Ask(QBGameMode.Play, room =>
        {
            for (int i = 0; i < 40_000; i++)
                room.Get<CubeModule>().Remember(
                    new ExplosionEvent(RuntimeEventType.Bazooka, new Vector3(i % 200, i / 200 % 20, i / 4000) * 20));
            return true;
        });
        // One reset replaces the whole list, so players must not receive another for each
        // explosion beyond the limit.
        ann.Settle();
        Assert.Single(ann.Received<TerrainReset>());
    }

    [Fact]
    public void DeletedItems_TooMany_RemovesTheOldest()
    {
        using var server = new TestServer();
        var ann = server.Server.Profiles.FindOrCreate("Ann").Value;
        var items = server.Server.Get<ItemStore>();
        int last = 0;
        server.Server.RunInTransaction(() =>
        {
            for (int i = 0; i < 2100; i++)
            {
                var item = items.Add(number => (new(number, ann.Id, 0, 0, 0, "", "", IsListed: false, IsDeleted: false), [1]));
                // Ids have to keep growing while old items are removed. Otherwise, a new item
                // could get the id of a former one, and the last entry below wouldn't be the
                // newest.
                Assert.True(item.Id > last);
                last = item.Id;
                items.Save(item with { IsDeleted = true });
            }
        });
        // Of 2100 deleted items, the 100 oldest are gone and the newest is still there.
        Assert.Equal((2000, last), (items.OwnedBy(ann).Count, items.OwnedBy(ann)[^1].Id));
    }

    /// <summary>Everybody who takes the class would get a copy of these objects.</summary>
    [Fact]
    public void RoleBody_ObjectsPutInside_IsRejected()
    {
        int role = 0, filled = 0;
        using var server = new TestServer(options => options.SampleWorld = () =>
        {
            var world = SmallIsland.Create();
            role = Role();
            // Two classes: the body of role stays as it was created, while that of filled gets 200
            // lights on the server's side, which a builder couldn't do.
            filled = Role();
            for (int i = 0; i < 200; i++)
                world.Create(WorldObjectType.PointLight, BodyIn(World.BodyOf(world.Find(filled)!)!).Id, default);
            return world;

            int Role() => RoleBodies.CreateRole(world, new(0, 20, 0), Quaternion.Identity, QBTeam.None, body: 2).Id;
        });
        using var eve = SimulatedClient.Join(server.Server, "Eve", QBGameMode.Edit);
        var things = eve.World.WorldObjects;
        // Despite its name, this is a cube model. It lies outside the bodies and serves as the
        // object to be moved into them.
        int lamp = eve.Create(BuiltInItem.CubeModel, eve.World.RootIdWo)!.Value;
        var avatar = (WorldObjectNode)things.Values.First(part =>
            part.GroupId == role && part.WorldObjectType == WorldObjectType.PlayModeAvatar);
        // A class has one body directly in its group and one in its avatar, and both have to
        // refuse new parts.
        foreach (var body in (WorldObjectNode[])[BodyIn((WorldObjectNode)things[role]), BodyIn(avatar)])
        {
            Assert.Null(eve.Create(BuiltInItem.Group, body.Id));
            Assert.NotEqual(Done, eve.Ask(new TransferWorldObjectsToGroup(body.Id, [lamp])).ReturnCode);
        }
        // Copies can't be put into a body either, next to objects from earlier versions.
        int old = things.Values.First(part => part.WorldObjectType == WorldObjectType.PointLight).Id;
        Assert.NotEqual(Done, eve.Ask(new CloneWorldObjectTree(old, 0, ToRootGroup: false, AsPreview: false)).ReturnCode);
        Assert.Equal(Done, eve.Copy(old).ReturnCode);

        using var ann = SimulatedClient.Join(server.Server, "Ann");
        // A player can't take the class with the lights, because each avatar would bring 200 more
        // objects. The untouched class shows that taking one works otherwise.
        Assert.NotEqual(Done, ann.Ask(new CreateSpawnRole(filled)).ReturnCode);
        Assert.Equal(Done, ann.Ask(new CreateSpawnRole(role)).ReturnCode);

        static WorldObjectNode BodyIn(WorldObjectNode group) => group.Members.First(part => part.Kind.Blueprint == BlueprintType.Body);
    }

    [Fact]
    public void TemporaryCopy_ReleasedByOwner_StaysAfterTheRound()
    {
        using var server = new TestServer();
        using var eve = SimulatedClient.Join(server.Server, "Eve", QBGameMode.Edit);
        int group = eve.Create(BuiltInItem.Group, eve.World.RootIdWo)!.Value;
        int[] copies = [.. Enumerable.Range(0, 2).Select(_ => eve.Ask(new CloneWorldObjectTreeWithPosition(group, eve.Actor,
            ToRootGroup: true, AsPreview: false, IsTemporary: true, new(0, 9, 0), Quaternion.Identity)).Read<WorldObjectAnswer>().Object)];
        // Owner 0 means nobody. Releasing the first copy is the only difference from the second
        // one, which stays with Eve.
        Assert.Equal(Done, eve.Ask(new TransferOwnership(copies[0], 0, HasTransform: false)).ReturnCode);
        // The starting points are moved into the released copy. If the server still regarded it as
        // temporary, it would remove them with it, and players would have nowhere to start.
        int[] starts = [.. eve.World.WorldObjects.Values.Where(part => part.StartingTeam != null).Select(part => part.Id)];
        Assert.Equal(Done, eve.Ask(new TransferWorldObjectsToGroup(copies[0], starts)).ReturnCode);

        // The search happens in the same call as the start of the round, so nothing can change the
        // world in between. Find gives null for the second copy, which was still temporary.
        var left = server.Ask(QBGameMode.Edit, room =>
        {
            room.StartRound();
            return (First: room.World.Find(copies[0]), Second: room.World.Find(copies[1]),
                Starts: Array.ConvertAll(starts, room.World.Find));
        });
        Assert.NotNull(left.First);
        Assert.Null(left.Second);
        Assert.All(left.Starts, Assert.NotNull);
    }
}
