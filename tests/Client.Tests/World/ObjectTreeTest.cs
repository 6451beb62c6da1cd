/*
 * Exercises the tree of world objects in a joined world: positions relative to groups, events,
 * bounds, selection, ownership, cloning and removal. The constructor joins and then fetches the
 * registry and the id of its root group, which all tests share as their starting point. Add puts
 * records into the world under predictable ids, and the tests call the registry's handlers for
 * server events directly, so most of them need no answer from the server. Errors that a test
 * provokes are taken from RunningGame and counted, which shows that bad input was reported and not
 * just ignored.
 */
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
    /// <summary>
    /// The tests number their objects from 1, and object n has the id First + n.
    /// </summary>
    const int First = RunningGame.FreeIds;

    readonly RunningGame run = new();
    readonly QBWorldObjectClientManagerNetwork registry;
    readonly int root;

    /// <summary>
    /// The registry is only fetched after joining, since the root group is read from the joined
    /// world.
    /// </summary>
    public ObjectTreeTest()
    {
        run.Join();
        registry = QBGameControllerBase.WOCM;
        root = registry.RootGroup.Id;
    }

    public void Dispose() => run.Dispose();

    [Fact]
    public void GroupMembers_GroupMovesOrMemberLeaves_KeepRelativeOrWorldPosition()
    {
        // Each position is relative to the group around it: (10, 0, 0) + (0, 5, 0) + (0, 0, 2)
        // puts the box at (10, 5, 2) in the world.
        var group = Add<QBGroup>(1, root, new(10, 0, 0));
        var inner = Add<QBGroup>(2, First + 1, new(0, 5, 0));
        var box = Add<QBToggleBox>(3, First + 2, new(0, 0, 2), WorldObjectType.ToggleBox);
        group.Initialize();
        Assert.Equal((new(0, 0, 2), new(10, 5, 2)), (box.Position, box.WorldPosition));

        // The inner group is notified by its parent and by its own subscription.
        int heard = 0, heardByInner = 0;
        // Only events with the expected world position count, so this also checks that NewPos
        // isn't relative to the group.
        box.PositionChanged += (_, moved) => heard += moved.NewPos == new Vector3(20, 5, 2) ? 1 : 0;
        inner.PositionChanged += (_, _) => heardByInner++;
        group.Position = new(20, 0, 0);
        Assert.Equal((1, 2), (heard, heardByInner));

        // The box changes its group but not its place in the world. There is no object First + 99,
        // and this id must not keep the box from being moved.
        registry.OnTransferWorldObjectsToGroupEvent(root, [box.Id, First + 99]);
        Assert.Equal((new(20, 5, 2), root), (box.WorldPosition, box.GroupId));
        Assert.Empty(inner.Children);
        Assert.Equal(box, registry.GetWorldObjectClientRoot(box.Id));
        // The group contains the inner one, so this transfer would close a circle in the tree.
        Assert.Throws<InvalidOperationException>(() => inner.TransferChild(group.Id));

        // Objects that have left a group no longer follow it.
        group.TransferChild(box.Id);
        // A new counter is used from here on, because the first handler is still subscribed and
        // has already counted.
        registry.RootGroup.TransferChild(inner.Id);
        int innerHeard = 0;
        inner.PositionChanged += (_, _) => innerHeard++;
        group.Position = default;
        Assert.Equal(0, innerHeard);
    }

    [Fact]
    public void NestedGroups_OutermostMoves_NotifyTheirMembersOnce()
    {
        // Twelve groups lie inside each other, with the box in the innermost. As an inner group
        // hears of a movement twice, passing on both at each of the 11 inner levels would notify
        // the box 2048 times.
        var outermost = Add<QBGroup>(1, root, default);
        for (int level = 2; level <= 12; level++)
            Add<QBGroup>(level, First + level - 1, default);
        var box = Add<QBToggleBox>(13, First + 12, default, WorldObjectType.ToggleBox);
        outermost.Initialize();
        int heard = 0;
        box.PositionChanged += (_, _) => heard++;
        outermost.Position = Vector3.UnitX;
        Assert.Equal(1, heard);
    }

    /// <summary>Culling and the lines between objects depend on these events.</summary>
    [Fact]
    public void RotateAround_PivotOutsideObject_RaisesPositionChanged()
    {
        var box = Add<QBToggleBox>(1, root, new(10, 0, 0), WorldObjectType.ToggleBox);
        var heard = new List<Vector3>();
        box.PositionChanged += (_, moved) => heard.Add(moved.NewPos);
        // Half a turn around X = 5 takes the box from X = 10 to X = 0.
        box.RotateAround(new(5, 0, 0), Vector3.UnitY, 180);
        Assert.Equal(0, Assert.Single(heard).X, 0.001f);
        // A pivot at the object's own position turns it without moving it, so the list still has
        // one entry.
        box.RotateAround(box.WorldPosition, Vector3.UnitY, 90);
        Assert.Single(heard);
    }

    [Fact]
    public void GridPoint_SpawnPointOrFlag_IsOnGround()
    {
        // In a grid of size 1, the point at height 6.2 lies in the cell from 6 to 7. A box is
        // centered in it at 6.5, while the other three types stand on its floor at 6.
        foreach (var (number, type) in new[] { WorldObjectType.SpawnPointRed, WorldObjectType.Flag, WorldObjectType.CheckPoint,
            WorldObjectType.ToggleBox }.Index())
            Assert.Equal(type == WorldObjectType.ToggleBox ? 6.5f : 6, Add<QBLogicObject>(1 + number, root, default,
                type).GetClosestGridPoint(1, new(0.3f, 6.2f, 0.4f)).Y);
    }

    [Fact]
    public void Group_WithMembers_UsesTheirBoundsAndSelection()
    {
        var group = Add<QBGroup>(1, root, default);
        // A group without members has empty bounds.
        Assert.Equal(default, group.GetLocalBounds(BoundsContext.Default));
        var box = Add<QBToggleBox>(2, First + 1, new(5, 0, 0), WorldObjectType.ToggleBox);
        box.Scale = new(2);
        // The box reports its bounds without its own scale and position. The group applies both,
        // so the size and center are doubled and the center then moves by 5 along X.
        var (own, bounds) = (box.GetLocalBounds(BoundsContext.Default), group.GetLocalBounds(BoundsContext.Default));
        Assert.Equal((own.Size * 2, own.Center * 2 + new Vector3(5, 0, 0)), (bounds.Size, bounds.Center));

        // Goes up when the box is selected and down when it is deselected. It stays at 1 after the
        // second Select, so selecting again neither raises the event nor adds another selection
        // box.
        int selected = 0;
        box.SelectedChanged += (_, change) => selected += change.Selected ? 1 : -1;
        group.Select(Color.White);
        group.Select(Color.White);
        Assert.Equal((true, 1), (group.Selected, selected));
        Assert.Single(box.SceneObject.GetAllBelow<SelectionBox>());
        group.DeSelect();
        Assert.Equal((false, 0), (group.Selected, selected));
        // The selection box goes away some frames after the deselection, not in the same call.
        run.Until(() => box.SceneObject.GetBelow<SelectionBox>() is null);
    }

    [Fact]
    public void DestroyWO_Tree_RemovesLeavesFirstAndNotifiesOnce()
    {
        var group = Add<QBGroup>(1, root, default);
        Add<QBGroup>(2, First + 1, default);
        var round = Add<QBRoundCube>(3, First + 2, default, WorldObjectType.RoundCube);
        // The reference follows the registry: it must become empty when its object is destroyed,
        // although the test keeps holding it.
        var reference = registry.GetWorldObjectClientRef<QBRoundCube>(round.Id);
        Assert.Equal(round, registry.GetSingletonWorldObject<QBRoundCube>());
        Assert.Null(registry.GetSingletonWorldObject<QBLogicObject>());
        // The lookup starts at a child of the object's scene object, as it would for a part that
        // was hit, and has to climb to the world object.
        Assert.Equal(round, QBWorldObjectClientManager.GetQBObject(SceneObject.Create("Part", round.SceneObject).Transform));

        // Collects the numbers of removed objects in the order of the events. Members come before
        // the groups around them, so 3, 2, 1.
        var gone = new List<int>();
        foreach (int id in new[] { 1, 2, 3 })
            registry.SubscribeWODestroyedEvent(First + id, (_, destroyed) => gone.Add(destroyed.WordObjectID - First));
        registry.DestroyWO(group.Id);
        Assert.Equal([3, 2, 1], gone);
        Assert.Null(reference.WorldObjectClient);
        Assert.Null(registry.GetSingletonWorldObject<QBRoundCube>());
        run.Frames(1);
        Assert.True(round.SceneObject == null);

        // The handlers were only for the removed object, not for a new one with the same id.
        Add<QBGroup>(1, root, default);
        // Number 1 is in use again here. A handler that had survived the first removal would add a
        // fourth entry.
        registry.DestroyWO(First + 1);
        Assert.Equal(3, gone.Count);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void MovingObject_OwnershipTaken_IsReportedByNewOwner()
    {
        var transforms = QBGameControllerBase.Game.TransformNetworkManager;
        int actor = QBGameControllerBase.LocalPlayer.ActorNr;
        var group = Add<QBGroup>(1, root, default);
        var member = Add<QBGroup>(2, group.Id, default);
        // Any actor other than the local one will do, so that the group counts as moved by
        // somebody else.
        group.OwnerActorNr = actor + 1;
        transforms.AddTransformPackage(group.Id,
            new(Vector3.One, Quaternion.Identity, QBNetworkGame.ServerTimeInMilliSeconds, TransformPackageType.Interpolate));
        // Poses of an object that somebody else owns are played back by a listener. Once the local
        // player owns it, a reporter has to take its place, or the object would follow old
        // messages instead of the player.
        Assert.IsType<QBNetworkListener>(transforms.GetNetworkObject(group.Id));

        var answers = new List<(int Owner, bool Success)>();
        registry.OnWorldObjectTransferOwnershipResponse += (_, answer) => answers.Add((answer.OwnerActorNr, answer.Success));
        registry.TransferOwnershipResponse(group.Id, actor, success: true);
        // A failed answer changes neither the owner nor the reporter, but it still raises the
        // event, with the owner that was asked for.
        registry.TransferOwnershipResponse(group.Id, actor + 1, success: false);
        Assert.IsType<QBNetworkReporter>(transforms.GetNetworkObject(group.Id));
        Assert.Equal(actor, group.OwnerActorNr);
        // Without an owner, the object needs neither a listener nor a reporter.
        registry.TransferOwnershipResponse(group.Id, 0, success: true);
        Assert.Null(transforms.GetNetworkObject(group.Id));
        Assert.Equal([(actor, true), (actor + 1, false), (0, true)], answers);

        // The player can release and take the object repeatedly.
        for (int i = 0; i < 2; i++)
        {
            group.SetNetworkObject(true);
            group.RemoveNetworkObject();
        }

        // A failed lock leaves the whole tree without an owner. A successful one passes the local
        // actor on to the members too.
        registry.LockHierarchyResponse(group.Id, lockObject: true, success: false);
        Assert.Equal((0, 0), (group.OwnerActorNr, member.OwnerActorNr));
        registry.LockHierarchyResponse(group.Id, lockObject: true, success: true);
        Assert.Equal((actor, actor), (group.OwnerActorNr, member.OwnerActorNr));
    }

    [Fact]
    public void Delete_RejectedByServer_ShowsObjectAgain()
    {
        var spawnPoint = registry.GetValidSpawnPoint()!;
        string reason = "";
        // Delete returns true and hides the object at once, without waiting for the server. The
        // rejection arrives later and has to show it again, and the registry never loses it.
        Assert.True(spawnPoint.Delete(registry, ref reason));
        Assert.False(spawnPoint.SceneObject.IsActive);
        run.Until(() => spawnPoint.SceneObject.IsActive);
        Assert.True(registry.Contains(spawnPoint.Id));
    }

    [Fact]
    public void InvalidRecord_Added_IsSkippedWithError()
    {
        int before = registry.Count;
        // The first record names a group that doesn't exist, and the second has a type that is
        // refused here. Each is left out with one error.
        run.Add(Records.Of(First + 1, First + 77));
        run.Add(Records.Of(First + 2, root, WorldObjectType.ShrinkGun));
        Assert.Equal(before, registry.Count);
        Assert.Equal(2, run.TakeErrors().Length);

        // Unlike the records above, an object with an invalid position is kept. Its position
        // becomes zero, and there is one error.
        Assert.Equal(Vector3.Zero, Add<QBGroup>(3, root, new(float.NaN, 0, 0)).Position);
        Assert.Contains("Nan position", Assert.Single(run.TakeErrors()));
    }

    [Fact]
    public void Clone_TreeWithInvalidObject_AssignsSameIdsAsServer()
    {
        var group = Add<QBGroup>(1, root, default);
        // Its unknown prototype is only detected after it has joined its group.
        Add<QBGroup>(2, group.Id, default, WorldObjectType.CubeModel);
        Add<QBToggleBox>(3, First + 2, default, WorldObjectType.ToggleBox);
        Add<QBToggleBox>(4, group.Id, default, WorldObjectType.ToggleBox);
        Assert.Single(run.TakeErrors());

        // The copies get ids from First + 11 on, parents before their members: the group, the
        // invalid object, the box in it, and the other box. The invalid object has to use up an id
        // as well. Otherwise both boxes would get ids one lower than on the server, and later
        // messages would reach the wrong objects.
        QBGameControllerBase.Game.World.OnCloneWorldObjectTreeEvent(0, 0, false, group.Id, First + 11, First, First);
        Assert.Equal([First + 11, First + 12, First + 13, First + 14], registry.WorldObjects.Keys.Where(id => id > First + 10).Order());
        Assert.Equal((First + 12, First + 11), (registry.GetWorldObject(First + 13).GroupId, registry.GetWorldObject(First + 14).GroupId));
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void Package_CreatedAndDestroyed_LeavesWorldUnchanged()
    {
        // A small tree that isn't part of the world: group 1 contains a toggle box and a battery,
        // and link 7 leads from the battery to the box.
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
        // Two copies in a row show that reading one package stops exactly at its end. If it read a
        // byte too many or too few, the second would fail or something would remain.
        byte[] twice = [.. stream.ToArray(), .. stream.ToArray()];

        int before = registry.Count;
        var reader = new BytePacker(twice);
        var (first, second) = (new PavuroPackageClient(reader, false), new PavuroPackageClient(reader, false));
        Assert.Equal(0, reader.Remaining);
        first.InventoryInitialize();
        // The objects of a package stay out of the registry, so its count hasn't changed although
        // ids 1 to 3 were created.
        Assert.Equal((3, 1, before), (first.WorldObjects.Count, second.Links.Count, registry.Count));
        Assert.Equal(first.Root, first.WorldObjects[2].Group);
        var shown = first.Root!.SceneObject;
        first.Destroy();
        second.Destroy();
        run.Frames(1);
        Assert.True(shown == null);

        // A damaged package must not leave objects behind.
        int objects = Scenes.Active.Roots.Count;
        // Half of the array is one package, and 20 bytes are cut off its end, so reading fails
        // after it has begun to create objects.
        Assert.ThrowsAny<Exception>(() => new PavuroPackageClient(new(twice[..(twice.Length / 2 - 20)]), false));
        run.Frames(1);
        Assert.Equal(objects, Scenes.Active.Roots.Count);
    }

    /// <summary>
    /// Returns the object already cast to its class, so T has to match the type of the record.
    /// </summary>
    T Add<T>(int number, int group, Vector3 position, WorldObjectType type = WorldObjectType.Group) where T : QBWorldObjectClient =>
        run.Add<T>(First + number, type, group, position);
}
