/*
 * Runs a real client against a server in the same process while a simulated second builder changes
 * the same world, to provoke races between their messages. The tests choose the order of events:
 * requests by the other builder reach the server at once, but the client learns of them only when
 * its frames run, and pausing the room holds back answers to the client. Settle then lets
 * outstanding messages arrive, and CompareWithNewcomer checks the client against a third one that
 * gets the world from the server afresh. The client is reached through static members of the game
 * controller, so they are valid only while it has joined.
 */
using System.Numerics;
using Pavuro.Client.Editor;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.World;

/// <summary>
/// A client in a world that other builders change at the same time. It must have the same objects as a client that joins later.
/// </summary>
public sealed class TwoBuildersTest : IDisposable
{
    /// <summary>
    /// Differs from the positions of the test objects on each axis, so an object found here was
    /// really dragged.
    /// </summary>
    static readonly Vector3 dragged = new(7, 20, 3);

    /// <summary>
    /// The lever and the counting cube are there for the tests of requirements and settings, which
    /// look them up by type.
    /// </summary>
    readonly RunningGame run = new(options => options.SampleWorld = () =>
    {
        var world = SimulatedClient.IslandWithGate();
        world.Create(WorldObjectType.CountingCube, world.Root.Id, new(0, 12, 0));
        world.Create(WorldObjectType.UseLever, world.Root.Id, new(0, 14, 0));
        return world;
    });

    readonly SimulatedClient other;
    /// <summary>
    /// Number of the latest Settle call. It only grows, so an answer to an earlier call can't be
    /// taken for the current one.
    /// </summary>
    int changes;

    /// <summary>
    /// The client joins first, and Settle needs both builders in the world. Tests thus start with
    /// nothing on its way.
    /// </summary>
    public TwoBuildersTest()
    {
        run.Join("One", QBGameMode.Edit);
        other = SimulatedClient.Join(run.Server, "Two", QBGameMode.Edit);
        Settle();
    }

    /// <summary>
    /// The other builder is connected to the server of the running game, so it leaves first. Some
    /// tests have disposed it already, so disposing it twice must be possible.
    /// </summary>
    public void Dispose()
    {
        other.Dispose();
        run.Dispose();
    }

    static QBWorldObjectClientManagerNetwork Registry => QBGameControllerBase.WOCM;

    static QBNetworkGame.OperationRequests Requests => QBGameControllerBase.OperationRequests;

    /// <summary>
    /// Exists only in edit mode. After leaving and joining again it must be read anew, which is why
    /// it is a property.
    /// </summary>
    static EditorStateMachine Editor => ((DesktopEditModeController)QBGameControllerBase.EditModeUI!).EditModeStateMachine!;

    /// <summary>
    /// Looks at direct children only, so a box around an object inside a group doesn't count for
    /// the group.
    /// </summary>
    static bool IsBoxed(QBWorldObjectClient wo) => wo.SceneObject.Children.Any(child => child.Get<SelectionBox>() is not null);

    /// <summary>
    /// Random building by both sides. The client that followed each change, the one that joined
    /// again and a newcomer must end up with the same world.
    /// </summary>
    [Fact]
    public void World_ChangedByTwoBuilders_IsSameForBothAndAfterRejoining()
    {
        // The fixed seed repeats the same choices in each run, so a failure can be reproduced.
        var random = new Random(2);
        var mine = other.CopyGate(4).ToList();
        Settle();
        for (int round = 0; round < 12; round++)
        {
            // Objects that appear during the round are found by comparing with these ids, no
            // matter which builder created them or how many a copy contained.
            var known = Registry.WorldObjects.Keys.ToHashSet();
            // Only the last action may take or delete an object, because the others need it.
            for (int left = 4; left >= 0; left--)
                Act(random, mine, isLast: left == 0);
            Settle();
            // Ids are added and removed only after settling. During a round the list therefore
            // describes the world as it was at its start.
            mine.AddRange(Registry.WorldObjects.Keys.Where(id => !known.Contains(id)));
            mine.RemoveAll(id => !Registry.Contains(id));
        }
        // Guards against a run in which nearly everything was deleted and the comparison would
        // prove little.
        Assert.True(mine.Count > 5, "Nothing much was built.");
        CompareWithNewcomer();

        // Now the client gets the world as a whole instead of change by change, which is a
        // different path to the same state.
        run.Leave();
        run.Join("One", QBGameMode.Edit);
        Settle();
        CompareWithNewcomer();
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// One gate is held by owning it and the other by locking it. Both must show a selection box.
    /// </summary>
    [Fact]
    public void HeldObjects_PlayerJoinsLater_AreSelectedUntilReleased()
    {
        int[] gates = [.. other.CopyGate(2)];
        other.Ask(new TransferOwnership(gates[0], other.Actor, HasTransform: false));
        // To group it, which may fail.
        other.Ask(new LockHierarchy(gates[1], Locks: true));
        // Joining again means that the client has to learn of the holds from the state of the
        // world, not from messages about them.
        run.Leave();
        run.Join("One", QBGameMode.Edit);
        Settle();
        // Compares sorted ids of the whole registry, so a box on an object that nobody holds fails
        // too.
        Assert.Equal(gates.Order(), Registry.WorldObjects.Values.Where(IsBoxed).Select(wo => wo.Id).Order());
        other.Ask(new TransferOwnership(gates[0], 0, HasTransform: false));
        other.Ask(new LockHierarchy(gates[1], Locks: false));
        run.Until(() => !Registry.WorldObjects.Values.Any(IsBoxed));
    }

    /// <summary>Builders lock objects to group them. If that fails, the objects are only unlocked.</summary>
    [Fact]
    public void LockedModel_ItsCubesChange_IsSelectedUntilUnlocked()
    {
        int model = other.Create(BuiltInItem.CubeModel, Registry.RootGroup.Id)!.Value;
        Settle();
        other.Ask(new LockHierarchy(model, Locks: true));
        // The cubes belong to a prototype that the model refers to, so the change is sent for the
        // prototype's id and not for the model's.
        int prototype = ((QBCubeModelBase)Registry.GetWorldObjectClient(model)!).PrototypeCubeModel.PrototypeId;
        other.Send(new UpdatePrototype(prototype, new CubeDelta(CubeAction.Added, new(1, 0, 0), new CubeCell(5)).ToBytes()));
        // The change of the cubes must not make the client forget the lock.
        run.Until(() => IsBoxed(Registry.GetWorldObjectClient(model)!));
        other.Ask(new LockHierarchy(model, Locks: false));
        run.Until(() => !Registry.WorldObjects.Values.Any(IsBoxed));
    }

    /// <summary>
    /// One moving object is copied and another is put into a group, each while the client still
    /// plays back reported poses.
    /// </summary>
    [Fact]
    public void MovingObject_CopiedOrGrouped_MatchesServerPosition()
    {
        int[] gates = [.. other.CopyGate(2)];
        Settle();
        int group = other.Create(BuiltInItem.Group, Registry.RootGroup.Id)!.Value;
        foreach (int gate in gates)
        {
            other.Ask(new TransferOwnership(gate, other.Actor, HasTransform: false));
            for (int i = 1; i <= 4; i++)
            {
                // Sends x = 10, 20, 30 and 40 with ages 600, 400, 200 and 0, so the poses look as
                // if they were evenly spaced in time although they are sent in quick succession.
                other.ReportPose(new(10 * i, 20, 0), of: gate, ago: 800 - 200 * i);
                other.Settle();
            }
            // Goes on as soon as the last pose has arrived, when the client may still be showing
            // an earlier one.
            run.Until(() => QBNetworkListener.Of(Registry.GetWorldObjectClient(gate)!)?.NewestPosition.X == 40);
        }
        other.Copy(gates[0]);
        other.Ask(new TransferWorldObjectsToGroup(group, [gates[1]]));
        // The first gate ends with a stop report, while the second one gets no further report
        // after it was grouped.
        other.ReportPose(new(40, 20, 0), TransformPackageType.Stop, of: gates[0]);
        Settle();
        // The listener plays back the movement. Once it is gone, the object has its final
        // position.
        run.Until(() => QBNetworkListener.Of(Registry.GetWorldObjectClient(gates[0])!) == null);
        CompareWithNewcomer();
    }

    /// <summary>The server only knows where the object was a moment ago.</summary>
    /// <param name="isTakenLater">Whether the server copies the group before it knows that the builder has begun to move the object.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void MovingObject_ItsGroupCopiedByOther_CopiesMatchServer(bool isTakenLater)
    {
        // The gate is moved inside a group, and the group is what gets copied, so the copy
        // contains an object in motion.
        int gate = other.CopyGate(1)[0], group = other.Create(BuiltInItem.Group, Registry.RootGroup.Id)!.Value;
        other.Ask(new TransferWorldObjectsToGroup(group, [gate]));
        Settle();
        int before = Registry.Count;
        if (isTakenLater)
            other.Copy(group);
        // The client has had no frame since the copy was requested, so it begins the movement
        // without knowing about the copy.
        Requests.TransferOwnership(gate, QBGameControllerBase.LocalPlayer.ActorNr);
        if (!isTakenLater)
        {
            run.Until(() => Registry.GetWorldObjectClient(gate)!.OwnerActorNr != 0);
            // Sent without waiting for the answer, so that the client can keep moving the gate
            // while the server copies the group.
            other.Send(new CloneWorldObjectTree(group, Owner: 0, ToRootGroup: false, AsPreview: false));
        }
        // Moves the gate one unit further at each check until the copy appears, so the copy is
        // created in the middle of the movement.
        run.Until(() =>
        {
            Registry.GetWorldObjectClient(gate)!.Position += Vector3.UnitX;
            return Registry.Count > before;
        });
        Requests.TransferOwnership(gate, 0, Registry.GetWorldObjectClient(gate)!.Transform);
        Settle();
        CompareWithNewcomer();
    }

    /// <summary>
    /// The server copies the group and then deletes the gate, so the client asks for an object that
    /// exists only on its own side. The copy must not take over the local movement.
    /// </summary>
    [Fact]
    public void MovingObject_OtherCopiesItsGroupAndDeletesIt_CopyMatchesServer()
    {
        int gate = other.CopyGate(1)[0], group = other.Create(BuiltInItem.Group, Registry.RootGroup.Id)!.Value;
        other.Ask(new TransferWorldObjectsToGroup(group, [gate]));
        Settle();
        other.Copy(group);
        other.Ask(new UnregisterWorldObject(gate));
        Requests.TransferOwnership(gate, QBGameControllerBase.LocalPlayer.ActorNr);
        Registry.GetWorldObjectClient(gate)!.Position += Vector3.UnitX;
        Settle();
        CompareWithNewcomer();
    }

    /// <summary>The server sends the copy's position again, which the builder has changed by then.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void OriginalAndCopy_MovedTogetherOnSlowConnection_MatchServerPositions(bool isCopyFirst)
    {
        // The copy's id is read from the server's answer because the client doesn't know the
        // object yet.
        int original = other.CopyGate(1)[0], copy = other.Copy(original).Read<WorldObjectAnswer>().Object;
        Settle();
        int[] both = isCopyFirst ? [copy, original] : [original, copy];
        // Neither request is answered before both objects have been moved and released.
        using (run.PauseRoom())
        {
            foreach (int id in both)
                Requests.TransferOwnership(id, QBGameControllerBase.LocalPlayer.ActorNr);
            foreach (int id in both)
            {
                var seen = Registry.GetWorldObjectClient(id)!;
                seen.Position += Vector3.UnitX;
                // Releases with the transform at that moment, so the server gets the final
                // position together with the release.
                Requests.TransferOwnership(id, 0, seen.Transform);
            }
        }
        Settle();
        CompareWithNewcomer();
    }

    /// <summary>The client doesn't know about the group yet when it releases the object.</summary>
    [Fact]
    public void MovingObject_GroupedByOtherJustBefore_MatchesServerPosition()
    {
        int gate = other.CopyGate(1)[0], group = other.Create(BuiltInItem.Group, Registry.RootGroup.Id)!.Value;
        Settle();
        other.Ask(new TransferWorldObjectsToGroup(group, [gate]));
        var seen = Registry.GetWorldObjectClient(gate)!;
        Requests.TransferOwnership(gate, QBGameControllerBase.LocalPlayer.ActorNr);
        // Kept in world coordinates, because joining the group changes what the local position
        // refers to.
        var place = seen.WorldPosition += Vector3.UnitX;
        Requests.TransferOwnership(gate, 0, seen.Transform);
        Settle();
        // Proves that the grouping has arrived. Otherwise the comparison of positions would say
        // nothing about it.
        Assert.Equal(group, seen.GroupId);
        Assert.InRange(Vector3.Distance(place, seen.WorldPosition), 0, 0.01f);
        CompareWithNewcomer();
    }

    /// <summary>
    /// The objects were in the same group when the builder selected them. Clients show moving groups at other positions than the server.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Objects_GroupedAcrossMovingGroup_MatchServerPosition(bool isMovedByLocalPlayer)
    {
        // The first gate is inside the moving group and the second one is at the root. Both end up
        // in a new group that is itself inside the moving one.
        int[] gates = [.. other.CopyGate(2)];
        int moving = other.Create(BuiltInItem.Group, Registry.RootGroup.Id)!.Value;
        other.Ask(new TransferWorldObjectsToGroup(moving, [gates[0]]));
        Settle();
        var seen = Registry.GetWorldObjectClient(moving)!;
        if (isMovedByLocalPlayer)
        {
            Requests.TransferOwnership(moving, QBGameControllerBase.LocalPlayer.ActorNr);
            // Changes only what this client shows. The server keeps the old position until the
            // release below, so the gates are grouped while the two sides disagree.
            seen.Position += 10 * Vector3.UnitX;
        }
        else
        {
            other.Ask(new TransferOwnership(moving, other.Actor, HasTransform: false));
            // A report without a release leaves the group in motion, so the client may show it
            // somewhere on the way to this pose.
            other.ReportPose(new(10, 20, 0), of: moving);
        }
        // Follows the order in which a builder groups objects: lock them, create and take the
        // group, transfer them, unlock them and release the group.
        foreach (int gate in gates)
            other.Ask(new LockHierarchy(gate, true));
        int group = other.Create(BuiltInItem.Group, moving)!.Value;
        other.Ask(new TransferOwnership(group, other.Actor, HasTransform: false));
        other.Ask(new TransferWorldObjectsToGroup(group, gates));
        foreach (int gate in gates)
            other.Ask(new LockHierarchy(gate, false));
        other.Ask(new TransferOwnership(group, 0, HasTransform: false));
        Settle();
        // Only now does the moving group get its final position, which must carry the new group
        // and both gates along.
        if (isMovedByLocalPlayer)
            Requests.TransferOwnership(moving, 0, seen.Transform);
        else
            other.Ask(new TransferOwnership(moving, 0, true, new(20, 20, 0), Quaternion.Identity));
        Settle();
        CompareWithNewcomer();
        Assert.DoesNotContain(gates, gate => Registry.GetWorldObjectClient(gate)!.Selected);
    }

    /// <summary>The responses to unlocking them after the first attempt arrive during the second one.</summary>
    [Fact]
    public void Objects_GroupedAgainWhileOtherHoldsOne_LeaveNoGroup()
    {
        int[] gates = [.. other.CopyGate(2)];
        Settle();
        int before = Registry.Count;
        // Selects both before the other builder's lock reaches the client, so the client sees no
        // reason to refuse the selection.
        foreach (int gate in gates)
            Editor.SelectWO(gate, addToSelection: true, showVisuals: true);
        // Makes the server refuse one of the two locks, so the grouping can't succeed.
        other.Ask(new LockHierarchy(gates[1], true));
        Editor.PushState(EditorEvent.ESWaitForGroup);
        // Calls the response handler directly, as if late answers to unlocking had come in while
        // the new locks are still awaited.
        foreach (int gate in gates)
            Registry.LockHierarchyResponse(gate, lockObject: false, success: true);
        // The attempt is over when the lock state ends. An empty group left behind would raise the
        // count.
        run.Until(() => !Editor.LockState);
        run.Settle();
        Assert.Equal(before, Registry.Count);
    }

    /// <summary>The client doesn't know yet that the other builder has moved the object, too.</summary>
    [Fact]
    public void MovingObject_OtherLeavesWhileMovingIt_MatchesServerPosition()
    {
        // The other builder's last reported position has reached the server, but this client has
        // had no frame to receive it.
        int gate = other.CopyGate(1)[0];
        Settle();
        other.Ask(new TransferOwnership(gate, other.Actor, HasTransform: false));
        other.ReportPose(new(10, 20, 0), of: gate);
        other.Settle();
        other.Dispose();
        // The server notices the lost connection on its own thread, so this waits without running
        // client frames. Running them would let the client learn of the movement.
        SpinWait.SpinUntil(() => run.AskServer(world => world.Find(gate)!.OwnerActorNr == 0));
        Requests.TransferOwnership(gate, QBGameControllerBase.LocalPlayer.ActorNr);
        // Releases at the place the client shows, which is older than the server's. Both must
        // still agree in the end.
        Requests.TransferOwnership(gate, 0, Registry.GetWorldObjectClient(gate)!.Transform);
        // Our own Settle needs the other builder, who has left.
        run.Settle();
        CompareWithNewcomer();
    }

    /// <summary>Another builder was moving the object. On a slow connection, the response arrives during the next drag.</summary>
    [Fact]
    public void Object_DragRejectedDuringNextOne_IsReleasedAfterwards()
    {
        // The server still grants the real requests after the pause. Only the injected answer is a
        // rejection, and it belongs to the first of the two drags.
        int gate = other.CopyGate(1)[0];
        Settle();
        using (run.PauseRoom())
        {
            for (int drags = 2; drags > 0; drags--)
            {
                // Going back to terrain editing ends the previous drag, so the second pass starts
                // a new one on the same object.
                Editor.Event = EditorEvent.ESTerrainEdit;
                Editor.SelectWO(gate, addToSelection: false, showVisuals: true);
                Editor.PushState(EditorEvent.ESTranslate);
                run.Frames(2);
            }
            Registry.TransferOwnershipResponse(gate, QBGameControllerBase.LocalPlayer.ActorNr, success: false);
        }
        run.Settle();
        Editor.Event = EditorEvent.ESTerrainEdit;
        run.Settle();
        // A builder who lost track of the second drag would remain the owner, and nobody else
        // could take the object.
        Assert.Equal(0, run.AskServer(world => world.Find(gate)!.OwnerActorNr));
    }

    /// <summary>Our server repeats the requested owner instead.</summary>
    [Fact]
    public void DraggedObject_RejectionNamesItsOwner_Returns()
    {
        int gate = other.CopyGate(1)[0];
        Settle();
        var seen = Registry.GetWorldObjectClient(gate)!;
        var before = seen.Position;
        // Keeps the real answer away until the end, so the injected rejection is the only one the
        // client acts on.
        using var pause = run.PauseRoom();
        Editor.NetworkSelector.RequestOwnership([gate]);
        seen.Position = dragged;
        // Names the other builder as the owner although the local one had asked, and must still be
        // matched with the request by the object's id.
        Registry.TransferOwnershipResponse(gate, other.Actor, success: false);
        // The object is back where the drag began, and the selector no longer counts it as held.
        Assert.Equal((before, false), (seen.Position, Editor.NetworkSelector.Holds(gate)));
    }

    /// <summary>
    /// The position could have changed since, because of another builder. If the builder then groups the object, the server would accept
    /// the report.
    /// </summary>
    [Fact]
    public void Object_ReleasedBeforeServerResponds_IsNotReportedAgain()
    {
        // The drag starts and ends during the pause, so the permission comes when it is no longer
        // wanted.
        int gate = other.CopyGate(1)[0];
        Settle();
        using (run.PauseRoom())
        {
            Editor.SelectWO(gate, addToSelection: false, showVisuals: true);
            Editor.PushState(EditorEvent.ESTranslate);
            run.Frames(2);
            Editor.Event = EditorEvent.ESTerrainEdit;
            Registry.TransferOwnershipResponse(gate, QBGameControllerBase.LocalPlayer.ActorNr, success: true);
            // An entry here would mean that the client has begun to report positions of an object
            // it has already let go.
            Assert.Null(QBGameControllerBase.Game.TransformNetworkManager.GetNetworkObject(gate));
        }
        run.Settle();
        Assert.Equal(0, Registry.GetWorldObjectClient(gate)!.OwnerActorNr);
    }

    /// <summary>
    /// Until the server responds, the builder still owns what they have just released. Without another request, the server ignored where
    /// they moved it then.
    /// </summary>
    [Fact]
    public void Object_DraggedAgainBeforeReleaseIsConfirmed_KeepsPosition()
    {
        int gate = other.CopyGate(1)[0];
        Settle();
        // The selector is used directly instead of the editor's states, so the order of requests
        // and releases is exact.
        var (seen, selector) = (Registry.GetWorldObjectClient(gate)!, Editor.NetworkSelector);
        using (run.PauseRoom())
        {
            // Request, release and request again before anything is answered. The server will work
            // through them in this order.
            selector.RequestOwnership([gate]);
            selector.RequestReleaseOwnership();
            selector.RequestOwnership([gate]);
            run.Frames(2);
        }
        // The responses to the first drag and to the start of the second one arrive now.
        other.Settle();
        using (run.PauseRoom())
        {
            selector.RequestReleaseOwnership();
            // The permission for the second drag arrives, so the client regards itself as the
            // owner although it has just asked to release the object.
            run.Until(() => seen.OwnerActorNr != 0);
            run.Frames(5);
            // The third drag starts in that state. It must send its own request, or the release
            // that is already on its way would take the object from it.
            Drag(seen);
        }
        run.Settle();
        // Checks both sides, because the client alone could show the position while the server has
        // ignored it.
        Assert.Equal((dragged, dragged), (seen.Position, run.AskServer(world => world.Find(gate)!.Position)));
    }

    /// <inheritdoc cref="Object_DraggedAgainBeforeReleaseIsConfirmed_KeepsPosition"/>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Group_DraggedAsSoonAsItExists_KeepsPosition(bool isMemberDragged)
    {
        int[] gates = other.CopyGate(2);
        Settle();
        // The first gate replaces the selection and the others are added to it.
        foreach (int gate in gates)
            Editor.SelectWO(gate, addToSelection: gate != gates[0], showVisuals: true);
        Editor.PushState(EditorEvent.ESWaitForGroup);
        run.Until(() => Editor.CurEvent != EditorEvent.ESWaitForGroup);
        var seen = Registry.GetWorldObjectClient(gates[0])!;
        // Makes sure that the grouping has succeeded before the drag begins.
        Assert.NotEqual(Registry.RootGroup.Id, seen.GroupId);
        // Drags either the first member or the group that now contains it. Both were held a moment
        // ago for the grouping.
        if (!isMemberDragged)
            seen = seen.Group!;
        Drag(seen);
        run.Settle();
        Assert.Equal((dragged, dragged), (seen.Position, run.AskServer(world => world.Find(seen.Id)!.Position)));
    }

    /// <summary>The builder began before the client received that another builder had locked the object and moved its group.</summary>
    [Theory]
    [InlineData(EditorEvent.ESTranslate)]
    [InlineData(EditorEvent.Rotating)]
    public void Object_DragRejectedAfterGroupMoved_MatchesServerPosition(EditorEvent drag)
    {
        // Dragging is relative to the group, and the group moves while the drag waits for its
        // answer, so restoring an old world position would be wrong.
        int gate = other.CopyGate(1)[0], group = other.Create(BuiltInItem.Group, Registry.RootGroup.Id)!.Value;
        other.Ask(new TransferWorldObjectsToGroup(group, [gate]));
        Settle();
        Editor.SelectWO(gate, addToSelection: false, showVisuals: true);
        // The button stays down, so only the rejection can end the drag.
        Input.FeedKey(Key.MouseLeft, true);
        run.Frames(1);
        Editor.PushState(drag);
        // No client frame runs between the start of the drag and these changes, so the client
        // doesn't know about them when it begins.
        other.Ask(new LockHierarchy(gate, true));
        other.Ask(new TransferOwnership(group, other.Actor, HasTransform: false));
        other.Ask(new TransferOwnership(group, 0, HasTransform: true, new(30, 20, 0), Quaternion.Identity));
        run.Until(() => Editor.CurEvent == EditorEvent.ESTerrainEdit);
        run.Settle();
        var seen = Registry.GetWorldObjectClient(gate)!;
        // Waits until the playback is over, because until then the shown position may differ from
        // the final one.
        run.Until(() => QBNetworkListener.Of(seen) is null);
        Assert.Equal(30, seen.Group!.Position.X);
        Assert.Equal(run.AskServer(world => world.Find(gate)!.Position), seen.Position);
    }

    [Fact]
    public void Object_DragCanceledAfterOtherMovedGroup_ReturnsToPlaceInGroup()
    {
        int gate = other.CopyGate(1)[0], group = other.Create(BuiltInItem.Group, Registry.RootGroup.Id)!.Value;
        other.Ask(new TransferWorldObjectsToGroup(group, [gate]));
        Settle();
        var seen = Registry.GetWorldObjectClient(gate)!;
        // This is the position within the group. The group's move to x = 30 must not change it, so
        // it can be compared at the end.
        var before = seen.Position;
        Editor.SelectWO(gate, addToSelection: false, showVisuals: true);
        Input.FeedKey(Key.MouseLeft, true);
        run.Frames(1);
        Editor.PushState(EditorEvent.ESTranslate);
        // Unlike in the tests with a rejection, the server has granted the drag before the group
        // moves, and the builder cancels it.
        run.Settle();
        other.Ask(new TransferOwnership(group, other.Actor, HasTransform: false));
        other.Ask(new TransferOwnership(group, 0, HasTransform: true, new(30, 20, 0), Quaternion.Identity));
        run.Until(() => seen.Group!.Position.X == 30);
        Input.FeedKey(Key.Escape, true);
        run.Until(() => Editor.CurEvent != EditorEvent.ESTranslate);
        run.Settle();
        Assert.InRange(Vector3.Distance(before, seen.Position), 0, 0.01f);
        CompareWithNewcomer();
    }

    /// <summary>After playtesting, the builder still owns the vehicle, so the client doesn't request it.</summary>
    [Fact]
    public void DrivenVehicle_DragCanceled_ReturnsToPlace()
    {
        int vehicle = other.CopyGate(1)[0];
        Settle();
        var seen = Registry.GetWorldObjectClient(vehicle)!;
        // Ownership is set on the client here and on the server below, without a request, so the
        // selector finds an object that is already its own.
        int owner = seen.OwnerActorNr = QBGameControllerBase.LocalPlayer.ActorNr;
        run.AskServer(world =>
        {
            world.SetOwner(world.Find(vehicle)!, owner);
            return true;
        });
        var before = seen.Position;
        Editor.NetworkSelector.RequestOwnership([vehicle]);
        seen.Position = dragged;
        // Undo has to restore the position before the release, which sends the current one to the
        // server.
        Editor.NetworkSelector.Undo();
        Editor.NetworkSelector.RequestReleaseOwnership();
        Settle();
        Assert.Equal(before, seen.Position);
        CompareWithNewcomer();
    }

    /// <summary>The builder began before the client received that another builder had moved or grouped the object.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Object_DragCanceledAfterOtherMovedOrGroupedIt_StaysThere(bool isGrouped)
    {
        // The target group stands at (30, 20, 0), so the same place has different local and world
        // positions once the gate is grouped.
        int gate = other.CopyGate(1)[0], group = other.Create(BuiltInItem.Group, Registry.RootGroup.Id)!.Value;
        Move(group, new(30, 20, 0));
        Settle();
        var seen = Registry.GetWorldObjectClient(gate)!;
        // Grouping keeps the gate where it is in the world, while moving it takes it to the new
        // place. Canceling must return it there and not to where the client saw it first.
        var place = isGrouped ? seen.WorldPosition : dragged;
        Editor.SelectWO(gate, addToSelection: false, showVisuals: true);
        Input.FeedKey(Key.MouseLeft, true);
        run.Frames(1);
        if (isGrouped)
            other.Ask(new TransferWorldObjectsToGroup(group, [gate]));
        else
            Move(gate, dragged);
        Editor.PushState(EditorEvent.ESTranslate);
        // The other builder's change arrives while the drag is active, before Escape cancels it.
        run.Settle();
        Input.FeedKey(Key.Escape, true);
        run.Until(() => Editor.CurEvent != EditorEvent.ESTranslate);
        run.Settle();
        Assert.InRange(Vector3.Distance(place, seen.WorldPosition), 0, 0.01f);
        CompareWithNewcomer();

        // The drag ends even before the client receives it.
        Move(gate, new(1, 2, 3));
        // Requested and released without a frame in between and without moving the object, so the
        // release must not overwrite the unseen (1, 2, 3) with the old position.
        Editor.NetworkSelector.RequestOwnership([gate]);
        Editor.NetworkSelector.RequestReleaseOwnership();
        run.Settle();
        Assert.Equal(new(1, 2, 3), seen.Position);
        CompareWithNewcomer();

        // The client receives it during the drag, which ends where it began.
        Move(gate, new(4, 5, 6));
        // The request is made while the client still shows (1, 2, 3). The move to (4, 5, 6) then
        // arrives, and the last line puts the gate back to where the drag began. Only agreement
        // with the server is checked, not which position wins.
        using (run.PauseRoom())
        {
            Editor.NetworkSelector.RequestOwnership([gate]);
            run.Until(() => seen.Position == new Vector3(4, 5, 6));
            seen.Position = new(1, 2, 3);
            Editor.NetworkSelector.RequestReleaseOwnership();
        }
        run.Settle();
        CompareWithNewcomer();
    }

    /// <summary>Another builder's movement from before arrives after the local one has released the object.</summary>
    [Fact]
    public void Object_ReleasedBeforeOthersMoveArrives_StaysInPlace()
    {
        // The move reaches the server before the drag, so the drag is the newer change and must
        // win.
        int gate = other.CopyGate(1)[0];
        Settle();
        var seen = Registry.GetWorldObjectClient(gate)!;
        Move(gate, new(1, 2, 3));
        Drag(seen);
        // Checks each of 50 frames, because an object that jumps to the old place and back would
        // pass a single check at the end.
        for (int left = 50; left > 0; left--)
        {
            run.Frames(1);
            Assert.Equal(dragged, seen.Position);
        }
        CompareWithNewcomer();
    }

    /// <summary>The client doesn't know yet that another builder has locked one of them.</summary>
    [Theory]
    [InlineData(EditorEvent.ESTranslate)]
    [InlineData(EditorEvent.Rotating)]
    public void Objects_OneLockedByOther_AllReturnAfterDrag(EditorEvent drag)
    {
        // The server refuses only the second gate, yet the first one must return too, so that the
        // selection keeps its arrangement.
        int[] gates = other.CopyGate(2);
        Settle();
        var seen = Array.ConvertAll(gates, gate => Registry.GetWorldObjectClient(gate)!);
        // Keeps the rotation as well, since turning several objects changes both.
        var before = Array.ConvertAll(seen, wo => (wo.Position, wo.Rotation));
        foreach (int gate in gates)
            Editor.SelectWO(gate, addToSelection: gate != gates[0], showVisuals: true);
        Input.FeedKey(Key.MouseLeft, true);
        run.Frames(1);
        other.Ask(new LockHierarchy(gates[1], true));
        Editor.PushState(drag);
        using (run.PauseRoom())
        {
            run.Frames(2);
            Input.FeedMotion(new(200, 0));
            run.Frames(2);
            // Proves that the drag had an effect before the refusal arrived. Otherwise returning
            // to the start would be trivially true.
            Assert.NotEqual(before[0], (seen[0].Position, seen[0].Rotation));
        }
        // The button is still down, so it is the refusal that brings the editor back to terrain
        // editing.
        run.Until(() => Editor.CurEvent == EditorEvent.ESTerrainEdit);
        run.Settle();
        Assert.Equal(before, Array.ConvertAll(seen, wo => (wo.Position, wo.Rotation)));
        CompareWithNewcomer();
    }

    /// <summary>The server has copied the group after rejecting the drag, which this builder still sees.</summary>
    [Fact]
    public void Object_DragRejectedBeforeOtherCopiesGroup_CopyMatchesServer()
    {
        // The server has the gate at its old place when it copies the group, while this client
        // shows it at the dragged one. The copy must be created from what the server has.
        int gate = other.CopyGate(1)[0], group = other.Create(BuiltInItem.Group, Registry.RootGroup.Id)!.Value;
        other.Ask(new TransferWorldObjectsToGroup(group, [gate]));
        Settle();
        other.Ask(new LockHierarchy(gate, true));
        // Succeeds on this side only because the client hasn't received the lock yet.
        Assert.True(Editor.NetworkSelector.RequestOwnership([gate]));
        // These frames send the request, but the refusal can't come in before the room goes on.
        using (run.PauseRoom())
            run.Frames(3);
        Registry.GetWorldObjectClient(gate)!.Position = dragged;
        other.Settle();
        // Unlocking comes after the refusal, so the request isn't granted belatedly.
        other.Ask(new LockHierarchy(gate, false));
        other.Copy(group);
        Editor.NetworkSelector.RequestReleaseOwnership();
        Settle();
        CompareWithNewcomer();
    }

    /// <summary>It stayed in place until the server responded.</summary>
    [Fact]
    public void Object_GroupedByOtherAfterRejectedDrag_CanBeDragged()
    {
        // The first drag is refused because of a lock the client doesn't know about. A second drag
        // after the grouping must work as usual.
        int gate = other.CopyGate(1)[0], group = other.Create(BuiltInItem.Group, Registry.RootGroup.Id)!.Value;
        Settle();
        var seen = Registry.GetWorldObjectClient(gate)!;
        other.Ask(new LockHierarchy(gate, true));
        Drag(seen);
        // The listener shows that the client has handled the refusal. It must not hold the object
        // in place during the later drag.
        run.Until(() => QBNetworkListener.Of(seen) is not null);
        other.Ask(new TransferWorldObjectsToGroup(group, [gate]));
        other.Ask(new LockHierarchy(gate, false));
        Settle();
        using (run.PauseRoom())
        {
            Assert.True(Editor.NetworkSelector.RequestOwnership([gate]));
            seen.Position = dragged;
            run.Frames(2);
            // Checked during the pause, so no answer from the server could have moved the object
            // here.
            Assert.Equal(dragged, seen.Position);
        }
        Editor.NetworkSelector.RequestReleaseOwnership();
        Settle();
        CompareWithNewcomer();
    }

    /// <summary>It turned around its former position, and ended up far away.</summary>
    [Fact]
    public void Object_RotatedAfterOtherMovedIt_StaysThere()
    {
        // The rotation begins with the client still showing the old place. The pivot has to follow
        // once the move arrives.
        int gate = other.CopyGate(1)[0];
        Settle();
        var seen = Registry.GetWorldObjectClient(gate)!;
        Editor.SelectWO(gate, addToSelection: false, showVisuals: true);
        Input.FeedKey(Key.MouseLeft, true);
        run.Frames(1);
        // Three times the usual distance, (21, 60, 9), so turning around a stale pivot would miss
        // the place clearly.
        Move(gate, 3 * dragged);
        Editor.PushState(EditorEvent.Rotating);
        run.Settle();
        Input.FeedMotion(new(90, 0));
        run.Frames(2);
        Input.FeedKey(Key.MouseLeft, false);
        run.Until(() => Editor.CurEvent != EditorEvent.Rotating);
        run.Settle();
        Assert.NotEqual(Quaternion.Identity, seen.Rotation);
        // Turning may shift the object's origin a little, hence the tolerance of 1. A stale pivot
        // would be off by far more.
        Assert.InRange(Vector3.Distance(3 * dragged, seen.WorldPosition), 0, 1);
        CompareWithNewcomer();
    }

    /// <summary>They turned around the place where the group was before, and ended up far away.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Objects_RotatedWhileOtherMovesGroup_StayInPlace(int count)
    {
        // One object and several are turned in different ways, so both counts are tried.
        int[] gates = other.CopyGate(count);
        int group = other.Create(BuiltInItem.Group, Registry.RootGroup.Id)!.Value;
        other.Ask(new TransferWorldObjectsToGroup(group, gates));
        Settle();
        foreach (int gate in gates)
            Editor.SelectWO(gate, addToSelection: gate != gates[0], showVisuals: true);
        Input.FeedKey(Key.MouseLeft, true);
        run.Frames(1);
        Editor.PushState(EditorEvent.Rotating);
        run.Settle();
        Move(group, dragged);
        // The rotation must start from the group's new place, so the middle is taken only after
        // the move has arrived.
        run.Until(() => Registry.GetWorldObjectClient(group)!.Position == dragged);
        var before = FindMiddle();
        Input.FeedMotion(new(90, 0));
        run.Frames(1);
        Assert.NotEqual(Quaternion.Identity, Registry.GetWorldObjectClient(gates[0])!.Rotation);
        // The middle of the visible objects is compared, because the single objects travel around
        // it when several are turned.
        Assert.InRange(Vector3.Distance(before, FindMiddle()), 0, 0.5f);
        Input.FeedKey(Key.MouseLeft, false);
        run.Until(() => Editor.CurEvent != EditorEvent.Rotating);
        run.Settle();
        CompareWithNewcomer();

        // Computed from the current transforms at each call, so it gives the middle before and
        // after the rotation.
        Vector3 FindMiddle() => gates.Select(gate => Registry.GetWorldObjectClient(gate)!.Transform).GetVisibleCenter();
    }

    /// <summary>All builders' clients ask the server to remove requirements that are 0. This one knows the new value too late.</summary>
    [Fact]
    public void Requirement_RemovedAndSetAgainByOther_IsKept()
    {
        // The client sees 0 and asks for the removal when the server already has 7. A removal that
        // ignored the current value would delete the 7.
        var lever = Registry.GetWorldObjectsByType(WorldObjectType.UseLever)[0];
        foreach (int level in (int[])[5, 0, 7])
            other.Send(new UpdateWorldObjectDataPartial(lever.Id, new() { ["levelAmount"] = level }));
        Settle();
        Assert.Equal(7, run.AskServer(world => world.Find(lever.Id)!.GetSetting<int>("levelAmount")));
        // The counterpart: a 0 that stays must be removed.
        other.Send(new UpdateWorldObjectDataPartial(lever.Id, new() { ["levelAmount"] = 0 }));
        // The first call delivers the 0, on which the client asks for the removal. The second one
        // brings the removal back.
        Settle();
        Settle();
        Assert.False(lever.Data!.ContainsKey("levelAmount"));
    }

    [Fact]
    public void Object_CopiedWhileSettingsDialogIsOpen_CopyMatchesServer()
    {
        // Three copies are made at different stages: during the preview, while the change is on
        // its way and after it has arrived. Only the last may have the setting.
        int gate = other.CopyGate(1)[0];
        Settle();
        var seen = Registry.GetWorldObjectClient(gate)!;
        // A preview changes the object on this client alone, so a copy made by the server must not
        // contain it.
        seen.PreviewSetting("levelAmount", 3);
        int[] copies = [other.Copy(gate).Read<WorldObjectAnswer>().Object];
        // The change is on its way when the next copy is created.
        Requests.UpdateWorldObjectDataPartial(gate, "levelAmount", 3);
        copies = [.. copies, other.Copy(gate).Read<WorldObjectAnswer>().Object];
        Settle();
        copies = [.. copies, other.Copy(gate).Read<WorldObjectAnswer>().Object];
        Settle();
        Assert.Equal([null, null, 3], copies.Select(copy => Registry.GetWorldObjectClient(copy)!.Data!.GetValueOrDefault("levelAmount")));

        // The change has also restarted the count, but only for this builder.
        var counter = Registry.GetWorldObjectsByType(WorldObjectType.CountingCube)[0];
        // The same for a setting with an effect on running logic: the original counts from 58
        // here, while the copy was taken from the server, where 5 were left.
        counter.PreviewSetting("startingValue", 58);
        int counterCopy = other.Copy(counter.Id).Read<WorldObjectAnswer>().Object;
        Requests.UpdateWorldObjectDataPartial(counter.Id, "startingValue", 58);
        Settle();
        // Reads the counters themselves and not the settings, since a copy with correct settings
        // could still have taken over the previewed count.
        Assert.Equal([58, 5], new[] { counter.Id, counterCopy }.Select(
            id => ((CounterLogic)Registry.GetWorldObjectClient(id)!.InputSignalReceiver!).Left));
        CompareWithNewcomer();
    }

    [Fact]
    public void MovingObject_BuilderLeavesWithoutStoppingIt_MatchesServerPosition()
    {
        // The other builder leaves without a stop report or a release, so the server has to end
        // the movement by itself.
        int gate = other.CopyGate(1)[0];
        Settle();
        other.Ask(new TransferOwnership(gate, other.Actor, HasTransform: false));
        // The same four evenly spaced poses as above, ending at x = 40.
        for (int i = 1; i <= 4; i++)
        {
            other.ReportPose(new(10 * i, 20, 0), of: gate, ago: 800 - 200 * i);
            other.Settle();
        }
        var seen = Registry.GetWorldObjectClient(gate)!;
        run.Until(() => QBNetworkListener.Of(seen)?.NewestPosition.X == 40);
        other.Dispose();
        // Gets a longer limit, because the end of the movement depends on the server noticing that
        // the builder is gone.
        run.Until(() => QBNetworkListener.Of(seen) is null, seconds: 20);
        Assert.Equal(run.AskServer(world => world.Find(gate)!.Position), seen.Position);
    }

    /// <summary>The other builder moves an object.</summary>
    void Move(int id, Vector3 position)
    {
        // Taking and releasing are both awaited, so the server has the new position on return. No
        // client frame runs, so this client doesn't know about it yet, which many tests rely on.
        other.Ask(new TransferOwnership(id, other.Actor, HasTransform: false));
        other.Ask(new TransferOwnership(id, 0, HasTransform: true, position, Quaternion.Identity));
    }

    /// <summary>Moves an object to <see cref="dragged"/> like the editor does.</summary>
    static void Drag(QBWorldObjectClient wo)
    {
        // Fails if the selector refuses the request. No frame runs before the release, so request,
        // movement and release happen before any answer can arrive.
        Assert.True(Editor.NetworkSelector.RequestOwnership([wo.Id]));
        wo.Position = dragged;
        Editor.NetworkSelector.RequestReleaseOwnership();
    }

    /// <summary>One of the builders changes an object that was built before.</summary>
    void Act(Random random, List<int> mine, bool isLast)
    {
        // Each choice depends on the random numbers drawn before it, so an added or removed draw
        // changes the whole sequence of the test.
        int root = Registry.RootGroup.Id;
        bool byOther = random.Next(2) == 0;
        // Falls back to the root group if nothing is left. Both may be the same object.
        int target = mine.Count == 0 ? root : mine[random.Next(mine.Count)],
            second = mine.Count == 0 ? root : mine[random.Next(mine.Count)];
        // The root is included, so there is at least one group to choose from.
        int[] groups = [root, .. mine.Where(id => Registry.GetWorldObjectClient(id) is { WorldObjectType: WorldObjectType.Group })];
        int group = groups[random.Next(groups.Length)];
        // The upper limit is exclusive, so x and z lie between -9 and 8.
        var position = new Vector3(random.Next(-9, 9), 20, random.Next(-9, 9));
        var rotation = Quaternion.CreateFromYawPitchRoll(random.Next(6), random.Next(6), 0);
        // With fewer than 4 objects it only builds. Otherwise 0 to 6 are possible, and 7 and 8,
        // which take or delete an object, only as the last action.
        switch (mine.Count < 4 ? 0 : random.Next(isLast ? 9 : 7))
        {
            case 0 or 1:
                var wish = new CubeModelOptions(1, 21, 0);
                Requests.RequestBuiltInItem(random.Next(2) == 0 ? BuiltInItem.Group : BuiltInItem.CubeModel, group, wish, position,
                    rotation, Vector3.One,
                    localOwner: false, transferOwnershipToServerOnLeave: true);
                break;
            case 2:
                // Contains a nested dictionary, so that merging below the top level is compared as
                // well.
                var data = new DataDictionary { ["gamePointAmount"] = random.Next(9),
                    ["AvatarSettings"] = new DataDictionary { ["MaxHealth"] = 1 + random.Next(9) } };
                if (byOther)
                    other.Send(new UpdateWorldObjectDataPartial(target, data));
                else
                    Requests.UpdateWorldObjectDataPartial(target, data);
                break;
            case 3:
                Requests.RemoveWorldObjectDataPartial(target, new DataDictionary { ["gamePointAmount"] = "" });
                break;
            case 4:
                // Links need an input connector, so the targets are drawn again from the objects
                // that have one. There must be at least one in the list.
                int[] gates = [.. mine.Where(id => Registry.GetWorldObjectClient(id)!.HasInputConnector)];
                (target, second) = (gates[random.Next(gates.Length)], gates[random.Next(gates.Length)]);
                other.Send(new AddLink(target, second));
                break;
            case 5:
                if (byOther)
                    other.Copy(target);
                else
                    Registry.CloneWorldObjectTree(Registry.GetWorldObjectClient(target)!, localOwner: false, setAsPreviewItem: false,
                        cloneToRootGroup: random.Next(2) == 0);
                break;
            case 6:
                // A group can't be put into itself or into one of its descendants, which would
                // make a cycle.
                if (group == target || QBGroup.IsDescendant(target, group))
                    break;
                other.Send(new TransferWorldObjectsToGroup(group, [target]));
                break;
            case 7:
                // A complete drag: it waits for the ownership before moving the object and for the
                // release afterwards, so the next action finds it free.
                Requests.TransferOwnership(target, QBGameControllerBase.LocalPlayer.ActorNr);
                run.Until(() => Registry.GetWorldObjectClient(target)!.OwnerActorNr != 0);
                var wo = Registry.GetWorldObjectClient(target)!;
                (wo.Position, wo.Rotation) = (position, rotation);
                Requests.TransferOwnership(target, 0, wo.Transform);
                run.Until(() => wo.OwnerActorNr == 0);
                break;
            case 8:
                string error = "";
                // The other builder asks the server directly, while the local one goes through the
                // object's own method.
                if (byOther)
                    other.Ask(new UnregisterWorldObject(target));
                else
                    Registry.GetWorldObjectClient(target)!.Delete(Registry, ref error);
                break;
        }
    }

    /// <summary>Sends a change to the server, the other client and back, so that all earlier messages have arrived.</summary>
    void Settle()
    {
        // The root group carries the numbers, because it exists in each world and none of the
        // tests compares these two settings.
        int root = Registry.RootGroup.Id;
        // On the third call, for example, "starAmount" becomes 3, the other builder receives it
        // and answers with "levelAmount" 3. Each message follows the earlier ones of its sender,
        // so these have been handled too.
        Requests.UpdateWorldObjectDataPartial(root, new DataDictionary { ["starAmount"] = ++changes });
        run.Until(() =>
        {
            // The simulated client has no loop of its own, so its connection must be served here
            // while the frames of the real one run.
            other.Peer.Service();
            return other.Received<WorldObjectDataChanged>().Any(change => Equals(change.Data.GetValueOrDefault("starAmount"), changes));
        });
        other.Send(new UpdateWorldObjectDataPartial(root, new() { ["levelAmount"] = changes }));
        // Waits for the answer in the client's own data, so the client has applied the messages
        // before it and not just received them.
        run.Until(() => Equals(Registry.RootGroup.Data!.GetValueOrDefault("levelAmount"), changes));
    }

    /// <summary>Tries again for some time, because logic and avatars may still be changing.</summary>
    void CompareWithNewcomer()
    {
        List<(int Object, string Text)> differences = [];
        // Ten attempts with 20 frames between them. Each uses a fresh newcomer, because an older
        // one would follow changes itself and no longer show what the server hands out on joining.
        for (int left = 10; left > 0; left--)
        {
            using var newcomer = SimulatedClient.Join(run.Server, "Three", QBGameMode.Edit);
            // The newcomer's avatar is part of the world too, so the client must know it before
            // the two are compared.
            run.Until(() => Registry.Contains(newcomer.AvatarId));
            differences = WorldState.OfClient().Compare(WorldState.Of(newcomer));
            if (differences.Count == 0)
                return;
            run.Frames(20);
        }
        // Reached only if the last attempt still found differences, which the assertion then
        // prints.
        Assert.Empty(differences);
    }
}
