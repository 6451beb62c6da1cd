using System.Collections.Concurrent;
using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server.Tests;

public class TrustTest
{
    [Fact]
    public void WhatNobodyMayDoChangesNothing()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        using var eve = SimulatedClient.Join(server.Server, "Eve", QBGameMode.Edit);
        int root = eve.World.RootIdWo;
        int land = Find(eve, WorldObjectType.CubeModelPrototypeTerrain), spawnPoint = Find(eve, WorldObjectType.SpawnPointBlue);
        int landPrototype = (int)eve.World.WorldObjects[land].Data!["protoTypeID"]!;
        int annsBody = eve.World.WorldObjects.Values.First(part => part.GroupId == ann.Figure).Id;
        int group = eve.Copy(spawnPoint).Parameters.Get<int>(Param.Object);
        ann.Await(QBEventCodes.CloneWorldObjectTree);

        var wrong = new (string Why, QBOperationCodes Code, ParameterTable Parameters)[]
        {
            ("the terrain stays", QBOperationCodes.UnregisterWorldObject, new() { { Param.Object, land } }),
            ("the root stays", QBOperationCodes.LockHierarchy, new() { { Param.Object, root }, { Param.Locks, true } }),
            ("there is one terrain", QBOperationCodes.CloneWorldObjectTree,
                new() { { Param.Object, land }, { Param.Owner, 0 }, { Param.ToRootGroup, true }, { Param.AsPreview, false } }),
            ("figures keep their bodies", QBOperationCodes.UnregisterWorldObject, new() { { Param.Object, annsBody } }),
            ("figures keep their owners", QBOperationCodes.TransferOwnership,
                new() { { Param.Object, eve.Figure }, { Param.Owner, 0 }, { Param.HasTransform, false } }),
            ("figures can't be let go either", QBOperationCodes.LockHierarchy,
                new() { { Param.Object, eve.Figure }, { Param.Locks, false } }),
            ("others speak for themselves", QBOperationCodes.UpdateWorldObjectRunTimeData,
                new() { { Param.Object, ann.Figure }, { Param.RuntimeData, new DataDictionary { { "emote", 1 } } } }),
            ("groups don't hold themselves", QBOperationCodes.TransferWorldObjectsToGroup,
                new() { { Param.Object, root }, { Param.Objects, new[] { root } } }),
            ("the server says who shows which cubes", QBOperationCodes.UpdateWorldObjectDataPartial,
                Change(spawnPoint, new() { { "protoTypeID", landPrototype } })),
            ("lives are counted", QBOperationCodes.UpdateWorldObjectDataPartial, Change(spawnPoint, new() { { "Lives", 3f } })),
            ("skills have ranges", QBOperationCodes.UpdateWorldObjectDataPartial,
                Change(spawnPoint, new() { { "AvatarSettings", new DataDictionary { { "MaxHealth", 100_000 } } } })),
            ("boosters are whole", QBOperationCodes.UpdateWorldObjectDataPartial,
                Change(spawnPoint, new() { { "GameBoosterPrototypeSetting", Boosters(new() { { "gsk", 10 } }) } })),
            ("texts have an end", QBOperationCodes.UpdateWorldObjectDataPartial,
                Change(spawnPoint, new() { { "text", new string('a', 200_000) } })),
            ("data within data has an end", QBOperationCodes.UpdateWorldObjectDataPartial, Change(spawnPoint, Nested(12))),
            ("there is no such material", QBOperationCodes.UpdatePrototype, Cubes(landPrototype, 2, 0, 0, 0, 90, 0, 0, 7, 200)),
            ("there is no such corner", QBOperationCodes.UpdatePrototype,
                Cubes(landPrototype, 2, 0, 0, 0, 90, 0, 0, 6, 20, 120, 125, 24, 4, 104, 100, 0, 5)),
            ("a record ends too early", QBOperationCodes.UpdatePrototype, Cubes(landPrototype, 0, 0, 0, 0, 0, 0, 0, 2, 0)),
            ("places have an end", QBOperationCodes.UpdateWorldObject, Report(eve, 1e30f, 0)),
            ("places are numbers", QBOperationCodes.UpdateWorldObject, Report(eve, float.NaN, 0)),
            ("nobody knows the future", QBOperationCodes.UpdateWorldObject, Report(eve, 1, 60_000)),
        };
        eve.Responses.Clear();
        foreach (var (why, code, parameters) in wrong)
        {
            int before = News();
            eve.Send(code, parameters);
            eve.Send(QBOperationCodes.UpdateGold);
            eve.Until(() => eve.Responses.Count > 0 && eve.Responses[^1].OperationCode == (byte)QBOperationCodes.UpdateGold);
            Assert.All(eve.Responses.SkipLast(1), answer => Assert.True(answer.ReturnCode != 0, why));
            ann.Ask(QBOperationCodes.UpdateGold);
            Assert.True(before == News(), why);
            eve.Responses.Clear();
        }

        // And what one may do is done.
        DataDictionary skills = new() { { "MaxHealth", 150 } }, booster = new() { { "sk", 10 }, { "gsk", 10 }, { "tsk", 600 } };
        eve.Send(QBOperationCodes.UpdateWorldObjectDataPartial, Change(spawnPoint, new()
        {
            { "AvatarSettings", skills }, { "GameBoosterPrototypeSetting", Boosters(booster) },
            { "text", new string('a', 20_000) }, { "nested", Nested(5) },
        }));
        eve.Send(QBOperationCodes.UpdatePrototype, Cubes(landPrototype, 2, 0, 0, 0, 90, 0, 0, 7, 20));
        ann.Await(QBEventCodes.UpdateWorldObjectDataPartial);
        ann.Await(QBEventCodes.UpdatePrototype);

        int News() => ann.Events.Count(data => data.Code != (byte)QBEventCodes.LogicFrame);
    }

    [Fact]
    public void AFullTerrainIsMadeWholeOnce()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server);
        using var eve = SimulatedClient.Join(server.Server);
        int fine = (int)eve.World.WorldObjects[Find(eve, WorldObjectType.CubeModelTerrainFineGrained)].Data!["protoTypeID"]!;
        byte[] many = [.. Enumerable.Repeat(new CubeDelta(CubeAction.Added, default, new CubeCell(4)).ToBytes(), 60_000).SelectMany(delta => delta)];
        eve.Send(QBOperationCodes.UpdatePrototype, Cubes(fine, many));
        eve.Send(QBOperationCodes.UpdatePrototype, Cubes(fine, many));
        eve.Ask(QBOperationCodes.UpdateGold);
        ann.Ask(QBOperationCodes.UpdateGold);
        Assert.Single(ann.Heard(QBEventCodes.ResetTerrainEvent));
    }

    [Fact]
    public void OfAHitNothingButTheHitIsPassedOn()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server);
        using var eve = SimulatedClient.Join(server.Server);
        byte[] hit = new InteractionData(InteractionPackageType.ImpulseGunHit, Vector3.One).ToByteArray();
        eve.Send(QBOperationCodes.WorldObjectRPCOperation, new()
        {
            { Param.Object, ann.Figure }, { Param.ObjectMessage, new ParameterTable { { 0, (byte[])[.. hit, .. new byte[100_000]] }, { 1, "more" } } },
        });
        var message = ann.Await(QBEventCodes.WorldObjectRPCEvent).Get<ParameterTable>(Param.ObjectMessage);
        Assert.Equal((1, Convert.ToHexString(hit)), (message.Count, Convert.ToHexString(message.Get<byte[]>(0))));
    }

    [Fact]
    public void ClientsWriteNoMoreThanALineIntoTheLog()
    {
        var log = new ConcurrentQueue<string>();
        using var server = new TestServer(options => options.Log = log.Enqueue);
        using var eve = SimulatedClient.Join(server.Server, "Eve", QBGameMode.Edit);
        string words = "Fine.\nAnn (1) left\e[2J" + new string('a', 10_000);
        eve.Peer.Send(new ClientLog(words, "", 0, [], []));
        eve.Send(QBOperationCodes.UpdateWorldObjectDataPartial, Change(eve.World.RootIdWo, new() { { "Lives", words } }));
        eve.Ask(QBOperationCodes.UpdateGold);
        string[] written = [.. log.Where(line => line.Contains("Fine."))];
        Assert.Equal(2, written.Length);
        Assert.All(written, line => Assert.True(line.Length < 600 && !line.Any(char.IsControl), line));
    }

    [Fact]
    public void GroupsLieWithinEachOtherOnlySoDeep()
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

        // Neither can two towers be put on top of each other.
        int first = builder.Create(BuiltInItem.Group, builder.World.RootIdWo)!.Value;
        builder.Create(BuiltInItem.Group, first);
        int parent = builder.World.WorldObjects[group].GroupId;
        Assert.Equal(-1, Move(first, parent));
        Assert.Equal(0, Move(first, builder.World.WorldObjects[parent].GroupId));

        short Move(int what, int where) => builder.Ask(QBOperationCodes.TransferWorldObjectsToGroup,
            new() { { Param.Object, where }, { Param.Objects, new[] { what } } }).ReturnCode;
    }

    static int Find(SimulatedClient client, WorldObjectType type) =>
        client.World.WorldObjects.Values.First(part => part.WorldObjectType == type).Id;

    static ParameterTable Change(int id, DataDictionary data) => new() { { Param.Object, id }, { Param.Data, data } };

    static DataDictionary Boosters(DataDictionary speed) => new() { { "Speed", speed } };

    static DataDictionary Nested(int depth) => depth == 0 ? [] : new() { { "inner", Nested(depth - 1) } };

    static ParameterTable Cubes(int prototype, params byte[] deltas) =>
        new() { { Param.Prototype, prototype }, { Param.CubeDeltas, deltas } };

    static ParameterTable Report(SimulatedClient client, float height, int ahead) => new()
    {
        { Param.Object, client.Figure }, { Param.Time, client.Peer.ServerTimeInMilliSeconds + ahead },
        { 24, 0f }, { 25, height }, { 26, 0f },
        { Param.CompressedRotation, new byte[3] }, { Param.TransformType, TransformPackageType.Stop },
    };
}
