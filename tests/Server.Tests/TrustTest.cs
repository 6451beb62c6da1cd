using System.Collections.Concurrent;
using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server.Tests;

public class TrustTest
{
    [Fact]
    public void InvalidOperations_SentByBuilder_ChangeNothing()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        using var eve = SimulatedClient.Join(server.Server, "Eve", QBGameMode.Edit);
        int root = eve.World.RootIdWo;
        int land = Find(eve, WorldObjectType.CubeModelPrototypeTerrain), spawnPoint = Find(eve, WorldObjectType.SpawnPointBlue);
        int landPrototype = (int)eve.World.WorldObjects[land].Data!["protoTypeID"]!;
        int annsBody = eve.World.WorldObjects.Values.First(part => part.GroupId == ann.AvatarId).Id;
        int group = eve.Copy(spawnPoint).Read<WorldObjectAnswer>().Object;
        ann.Await<WorldObjectTreeClonedWithPosition>();

        var wrong = new (string Why, Action Try)[]
        {
            ("the terrain stays", () => eve.Send(new UnregisterWorldObject(land))),
            ("the root stays", () => eve.Send(new LockHierarchy(root, true))),
            ("there is one terrain", () => eve.Send(new CloneWorldObjectTree(land, 0, true, false))),
            ("avatars keep their bodies", () => eve.Send(new UnregisterWorldObject(annsBody))),
            ("avatars keep their owners", () => eve.Send(new TransferOwnership(eve.AvatarId, 0, HasTransform: false))),
            ("avatars can't be released either", () => eve.Send(new LockHierarchy(eve.AvatarId, false))),
            ("others report for themselves", () => eve.Send(new UpdateWorldObjectRunTimeData(ann.AvatarId, new() { { "emote", 1 } }))),
            ("players can't enlarge themselves", () => eve.Send(new UpdateWorldObjectRunTimeData(eve.AvatarId, new() { { "size", 50f } }))),
            ("clients can't report the death of other players",
                () => eve.Send(new PostGameMsg(QBGameMsgType.AvatarKilled, new() { { 0, ann.Actor }, { 1, eve.Actor }, { 2, (byte)3 } }))),
            ("living players weren't killed",
                () => eve.Send(new PostNotification(NotificationType.Kill, new() { { 7, eve.Actor }, { 6, ann.Actor }, { 8, (byte)3 } }))),
            ("groups can't contain themselves", () => eve.Send(new TransferWorldObjectsToGroup(root, [root]))),
            ("clients can't replace the cubes of an object", () => Change(new() { { "protoTypeID", landPrototype } })),
            ("the number of lives is an integer", () => Change(new() { { "Lives", 3f } })),
            ("skills have ranges", () => Change(new() { { "AvatarSettings", new DataDictionary { { "MaxHealth", 100_000 } } } })),
            ("boosters need all settings", () => Change(new() { { "GameBoosterPrototypeSetting", Boosters(new() { { "gsk", 10 } }) } })),
            ("boosters that aren't offered have ranges, too",
                () => Change(new() { { "FormerBoosters", Boosters(new() { { "sk", 101 }, { "gsk", 10 }, { "tsk", 600 } }) } })),
            ("texts have a maximum length", () => Change(new() { { "Blue", new string('a', 501) } })),
            ("nested data has a maximum depth", () => Change(new() { { "AvatarSettings", Nested(12) } })),
            ("objects only have the settings of their kind", () => Change(new() { { "Velocity", "1 0 0" } })),
            ("clients can't set references", () => Change(new() { { "BlueprintData", new DataDictionary { { "ParentID", land } } } })),
            ("there is no such material", () => Build(2, 0, 0, 0, 90, 0, 0, 7, 200)),
            ("there is no such corner", () => Build(2, 0, 0, 0, 90, 0, 0, 6, 20, 120, 125, 24, 4, 104, 100, 0, 5)),
            ("a record ends too early", () => Build(0, 0, 0, 0, 0, 0, 0, 2, 0)),
            ("positions have a maximum", () => Report(1e30f, 0)),
            ("positions are numbers", () => Report(float.NaN, 0)),
            ("reports can't come from the future", () => Report(1, 60_000)),
            ("hits have a maximum impulse", () => eve.Send(new CallWorldObject(annsBody,
                new() { { 0, new InteractionData(InteractionPackageType.ImpulseGunHit, new Vector3(0, 1e9f, 0)).ToByteArray() } }))),
        };
        eve.Responses.Clear();
        foreach (var (why, tryIt) in wrong)
        {
            int before = News();
            tryIt();
            eve.Send(new UpdateGold());
            eve.Until(() => eve.Responses.Count > 0 && eve.Responses[^1].Code == QBOperationCodes.UpdateGold);
            Assert.All(eve.Responses.SkipLast(1), answer => Assert.True(answer.ReturnCode != 0, why));
            ann.Ask(new UpdateGold());
            Assert.True(before == News(), why);
            eve.Responses.Clear();
        }

        // Valid changes are accepted.
        DataDictionary skills = new() { { "MaxHealth", 150 } }, booster = new() { { "sk", 10 }, { "gsk", 10 }, { "tsk", 600 } };
        Change(new()
        {
            { "AvatarSettings", skills }, { "GameBoosterPrototypeSetting", Boosters(booster) },
            { "Blue", new string('a', 500) },
        });
        Build(2, 0, 0, 0, 90, 0, 0, 7, 20);
        ann.Await<WorldObjectDataChanged>();
        ann.Await<PrototypeUpdated>();

        int News() => ann.Events.Count;

        void Change(DataDictionary data) => eve.Send(new UpdateWorldObjectDataPartial(spawnPoint, data));

        void Build(params byte[] deltas) => eve.Send(new UpdatePrototype(landPrototype, deltas));

        // Not as a record, because records with such numbers can't be sent.
        void Report(float height, int ahead) => eve.Peer.SendOperation((byte)QBOperationCodes.UpdateWorldObject, new()
        {
            { 22, eve.AvatarId }, { 35, eve.Peer.ServerTimeInMilliSeconds + ahead }, { 24, 0f }, { 25, height }, { 26, 0f },
            { 157, new byte[3] },
            { 36, TransformPackageType.Stop },
        });
    }

    [Fact]
    public void ObjectSettings_InvalidOrRequired_CannotBeSetOrRemoved()
    {
        var things = new Dictionary<string, int>();
        using var server = new TestServer(options => options.SampleWorld = () =>
        {
            var world = SmallIsland.Create();
            var model = world.CreatePrototype(new Dictionary<IntVector, CubeCell> { { default, new(4) } }, 0.5f);
            foreach (var kind in (ObjectKind[])[ObjectKinds.Of(BlueprintType.Rotator), ObjectKinds.Of(BlueprintType.MovingPlatformGroup),
                ObjectKinds.Of(WorldObjectType.JetPack)])
                things.Add($"{kind.Type}{kind.Blueprint}", world.CreateWithParts(kind, world.Root.Id, default, _ => model).Id);
            things.Add("Platform", world.PartOf(world.Find(things["BlueprintMovingPlatformGroup"])!, "Platform").Id);
            foreach (var type in (WorldObjectType[])[WorldObjectType.PickupItemSpawner, WorldObjectType.PickupCubeGun,
                WorldObjectType.TextMsg, WorldObjectType.SpawnPointGreen])
                things.Add($"{type}", world.Create(type, world.Root.Id, default).Id);
            things.Add("Haunt", world.CreateWithParts(ObjectKinds.Of(BlueprintType.Ghost), world.Root.Id, default, _ => model).Id);
            return world;
        });
        using var eve = SimulatedClient.Join(server.Server, "Eve", QBGameMode.Edit);
        Change("PickupItemSpawner", "itemType", 1_000_000_000);
        Change("PickupItemSpawner", "itemType", (int)AvatarItemType.Hand);
        Change("PickupItemSpawner", "variantId", 7);
        Change("PickupCubeGun", "itemData", new DataDictionary { { "material", "gold" } });
        Change("TextMsg", "text", new string('a', 501));
        Change("JetPackNone", "jetPackType", (byte)9);
        Change("SpawnPointGreen", "team", (int)QBTeam.Red);
        Assert.Null(eve.Create(BuiltInItem.Group, things["Haunt"]));
        foreach (object speed in (object[])["", "1 2", "1 NaN 0", "0 1e9 0", 5f])
            Change("Platform", "BlueprintData", new DataDictionary { { "Velocity", speed } });
        Change("BlueprintRotator", "BlueprintData", new DataDictionary { { "ParentID", things["BlueprintRotator"] } });
        foreach (var (thing, name) in new[] { ("JetPackNone", "jetPackType"), ("PickupItemSpawner", "itemType"),
            ("BlueprintMovingPlatformGroup", "BlueprintData") })
            eve.Send(new RemoveWorldObjectDataPartial(things[thing], new() { { name, "" } }));
        eve.Send(new RemoveWorldObjectDataPartial(things["BlueprintMovingPlatformGroup"],
            new() { { "BlueprintData", new DataDictionary { { "NextNodeMap", "" } } } }));
        eve.Ask(new UpdateGold());
        Assert.Empty(eve.Received<WorldObjectDataChanged>());
        Assert.Empty(eve.Received<WorldObjectDataRemoved>());

        // The parts of a group can only be removed, copied and moved together with it.
        foreach (int part in eve.World.WorldObjects.Values.Where(
            part => part.GroupId == things["BlueprintMovingPlatformGroup"] || part.GroupId == things["BlueprintRotator"])
            .Select(part => part.Id).ToArray())
            Assert.Equal((-1, -1, -1), (eve.Ask(new UnregisterWorldObject(part)).ReturnCode, eve.Copy(part).ReturnCode,
                eve.Ask(new TransferWorldObjectsToGroup(eve.World.RootIdWo, [part])).ReturnCode));
        Assert.Equal(0, eve.Copy(things["BlueprintRotator"]).ReturnCode);

        Change("PickupItemSpawner", "itemType", (int)AvatarItemType.Sword);
        Change("PickupCubeGun", "itemData", new DataDictionary { { "material", (byte)7 } });
        Change("TextMsg", "text", new string('a', 500));
        Change("Platform", "BlueprintData", new DataDictionary { { "Velocity", "0 -1.5 2" } });
        Change("PickupItemSpawner", "respawnTime", 60);
        eve.Send(new RemoveWorldObjectDataPartial(things["PickupItemSpawner"], new() { { "respawnTime", "" } }));
        eve.Await<WorldObjectDataRemoved>();
        Assert.Equal(5, eve.Received<WorldObjectDataChanged>().Count());

        void Change(string thing, string name, object value) =>
            eve.Send(new UpdateWorldObjectDataPartial(things[thing], new() { { name, value } }));
    }

    [Fact]
    public void Rejection_RequestHasMoreData_DoesNotRepeatIt()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server);
        using var eve = SimulatedClient.Join(server.Server);
        eve.Peer.SendOperation((byte)QBOperationCodes.TransferOwnership,
            new() { { 22, ann.AvatarId }, { 20, eve.Actor }, { 84, false }, { 99, new byte[800_000] } });
        eve.Until(() => eve.Responses.Count == 1);
        Assert.Equal((-1, ann.AvatarId), (eve.Responses[0].ReturnCode, eve.Responses[0].Read<OwnershipAnswer>().Object));
        Assert.InRange(eve.Responses[0].Parameters.Length, 0, 20);
    }

    [Fact]
    public void World_TooMuchData_RejectsCopies()
    {
        using var server = new TestServer(options => options.SampleWorld = SimulatedClient.IslandWithGate);
        using var eve = SimulatedClient.Join(server.Server, "Eve", QBGameMode.Edit);
        int group = eve.Create(BuiltInItem.Group, eve.World.RootIdWo)!.Value, heavy = eve.CopyGate(1)[0];
        eve.Ask(new TransferWorldObjectsToGroup(group, [heavy]));
        eve.Send(new UpdateWorldObjectDataPartial(heavy, new() { { "Blue", new string('a', 500) }, { "Red", new string('a', 500) } }));
        int copies = 1;
        while (eve.Copy(group) is { ReturnCode: 0 } copy)
        {
            Assert.InRange(copies *= 2, 0, 2000);
            eve.Ask(new TransferWorldObjectsToGroup(group, [copy.Read<WorldObjectAnswer>().Object]));
        }
        using var late = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        Assert.Equal(copies, late.World.WorldObjects.Values.Count(part => part.Data!.ContainsKey("Blue")));
    }

    [Fact]
    public void World_TooManyLinks_RejectsCopies()
    {
        int group = 0;
        using var server = new TestServer(options => options.SampleWorld = () =>
        {
            var world = SmallIsland.Create();
            group = world.Create(WorldObjectType.Group, world.Root.Id, default).Id;
            int[] gates = [.. Enumerable.Range(0, 400).Select(_ => world.Create(WorldObjectType.And, group, default).Id)];
            for (int i = 0; i < gates.Length; i++)
                for (int j = 0; j < i; j++)
                    world.AddLink(gates[j], gates[i]);
            return world;
        });
        // Two builders, because a client that causes this much work is throttled for a long time.
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        using var eve = SimulatedClient.Join(server.Server, "Eve", QBGameMode.Edit);
        ann.KeepsEvents = eve.KeepsEvents = false;
        Assert.Equal((0, -1), (ann.Copy(group).ReturnCode, eve.Copy(group).ReturnCode));
    }

    [Fact]
    public void Terrain_TooManyEvents_IsRepairedOnce()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        using var eve = SimulatedClient.Join(server.Server, "Eve", QBGameMode.Edit);
        int fine = (int)eve.World.WorldObjects[Find(eve, WorldObjectType.CubeModelTerrainFineGrained)].Data!["protoTypeID"]!;
        byte[] many = [.. Enumerable.Repeat(new CubeDelta(CubeAction.Added, default, new CubeCell(4)).ToBytes(), 60_000)
            .SelectMany(delta => delta)];
        eve.Send(new UpdatePrototype(fine, many));
        eve.Send(new UpdatePrototype(fine, many));
        eve.Ask(new UpdateGold());
        ann.Ask(new UpdateGold());
        Assert.Single(ann.Received<TerrainReset>());
    }

    [Fact]
    public void ServerLog_LongTextsFromClient_AreShortenedToOneLine()
    {
        var log = new ConcurrentQueue<string>();
        using var server = new TestServer(options => options.Log = log.Enqueue);
        using var eve = SimulatedClient.Join(server.Server, "Eve", QBGameMode.Edit);
        string words = "Fine.\nAnn (1) left\e[2J" + new string('a', 1000);
        eve.Send(new ClientLog(words, "", 0, [], []));
        eve.Send(new UpdateWorldObjectDataPartial(eve.World.RootIdWo, new() { { "Lives", words } }));
        eve.Ask(new UpdateGold());
        string[] written = [.. log.Where(line => line.Contains("Fine."))];
        Assert.Equal(2, written.Length);
        Assert.All(written, line => Assert.True(line.Length < 600 && !line.Any(char.IsControl), line));

        // And only a few lines.
        for (int i = 0; i < 200; i++)
        {
            eve.Send(new ClientLog("Again", "", 0, [], []));
            eve.Send(new LogicActivateRequest(-1, true));
        }
        eve.Ask(new UpdateGold());
        Assert.InRange(log.Count, 10, 40);
    }

    [Fact]
    public void Groups_NestedTooDeeply_AreRejected()
    {
        using var server = new TestServer();
        using var builder = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        int group = builder.World.RootIdWo, depth = 0;
        while (builder.Create(BuiltInItem.Group, group) is { } inner)
        {
            group = inner;
            Assert.InRange(++depth, 1, 60);
        }
        Assert.InRange(depth, 10, 60);

        // Two deep groups can't be put into each other either.
        int first = builder.Create(BuiltInItem.Group, builder.World.RootIdWo)!.Value;
        builder.Create(BuiltInItem.Group, first);
        int parent = builder.World.WorldObjects[group].GroupId;
        Assert.Equal(-1, Move(first, parent));
        Assert.Equal(0, Move(first, builder.World.WorldObjects[parent].GroupId));

        short Move(int what, int where) => builder.Ask(new TransferWorldObjectsToGroup(where, new[] { what })).ReturnCode;
    }

    static int Find(SimulatedClient client, WorldObjectType type) =>
        client.World.WorldObjects.Values.First(part => part.WorldObjectType == type).Id;

    static DataDictionary Boosters(DataDictionary speed) => new() { { "Speed", speed } };

    static DataDictionary Nested(int depth) => depth == 0 ? [] : new() { { "inner", Nested(depth - 1) } };
}
