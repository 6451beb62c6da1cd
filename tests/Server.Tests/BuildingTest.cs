using System.Numerics;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server.Tests;

public class BuildingTest
{
    [Fact]
    public void WhatOneBuilderDoesReachesTheOtherAndOutlivesTheServer()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        using var bob = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);

        int group = Create(ann, bob, BuiltInItem.Group, ann.World.RootIdWo);
        int model = Create(ann, bob, BuiltInItem.CubeModel, group);
        int other = Create(ann, bob, BuiltInItem.CubeModel, group);

        ann.Send(QBOperationCodes.UpdateWorldObjectDataPartial, new()
        {
            { 22, model }, { 18, new DataDictionary { { "Speed", 2.5f }, { "Inner", new DataDictionary { { "flag", true } } } } },
        });
        Assert.Equal(2.5f, bob.Await(QBEventCodes.UpdateWorldObjectDataPartial).Get<DataDictionary>(18)["Speed"]);

        ann.Send(QBOperationCodes.AddLink, new() { { 57, model }, { 56, other } });
        ann.Send(QBOperationCodes.AddLink, new() { { 57, other }, { 56, model } });
        int link = bob.Await(QBEventCodes.AddLink).Get<int>(58);

        // Everybody copies the tree by itself: group, then its members by their numbers, then the link.
        var clone = ann.Ask(QBOperationCodes.CloneWorldObjectTree, new() { { 22, group }, { 20, 0 }, { 101, true }, { 127, false } });
        int copy = clone.Parameters.Get<int>(22);
        var told = bob.Await(QBEventCodes.CloneWorldObjectTree);
        Assert.Equal([group, copy], told.Get<int[]>(72));
        Assert.Equal(link + 1, told.Get<int>(58));
        Assert.Single(bob.Heard(QBEventCodes.AddLink));

        // A cube more on the copy alone: first a model of its own, then the cube.
        Assert.Equal(0, ann.Ask(QBOperationCodes.RequestWoUniquePrototype, new() { { 22, copy + 1 } }).ReturnCode);
        int prototype = bob.Await(QBEventCodes.WoUniquePrototype).Get<int>(47);
        ann.Send(QBOperationCodes.UpdatePrototype, new() { { 47, prototype }, { 49, new byte[] { 2, 0, 1, 0, 0, 0, 0, 7, 5 } } });
        bob.Await(QBEventCodes.UpdatePrototype);

        // What one holds, the other can't take or remove.
        Assert.Equal(0, bob.Ask(QBOperationCodes.TransferOwnership, new() { { 22, other }, { 20, bob.Actor }, { 84, false } }).ReturnCode);
        Assert.Equal(-1, ann.Ask(QBOperationCodes.TransferOwnership, new() { { 22, other }, { 20, ann.Actor }, { 84, false } }).ReturnCode);
        Assert.Equal(-1, ann.Ask(QBOperationCodes.UnregisterWorldObject, new() { { 22, other } }).ReturnCode);
        Assert.Equal(0, bob.Ask(QBOperationCodes.UnregisterWorldObject, new() { { 22, other } }).ReturnCode);
        ann.Await(QBEventCodes.UnregisterWorldObject, gone => gone.Get<int>(22) == other);

        server.Restart();
        using var later = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);
        var world = later.World;
        Assert.Equal(new[] { group, model }, world.WorldObjects.Keys.Where(id => id == group || id == model || id == other).Order());
        Assert.Equal(2.5f, world.WorldObjects[model].Data!["Speed"]);
        Assert.Equal(true, ((DataDictionary)world.WorldObjects[model].Data!["Inner"]!)["flag"]);
        Assert.Equal((copy, copy + 1, copy + 2), (world.WorldObjects[copy + 1].GroupId, world.Links.Values.Single().OutputWOID, world.Links.Values.Single().InputWOID));
        Assert.Equal(prototype, world.WorldObjects[copy + 1].Data!["protoTypeID"]);
        Assert.Equal(2, world.Prototypes[prototype].Cubes.Count);
        // Figures are of the moment: only the one who is there now has any.
        Assert.All(world.WorldObjects.Values.Where(part => part.WorldObjectType is WorldObjectType.BuildModeAvatar or WorldObjectType.PlayModeAvatar),
            figure => Assert.Equal(later.Actor, figure.OwnerActorNr));
    }

    [Fact]
    public void PlayersGetWhatWasPublishedAndCanChangeNothing()
    {
        using var server = new TestServer();
        using var owner = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        using var builder = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);
        int first = Create(owner, builder, BuiltInItem.CubeModel, owner.World.RootIdWo);
        Assert.Equal(-2, builder.Ask(QBOperationCodes.PublishPlanet, new() { { 64, false } }).ReturnCode);
        Assert.Equal(0, owner.Ask(QBOperationCodes.PublishPlanet, new() { { 64, false } }).ReturnCode);
        int second = Create(owner, builder, BuiltInItem.CubeModel, owner.World.RootIdWo);

        using var player = SimulatedClient.Join(server.Server, "Bob");
        Assert.Contains(first, player.World.WorldObjects.Keys);
        Assert.True(!player.World.WorldObjects.TryGetValue(second, out var there) || there.WorldObjectType != WorldObjectType.CubeModel || there.OwnerActorNr != 0);
        Assert.Equal(-2, player.Ask(QBOperationCodes.UnregisterWorldObject, new() { { 22, first } }).ReturnCode);
        Assert.Equal(-2, player.Ask(QBOperationCodes.CloneWorldObjectTree, new() { { 22, first }, { 20, 0 }, { 101, true }, { 127, false } }).ReturnCode);
    }

    [Fact]
    public void ALateJoinerGetsTheStateOfTheMoment()
    {
        using var server = new TestServer();
        using var first = SimulatedClient.Join(server.Server);
        first.ReportPose(new Vector3(4, 5, 6), TransformPackageType.Stop);
        first.Send(QBOperationCodes.UpdateWorldObjectRunTimeData, new() { { 22, first.Figure }, { 70, new DataDictionary { { "health", 40f } } } });
        first.Send(QBOperationCodes.UpdateWorldObjectRunTimeData, new() { { 22, first.Figure }, { 70, new DataDictionary { { "health", 40 } } } });
        byte[] crater = new ExplosionEvent(RuntimeEventType.Bazooka, new Vector3(1, 2, 3)).Data;
        first.Send(QBOperationCodes.RuntimeEvent, new() { { 245, crater } });
        first.Ask(QBOperationCodes.UpdateGold);

        using var late = SimulatedClient.Join(server.Server);
        Assert.Equal(new Vector3(4, 5, 6), late.World.WorldObjects[first.Figure].Position);
        Assert.Equal(40f, late.World.WorldObjects[first.Figure].RunTimeData["health"]);
        Assert.Equal([0, 0, 0, 1, .. crater], late.TerrainEvents);
    }

    static int Create(SimulatedClient builder, SimulatedClient other, BuiltInItem kind, int group)
    {
        int before = other.Heard(QBEventCodes.PendingByteDataBatch).Count();
        var parameters = new ParameterTable
        {
            { 115, kind }, { 23, group }, { 245, new ParameterTable { { 1, 1f }, { 2, (byte)21 }, { 3, 0 } } }, { 20, 0 }, { 39, true },
        };
        TransformHelper.SetPosition(parameters, new Vector3(0, 10, 0));
        TransformHelper.SetRotation(parameters, Quaternion.Identity);
        TransformHelper.SetScale(parameters, Vector3.One);
        builder.Send(QBOperationCodes.RequestBuiltInItem, parameters);
        other.Until(() => other.Heard(QBEventCodes.PendingByteDataBatch).Count() > before);
        var batch = other.Heard(QBEventCodes.PendingByteDataBatch).Last();
        Assert.Equal(builder.Actor, batch.Get<int>(254));
        return PavuroDataPackage.Read(new BytePacker(batch.Get<byte[]>(245)), true).RootIdWo;
    }
}
