using System.Numerics;
using Pavuro.Client.GameModes;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.World;

/// <summary>Groups, their members and the registry, in a joined world.</summary>
public sealed class ObjectTreeTest : IDisposable
{
    const int First = RunningGame.FreeIds;

    readonly RunningGame run = new();
    readonly QBWorldObjectClientManagerNetwork registry;
    readonly int root;

    public ObjectTreeTest()
    {
        run.Join();
        registry = QBGameControllerBase.WOCM;
        root = registry.RootGroup.Id;
    }

    public void Dispose() => run.Dispose();

    [Fact]
    public void Members_go_with_their_group_and_keep_their_place_when_they_leave_it()
    {
        var group = Add<QBGroup>(1, root, new(10, 0, 0));
        var inner = Add<QBGroup>(2, First + 1, new(0, 5, 0));
        var box = Add<QBToggleBox>(3, First + 2, new(0, 0, 2), WorldObjectType.ToggleBox);
        group.Initialize();
        Assert.Equal((new(0, 0, 2), new(10, 5, 2)), (box.Position, box.WorldPosition));

        // Once because its group moved, once because that group was told so twice: by the one above, and by listening to it.
        int heard = 0;
        box.PositionChanged += (_, moved) => heard += moved.NewPos == new Vector3(20, 5, 2) ? 1 : 0;
        group.Position = new(20, 0, 0);
        Assert.Equal(2, heard);

        registry.OnTransferWorldObjectsToGroupEvent(root, [box.Id, First + 99]);
        Assert.Equal((new(20, 5, 2), root), (box.WorldPosition, box.GroupId));
        Assert.Empty(inner.Children);
        Assert.Equal(box, registry.GetWorldObjectClientRoot(box.Id));
        Assert.Throws<InvalidOperationException>(() => inner.TransferChild(group.Id));

        // What has left hears no more of its former group.
        group.TransferChild(box.Id);
        registry.RootGroup.TransferChild(inner.Id);
        int innerHeard = 0;
        inner.PositionChanged += (_, _) => innerHeard++;
        group.Position = default;
        Assert.Equal(0, innerHeard);
    }

    /// <summary>Culling, and lines between things, go by what they are told.</summary>
    [Fact]
    public void What_turns_about_a_point_beside_it_tells_where_it_has_got()
    {
        var box = Add<QBToggleBox>(1, root, new(10, 0, 0), WorldObjectType.ToggleBox);
        var heard = new List<Vector3>();
        box.PositionChanged += (_, moved) => heard.Add(moved.NewPos);
        box.RotateAround(new(5, 0, 0), Vector3.UnitY, 180);
        Assert.Equal(0, Assert.Single(heard).X, 0.001f);
        box.RotateAround(box.WorldPosition, Vector3.UnitY, 90);
        Assert.Single(heard);
    }

    [Fact]
    public void In_whole_metres_places_to_start_and_flags_stand_on_the_ground()
    {
        foreach (var (number, type) in new[] { WorldObjectType.SpawnPointRed, WorldObjectType.Flag, WorldObjectType.CheckPoint,
            WorldObjectType.ToggleBox }.Index())
            Assert.Equal(type == WorldObjectType.ToggleBox ? 6.5f : 6, Add<QBLogicObject>(1 + number, root, default,
                type).GetClosestGridPoint(1, new(0.3f, 6.2f, 0.4f)).Y);
    }

    [Fact]
    public void A_group_is_as_large_as_its_members_and_is_selected_through_them()
    {
        var group = Add<QBGroup>(1, root, default);
        Assert.Equal(default, group.GetLocalBounds(BoundsContext.Default));
        var box = Add<QBToggleBox>(2, First + 1, new(5, 0, 0), WorldObjectType.ToggleBox);
        box.Scale = new(2);
        var (own, bounds) = (box.GetLocalBounds(BoundsContext.Default), group.GetLocalBounds(BoundsContext.Default));
        Assert.Equal((own.Size * 2, own.Center * 2 + new Vector3(5, 0, 0)), (bounds.Size, bounds.Center));

        int selected = 0;
        box.SelectedChanged += (_, change) => selected += change.Selected ? 1 : -1;
        group.Select(Color.White);
        group.Select(Color.White);
        Assert.Equal((true, 1), (group.Selected, selected));
        Assert.Single(box.SceneObject.GetAllBelow<SelectionBox>());
        group.DeSelect();
        Assert.Equal((false, 0), (group.Selected, selected));
        run.Until(() => box.SceneObject.GetBelow<SelectionBox>() is null);
    }

    [Fact]
    public void A_tree_goes_from_its_leaves_to_its_root_and_everybody_hears_it_once()
    {
        var group = Add<QBGroup>(1, root, default);
        Add<QBGroup>(2, First + 1, default);
        var round = Add<QBRoundCube>(3, First + 2, default, WorldObjectType.RoundCube);
        var reference = registry.GetWorldObjectClientRef<QBRoundCube>(round.Id);
        Assert.Equal(round, registry.GetSingletonWorldObject<QBRoundCube>());
        Assert.Null(registry.GetSingletonWorldObject<QBLogicObject>());
        Assert.Equal(round, QBWorldObjectClientManager.GetQBObject(SceneObject.Create("Part", round.SceneObject).Transform));

        var gone = new List<int>();
        foreach (int id in new[] { 1, 2, 3 })
            registry.SubscribeWODestroyedEvent(First + id, (_, destroyed) => gone.Add(destroyed.WordObjectID - First));
        registry.DestroyWO(group.Id);
        Assert.Equal([3, 2, 1], gone);
        Assert.Null(reference.WorldObjectClient);
        Assert.Null(registry.GetSingletonWorldObject<QBRoundCube>());
        run.Frames(1);
        Assert.True(round.SceneObject == null);

        // Another one under the same number is another one.
        Add<QBGroup>(1, root, default);
        registry.DestroyWO(First + 1);
        Assert.Equal(3, gone.Count);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void Who_takes_over_a_moving_object_reports_it_from_then_on()
    {
        var transforms = QBGameControllerBase.Game.TransformNetworkManager;
        int actor = QBGameControllerBase.LocalPlayer.ActorNr;
        var group = Add<QBGroup>(1, root, default);
        var member = Add<QBGroup>(2, group.Id, default);
        group.OwnerActorNr = actor + 1;
        transforms.AddTransformPackage(group.Id,
            new(Vector3.One, Quaternion.Identity, QBNetworkGame.ServerTimeInMilliSeconds, TransformPackageType.Interpolate));
        Assert.IsType<QBNetworkListener>(transforms.GetNetworkObject(group.Id));

        var answers = new List<(int Owner, bool Success)>();
        registry.OnWorldObjectTransferOwnershipResponse += (_, answer) => answers.Add((answer.OwnerActorNr, answer.Success));
        registry.TransferOwnershipResponse(group.Id, actor, success: true);
        registry.TransferOwnershipResponse(group.Id, actor + 1, success: false);
        Assert.IsType<QBNetworkReporter>(transforms.GetNetworkObject(group.Id));
        Assert.Equal(actor, group.OwnerActorNr);
        registry.TransferOwnershipResponse(group.Id, 0, success: true);
        Assert.Null(transforms.GetNetworkObject(group.Id));
        Assert.Equal([(actor, true), (actor + 1, false), (0, true)], answers);

        // As often as the player puts it to sleep and wakes it.
        for (int i = 0; i < 2; i++)
        {
            group.SetNetworkObject(true);
            group.RemoveNetworkObject();
        }

        registry.LockHierarchyResponse(group.Id, lockObject: true, success: false);
        Assert.Equal((0, 0), (group.OwnerActorNr, member.OwnerActorNr));
        registry.LockHierarchyResponse(group.Id, lockObject: true, success: true);
        Assert.Equal((actor, actor), (group.OwnerActorNr, member.OwnerActorNr));
    }

    [Fact]
    public void What_the_server_keeps_is_seen_again()
    {
        var spawnPoint = registry.GetValidSpawnPoint()!;
        string reason = "";
        Assert.True(spawnPoint.Delete(registry, ref reason));
        Assert.False(spawnPoint.SceneObject.IsActive);
        run.Until(() => spawnPoint.SceneObject.IsActive);
        Assert.True(registry.Contains(spawnPoint.Id));
    }

    [Fact]
    public void An_object_that_cannot_be_built_is_missing_and_no_more()
    {
        int before = registry.Count;
        run.Add(Records.Of(First + 1, First + 77));
        run.Add(Records.Of(First + 2, root, WorldObjectType.ShrinkGun));
        Assert.Equal(before, registry.Count);
        Assert.Equal(2, run.TakeErrors().Length);

        Assert.Equal(Vector3.Zero, Add<QBGroup>(3, root, new(float.NaN, 0, 0)).Position);
    }

    [Fact]
    public void Copies_are_numbered_alike_where_something_cannot_be_built()
    {
        var group = Add<QBGroup>(1, root, default);
        // It has come into its group when it turns out that its cubes are unknown.
        Add<QBGroup>(2, group.Id, default, WorldObjectType.CubeModel);
        Add<QBToggleBox>(3, First + 2, default, WorldObjectType.ToggleBox);
        Add<QBToggleBox>(4, group.Id, default, WorldObjectType.ToggleBox);
        Assert.Single(run.TakeErrors());

        QBGameControllerBase.Game.World.OnCloneWorldObjectTreeEvent(0, 0, false, group.Id, First + 11, First, First);
        Assert.Equal([First + 11, First + 12, First + 13, First + 14], registry.WorldObjects.Keys.Where(id => id > First + 10).Order());
        Assert.Equal((First + 12, First + 11), (registry.GetWorldObject(First + 13).GroupId, registry.GetWorldObject(First + 14).GroupId));
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void A_package_shows_its_objects_apart_from_the_world_and_takes_them_away_again()
    {
        var package = new PavuroDataPackage { RootIdWo = 1 };
        foreach (var (id, group, type) in new[] { (1, -1, WorldObjectType.Group), (2, 1, WorldObjectType.ToggleBox),
            (3, 1, WorldObjectType.Battery) })
        {
            var wo = new WorldObjectNode { Id = id, GroupId = group, WorldObjectType = type, Scale = Vector3.One,
                Rotation = Quaternion.Identity, Data = [] };
            package.WorldObjects.Add(id, wo);
            (package.WorldObjects.GetValueOrDefault(group) as WorldObjectNode)?.Members.Add(wo);
        }
        package.Links.Add(7, new(7, 3, 2, false));
        var stream = PavuroDataHandlerWrapper.GetBytePackerFromPavuroDataPackage(PavuroDataHandlerWrapper.Version, package, false)!;
        byte[] twice = [.. stream.ToArray(), .. stream.ToArray()];

        int before = registry.Count;
        var reader = new BytePacker(twice);
        var (first, second) = (new PavuroPackageClient(reader, false), new PavuroPackageClient(reader, false));
        Assert.Equal(0, reader.Remaining);
        first.InventoryInitialize();
        Assert.Equal((3, 1, before), (first.WorldObjects.Count, second.Links.Count, registry.Count));
        Assert.Equal(first.Root, first.WorldObjects[2].Group);
        var shown = first.Root!.SceneObject;
        first.Destroy();
        second.Destroy();
        run.Frames(1);
        Assert.True(shown == null);

        // A damaged one leaves nothing behind.
        int objects = Scenes.Active.Roots.Count;
        Assert.ThrowsAny<Exception>(() => new PavuroPackageClient(new(twice[..(twice.Length / 2 - 20)]), false));
        run.Frames(1);
        Assert.Equal(objects, Scenes.Active.Roots.Count);
    }

    T Add<T>(int number, int group, Vector3 position, WorldObjectType type = WorldObjectType.Group) where T : QBWorldObjectClient =>
        run.Add<T>(First + number, type, group, position);
}
